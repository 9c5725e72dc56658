/*
 * Builds the slider rows of the face categories and the whole body tree. The row methods return
 * arrays in which a row meant for the other character type is null, and Sliders drops those nulls,
 * so the rows that remain keep the order written here. Face passes the face rows to Sliders, while
 * Build takes the body tree straight from Body. The labels are read from Texts.Current on each
 * call, so a finished tree keeps the language in which it was built.
 */
namespace Kelvo.Main.ModelEditor.Category;

// The sliders of face and body. Stored documents hold these keys, so their odd spellings stay.
internal sealed partial class CategoryTables
{
    /// <summary>
    /// Both keys get the same prefix: group "Eye" with "EyePosDown" and "EyePosUp" gives
    /// "Level2Eye_EyePosDown" and "Level2Eye_EyePosUp". The negative end comes first, and swapping
    /// the two would reverse the slider.
    /// </summary>
    private static CombinedParameterModel Pair(string name, string group, string negative, string positive) =>
        new() { displayName = name, negativeKey = $"Level2{group}_{negative}", positiveKey = $"Level2{group}_{positive}" };

    /// <summary>
    /// These rows all appear in the Level2.EyeSurrounding category, yet the first four have keys of
    /// the group Eye and only the last three of EyeSurrounding. The key's group is thus independent
    /// of the category's slot.
    /// </summary>
    private static ParameterModel?[] EyeSliders()
    {
        var names = Texts.Current.Main.ModelEditor.Category.ParameterModel.name;
        return
        [
            Pair(names.EyePosY, "Eye", "EyePosDown", "EyePosUp"),
            Pair(names.EyePosX, "Eye", "EyePosIn", "EyePosOut"),
            Pair(names.EyeSizeX, "Eye", "EyeSizeXShrink", "EyeSizeX"),
            Pair(names.EyeSizeY, "Eye", "EyeSizeYShrink", "EyeSizeY"),
            Pair(names.EyeOutsidePosY, "EyeSurrounding", "EyeOutsideDown", "EyeOutsideUp"),
            Pair(names.EyeCenterPosY, "EyeSurrounding", "EyeCenterDown", "EyeCenterUp"),
            Pair(names.EyeInsidePosY, "EyeSurrounding", "EyeInsideDown", "EyeInsideUp"),
        ];
    }

    private static ParameterModel?[] EarSliders() =>
        [Pair(Texts.Current.Main.ModelEditor.Category.ParameterModel.name.EarSize, "Ear", "EarScaleShrink", "EarScaleMag")];

    /// <summary>
    /// ChinRoundness is listed twice under one label with different keys, and exactly one of the
    /// two survives. A female character ends up with three rows here, a male one with five.
    /// </summary>
    private ParameterModel?[] FaceShapeSliders()
    {
        var names = Texts.Current.Main.ModelEditor.Category.ParameterModel.name;
        return
        [
            Pair(names.FacelinePosY, "FaceContour", "FacelineDown", "FacelineUp"),
            Male(Pair(names.FacelinePosZ, "FaceContour", "FacelineForward", "FacelineBackward")),
            Female(Pair(names.ChinRoundness, "FaceContour", "ChinSlim", "ChinRoundness")),
            Male(Pair(names.ChinRoundness, "FaceContour", "ChinSharp", "ChinRound")),
            Male(Pair(names.ChinTipPosY, "FaceContour", "ChinTipUp", "ChinTipDown")),
            Pair(names.SinciputPosY, "FaceContour", "SinciputDown", "SinciputUp"),
        ];
    }

    /// <summary>
    /// NoseWidth has one key instead of a negative and a positive one. A female character keeps
    /// only the NosePosY row.
    /// </summary>
    private ParameterModel?[] NoseSliders()
    {
        var names = Texts.Current.Main.ModelEditor.Category.ParameterModel.name;
        return
        [
            Pair(names.NosePosY, "Nose", "NoseDown", "NoseUp"),
            Male(new SingleParameterModel { displayName = names.NoseWidth, key = "Level2Nose_NoseWide" }),
            Male(Pair(names.NoseSize, "Nose", "NoseSmall", "NoseBig")),
        ];
    }

    private ParameterModel?[] MouthSliders()
    {
        var names = Texts.Current.Main.ModelEditor.Category.ParameterModel.name;
        return
        [
            Pair(names.MouthPosY, "Mouth", "MouthDown", "MouthUp"),
            Pair(names.MouthSizeX, "Mouth", "MouthNarrow", "MouthWide"),
            Male(Pair(names.MouthCornerPosY, "Mouth", "MouthCornerDown", "MouthCornerUp")),
        ];
    }

    /// <summary>
    /// The first child matters: ReturnToParent selects it in place of the root, so WholeBody must
    /// stay in front. A female tree has nine categories, a male one eight.
    /// </summary>
    private CategoryModel Body()
    {
        var parts = Texts.Current.Main.ModelEditor.Category.CategoryModel.name;
        var names = Texts.Current.Main.ModelEditor.Category.ParameterModel.name;
        var whole =
            Sliders("Level1.WholeBody", parts.WholeBody, Pair(names.FigureSizeY, "WholeBody", "FigureHeight", "FigureSlender"));
        // Sliders takes no camera, so it is set afterwards. The other body categories keep null
        // and leave the camera where it is.
        whole.cameraSetupDelegate = CameraSetupUtil.SetupCameraForBody;
        return Root(
            "BodyRoot",
            whole,
            Sliders(
                "Level1.Head", parts.Head,
                Pair(names.HeadSize, "Head", "HeadScaleShrink", "HeadScaleMag"),
                Pair(names.HeadSizeX, "Head", "HeadNarrow", "HeadWide")),
            Male(Sliders("Level1.Neck", parts.Neck, Pair(names.NeckLength, "Head", "NeckShort", "NeckLong"))),
            Sliders(
                "Level1.Shoulder", parts.Shoulder, Pair(names.ShoulderBreadth, "Shoulder", "ShoulderNarrow", "ShoulderBroad")),
            Sliders("Level1.Arm", parts.Arm, Pair(names.ArmLength, "Arm", "ArmShort", "ArmLong")),
            Sliders("Level1.Hand", parts.Hand, Pair(names.HandSize, "Hand", "HandScaleShrink", "HandScaleMag")),
            Female(Sliders(
                "Level1.Chest", parts.Chest,
                Pair(names.BustShape, "Breast", "BustDown", "BustUp"),
                Pair(names.BustPos, "Breast", "BustClose", "BustOpen"),
                Pair(names.BustSize, "Breast", "BustScaleShrink2", "BustScaleMag"))),
            Sliders("Level1.Torso", parts.Torso, Pair(names.WaistLength, "Torso", "WaistShort", "WaistLong")),
            Female(Sliders("Level1.Waist", parts.Waist, Pair(names.WaistWidth, "Waist", "WaistScaleShrink", "WaistScaleMag"))),
            Sliders(
                "Level1.Leg", parts.Leg,
                Pair(names.LegLength, "Leg", "LegShort", "LegLong"),
                Pair(names.FootSize, "Foot", "FootScaleShrink", "FootScaleMag")));
    }

    /// <summary>
    /// OfType skips nulls, which is what lets callers write Female(...) and Male(...) inline.
    /// </summary>
    private ParameterCategoryModel Sliders(string slot, string name, params ParameterModel?[] rows) =>
        new() { name = name, transferableGroupType = GroupType(slot), parameters = [.. rows.OfType<ParameterModel>()] };

    /// <summary>
    /// The argument is evaluated before the test, so a row for the other type is still built and
    /// then dropped.
    /// </summary>
    private T? Female<T>(T row) where T : class => IsFemale ? row : null;

    /// <summary>
    /// Any type other than Female counts as male here.
    /// </summary>
    private T? Male<T>(T row) where T : class => IsFemale ? null : row;
}
