/*
 * Pins down the category trees of the model editor by writing them out as text and comparing that
 * with one expected table per character type. The test builds the trees, runs Describe over the
 * children of the four roots, joins the lines and cuts the model type prefixes. Describe writes a
 * preset category with its rules and a slider category with its parameters, and List adds the
 * optional word groups. Since the whole text is compared, the order of categories and sliders
 * counts as much as their content.
 */
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.Category;

namespace Kelvo.Tests;

/// <summary>R: can be removed. B and C: a preset takes over the sliders and the colours of the one before it.</summary>
public sealed class CategoryTablesTests
{
    /// <summary>
    /// A line at the margin is a category: group type, quoted name, the camera framing if it has
    /// one, then either three rule flags or indented sliders. A dash stands for a flag that is off,
    /// so "--C" keeps only colours and "RBC" has all three. After the flags, "is" lists the types
    /// the category holds, "removes" those it conflicts with and "needs" the groups of its
    /// fallbacks. A slider line gives the display name, then the negative and the positive key. The
    /// literal takes its line breaks from the source, which must therefore use plain line feeds to
    /// match the joined text.
    /// </summary>
    private const string Female = """
        Level0.FaceSet "Face sets" frames Face --C
        Level1.FaceShape "Hairstyles"
          Faceline Y: Level2FaceContour_FacelineDown Level2FaceContour_FacelineUp
          Chin roundness: Level2FaceContour_ChinSlim Level2FaceContour_ChinRoundness
          Head tip Y: Level2FaceContour_SinciputDown Level2FaceContour_SinciputUp
        Level1.EyeSet "Eye sets" --C
        Level2.Eyeline "Eyeliner" -BC
        Level2.Eyelash "Eyelashes" -BC
        Level2.EyeSurrounding "Eyes"
          Eye placement Y: Level2Eye_EyePosDown Level2Eye_EyePosUp
          Eye placement X: Level2Eye_EyePosIn Level2Eye_EyePosOut
          Eye size X: Level2Eye_EyeSizeXShrink Level2Eye_EyeSizeX
          Eye size Y: Level2Eye_EyeSizeYShrink Level2Eye_EyeSizeY
          Outer eye Y: Level2EyeSurrounding_EyeOutsideDown Level2EyeSurrounding_EyeOutsideUp
          Eye center Y: Level2EyeSurrounding_EyeCenterDown Level2EyeSurrounding_EyeCenterUp
          Eye top Y: Level2EyeSurrounding_EyeInsideDown Level2EyeSurrounding_EyeInsideUp
        Level2.EyeballSet "Irises" -BC
        Level1.Eyebrow "Eyebrows" -BC
        Level1.Nose "Nose"
          Nose Y: Level2Nose_NoseDown Level2Nose_NoseUp
        Level1.Mouth "Mouth"
          Mouth Y: Level2Mouth_MouthDown Level2Mouth_MouthUp
          Mouth width: Level2Mouth_MouthNarrow Level2Mouth_MouthWide
        Level1.Ear "Ears"
          Ear size: Level2Ear_EarScaleShrink Level2Ear_EarScaleMag
        Level1.Lip "Lips" RBC is Lip
        Level1.Cheek "Cheeks" RBC is Cheek
        Level0.HairSet "Hairstyle sets" frames Hair -BC
        Level1.HairFront "Bangs" frames Hair -BC removes AllHair needs Level1.HairBack
        Level1.HairBack "Back" frames Hair -BC removes AllHair needs Level1.HairFront
        Level0.ClothingSet "Body sets" frames Body --- removes Tops Bottoms Onepiece NeckAccessory Socks Shoes
        Level1.Tops "Tops" --- is Tops removes Onepiece needs Level1.Bottoms
        Level1.Bottoms "Bottoms" --- is Bottoms removes Onepiece needs Level1.Tops
        Level1.Onepiece "Dresses" --- is Onepiece removes Tops Bottoms
        Level1.NeckAccessory "Neck accessories" R-- is NeckAccessory
        Level1.ArmAccessory "Arm accessories" R-- is ArmAccessory
        Level1.Socks "Socks" R-- is Socks
        Level1.Shoes "Shoes" R-- is Shoes
        Level1.WholeBody "Body" frames Body
          Height: Level2WholeBody_FigureHeight Level2WholeBody_FigureSlender
        Level1.Head "Head"
          Head size: Level2Head_HeadScaleShrink Level2Head_HeadScaleMag
          Head width: Level2Head_HeadNarrow Level2Head_HeadWide
        Level1.Shoulder "Shoulders"
          Shoulder width: Level2Shoulder_ShoulderNarrow Level2Shoulder_ShoulderBroad
        Level1.Arm "Arms"
          Arm length: Level2Arm_ArmShort Level2Arm_ArmLong
        Level1.Hand "Hands"
          Hand size: Level2Hand_HandScaleShrink Level2Hand_HandScaleMag
        Level1.Chest "Chest"
          Chest shape: Level2Breast_BustDown Level2Breast_BustUp
          Chest placement: Level2Breast_BustClose Level2Breast_BustOpen
          Chest size: Level2Breast_BustScaleShrink2 Level2Breast_BustScaleMag
        Level1.Torso "Torso"
          Waist length: Level2Torso_WaistShort Level2Torso_WaistLong
        Level1.Waist "Waist"
          Waist width: Level2Waist_WaistScaleShrink Level2Waist_WaistScaleMag
        Level1.Leg "Legs"
          Leg length: Level2Leg_LegShort Level2Leg_LegLong
          Foot size: Level2Foot_FootScaleShrink Level2Foot_FootScaleMag
        """;

    /// <summary>
    /// Differs from the female table in more than its sliders. There is no Onepiece category, so
    /// Tops and Bottoms neither remove nor need anything, and Neck is present while Chest and Waist
    /// are not. "Nose width" has a single key and so covers the branch of Describe for one-sided
    /// sliders. "Chin roundness" carries the same label in both tables but drives different keys.
    /// </summary>
    private const string Male = """
        Level0.FaceSet "Face sets" frames Face --C
        Level1.FaceShape "Hairstyles"
          Faceline Y: Level2FaceContour_FacelineDown Level2FaceContour_FacelineUp
          Faceline Z: Level2FaceContour_FacelineForward Level2FaceContour_FacelineBackward
          Chin roundness: Level2FaceContour_ChinSharp Level2FaceContour_ChinRound
          Chin length: Level2FaceContour_ChinTipUp Level2FaceContour_ChinTipDown
          Head tip Y: Level2FaceContour_SinciputDown Level2FaceContour_SinciputUp
        Level1.EyeSet "Eye sets" --C
        Level2.Eyeline "Eyeliner" -BC
        Level2.Eyelash "Eyelashes" -BC
        Level2.EyeSurrounding "Eyes"
          Eye placement Y: Level2Eye_EyePosDown Level2Eye_EyePosUp
          Eye placement X: Level2Eye_EyePosIn Level2Eye_EyePosOut
          Eye size X: Level2Eye_EyeSizeXShrink Level2Eye_EyeSizeX
          Eye size Y: Level2Eye_EyeSizeYShrink Level2Eye_EyeSizeY
          Outer eye Y: Level2EyeSurrounding_EyeOutsideDown Level2EyeSurrounding_EyeOutsideUp
          Eye center Y: Level2EyeSurrounding_EyeCenterDown Level2EyeSurrounding_EyeCenterUp
          Eye top Y: Level2EyeSurrounding_EyeInsideDown Level2EyeSurrounding_EyeInsideUp
        Level2.EyeballSet "Irises" -BC
        Level1.Eyebrow "Eyebrows" -BC
        Level1.Nose "Nose"
          Nose Y: Level2Nose_NoseDown Level2Nose_NoseUp
          Nose width: Level2Nose_NoseWide
          Nose size: Level2Nose_NoseSmall Level2Nose_NoseBig
        Level1.Mouth "Mouth"
          Mouth Y: Level2Mouth_MouthDown Level2Mouth_MouthUp
          Mouth width: Level2Mouth_MouthNarrow Level2Mouth_MouthWide
          Mouth corners: Level2Mouth_MouthCornerDown Level2Mouth_MouthCornerUp
        Level1.Ear "Ears"
          Ear size: Level2Ear_EarScaleShrink Level2Ear_EarScaleMag
        Level1.Lip "Lips" RBC is Lip
        Level1.Cheek "Cheeks" RBC is Cheek
        Level0.HairSet "Hairstyle sets" frames Hair -BC
        Level1.HairFront "Bangs" frames Hair -BC removes AllHair needs Level1.HairBack
        Level1.HairBack "Back" frames Hair -BC removes AllHair needs Level1.HairFront
        Level0.ClothingSet "Body sets" frames Body --- removes Tops Bottoms Onepiece NeckAccessory Socks Shoes
        Level1.Tops "Tops" --- is Tops
        Level1.Bottoms "Bottoms" --- is Bottoms
        Level1.NeckAccessory "Neck accessories" R-- is NeckAccessory
        Level1.ArmAccessory "Arm accessories" R-- is ArmAccessory
        Level1.Socks "Socks" R-- is Socks
        Level1.Shoes "Shoes" R-- is Shoes
        Level1.WholeBody "Body" frames Body
          Height: Level2WholeBody_FigureHeight Level2WholeBody_FigureSlender
        Level1.Head "Head"
          Head size: Level2Head_HeadScaleShrink Level2Head_HeadScaleMag
          Head width: Level2Head_HeadNarrow Level2Head_HeadWide
        Level1.Neck "Neck"
          Neck length: Level2Head_NeckShort Level2Head_NeckLong
        Level1.Shoulder "Shoulders"
          Shoulder width: Level2Shoulder_ShoulderNarrow Level2Shoulder_ShoulderBroad
        Level1.Arm "Arms"
          Arm length: Level2Arm_ArmShort Level2Arm_ArmLong
        Level1.Hand "Hands"
          Hand size: Level2Hand_HandScaleShrink Level2Hand_HandScaleMag
        Level1.Torso "Torso"
          Waist length: Level2Torso_WaistShort Level2Torso_WaistLong
        Level1.Leg "Legs"
          Leg length: Level2Leg_LegShort Level2Leg_LegLong
          Foot size: Level2Foot_FootScaleShrink Level2Foot_FootScaleMag
        """;

    [Theory, InlineData(CharacterType.Female), InlineData(CharacterType.Male)]
    public void The_trees_hold_these_categories_rules_and_keys(CharacterType type)
    {
        // Set before the trees are built and described, because the tables quote the English
        // names.
        Texts.CurrentCrowdinLanguageCode = "en";
        var modelType = ModelEditorModel.GetModelType(type);
        // Each id is chosen to be the tail of its own group's type, as "F00.Level1.Tops" is of
        // "TransferableGroupType.F00.Level1.Tops". That lets Describe notice an id that was paired
        // with the wrong group. Both model types are filled in, so one object serves both cases.
        var defaults = new FallbackTransferableGroupInfo
        {
            f00FallbackTopsTransferableId = "F00.Level1.Tops",
            f00FallbackBottomsTransferableId = "F00.Level1.Bottoms",
            f00FallbackHairFrontId = "F00.Level1.HairFront",
            f00FallbackHairBackId = "F00.Level1.HairBack",
            m00FallbackTopsTransferableId = "M00.Level1.Tops",
            m00FallbackBottomsTransferableId = "M00.Level1.Bottoms",
            m00FallbackHairFrontId = "M00.Level1.HairFront",
            m00FallbackHairBackId = "M00.Level1.HairBack",
        };
        var trees = new CategoryTables(type, defaults, _ => []).Build();
        // This order is the order of the expected text: face, hair, clothing, body. The roots
        // themselves are not written out, only their direct children.
        CategoryModel[] roots =
            [trees.faceRootCategories, trees.hairRootCategories, trees.clothingRootCategories, trees.bodyRootCategories];

        var table = string.Join('\n', roots.SelectMany(root => root.children).Select(Describe));

        // Only the prefixes of the model type under test are cut. A group or type that belongs to
        // the other model would keep its prefix and fail the comparison.
        Assert.Equal(
            type == CharacterType.Female ? Female : Male,
            table.Replace($"TransferableGroupType.{modelType}.", "").Replace($"TransferableType.{modelType}.", ""));
    }

    private static string Describe(CategoryModel node)
    {
        // The framing is read from the name of the delegate's method: SetupCameraForFace becomes "
        // frames Face". Renaming such a method therefore changes the table. Without a delegate the
        // null adds nothing to the text.
        var head = $"{node.transferableGroupType} \"{node.name}\""
            + node.cameraSetupDelegate?.Method.Name.Replace("SetupCameraFor", " frames ");
        // Whatever is not a preset category must be a parameter category, or the cast throws. Its
        // sliders bring their own line breaks, so they are joined without a separator.
        if (node is not PresetCategoryModel rules)
            return head + string.Concat(((ParameterCategoryModel)node).parameters.Select(Describe));

        // The table shows only the group type of a fallback, so its id is checked here. A category
        // without fallbacks passes, since there is nothing to go through.
        Assert.All(rules.fallbacks, fallback => Assert.EndsWith(fallback.transferableGroupId, fallback.transferableGroupType));
        // Each flag keeps its place whether on or off. A category that cannot be removed but
        // preserves both sliders and colours gives "-BC", as Eyeline does.
        return $"{head} {(rules.isRemovable ? 'R' : '-')}{(rules.preserveBoneTransformParameter ? 'B' : '-')}"
            + (rules.preserveColor ? 'C' : '-') + List("is", rules.transferableTypes)
            + List("removes", rules.conflictingTransferableTypes)
            + List("needs", [.. rules.fallbacks.Select(fallback => fallback.transferableGroupType)]);
    }

    /// <summary>
    /// Starts with a line break and two spaces, which puts the slider under its category just as in
    /// the raw literals. A pair gives two keys, as in "Nose Y: Level2Nose_NoseDown
    /// Level2Nose_NoseUp", and anything else must be a single parameter with one key.
    /// </summary>
    private static string Describe(ParameterModel slider) => $"\n  {slider.displayName}: "
        + (slider is CombinedParameterModel pair ? $"{pair.negativeKey} {pair.positiveKey}" : ((SingleParameterModel)slider).key);

    /// <summary>
    /// An empty list leaves out the label too, so the line ends without stray spaces. The items
    /// Tops and Bottoms under "removes" give " removes Tops Bottoms".
    /// </summary>
    private static string List(string label, string[] items) => items is [] ? "" : $" {label} {string.Join(' ', items)}";
}
