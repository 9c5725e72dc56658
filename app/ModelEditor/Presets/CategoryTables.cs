/*
 * Turns one character type, its fallback ids and a preset lookup into four category trees. Build
 * calls one method per tree; each lists its rows in display order through Presets or Sliders, and
 * Root drops the rows that are null. Presets translates short slot and kind names into full type
 * names for the model type and fetches the presets through presetsOf. The resulting models also
 * carry the rules by which a preset replaces what is worn, which PresetOptionViewModel later
 * passes on when a preset is selected.
 */
using KelvoCore.Common.TransferableTypes;

namespace Kelvo.Main.ModelEditor.Category;

/// <summary>Builds the four category trees of one character type, named in the language that is current.</summary>
/// <param name="presetsOf">Gives the presets of a group type.</param>
internal sealed partial class CategoryTables(
    CharacterType type, FallbackTransferableGroupInfo defaults, Func<string, PresetModel[]> presetsOf)
{
    /// <summary>
    /// Shared by GroupType and PresetType, so that group types and preset types refer to the same
    /// model.
    /// </summary>
    private readonly string modelType = ModelEditorModel.GetModelType(type);

    private bool IsFemale => type == CharacterType.Female;

    /// <summary>
    /// Nothing is cached: each call builds new trees and asks presetsOf again for each preset
    /// category.
    /// </summary>
    public PresetCategoryModelCollection Build() => new()
    {
        faceRootCategories = Face(),
        hairRootCategories = Hair(),
        clothingRootCategories = Clothing(),
        bodyRootCategories = Body(),
    };

    /// <summary>Rows that are null are those of the other character type.</summary>
    private static CategoryModel Root(string name, params CategoryModel?[] rows) =>
        new() { name = name, children = [.. rows.OfType<CategoryModel>()] };

    /// <summary>
    /// FaceSet comes first because the first child stands in for the root, and it is the only row
    /// here that moves the camera. The two sets, FaceSet and EyeSet, keep colours but not slider
    /// values; the other preset rows keep both.
    /// </summary>
    private CategoryModel Face()
    {
        var names = Texts.Current.Main.ModelEditor.Category.CategoryModel.name;
        return Root(
            "FaceRoot",
            Presets("Level0.FaceSet", names.FaceSet, Keep.Colors, camera: CameraSetupUtil.SetupCameraForFace),
            Sliders("Level1.FaceShape", names.FaceShape, FaceShapeSliders()),
            Presets("Level1.EyeSet", names.EyeSet, Keep.Colors),
            Presets("Level2.Eyeline", names.Eyeline, Keep.Both),
            Presets("Level2.Eyelash", names.Eyelash, Keep.Both),
            Sliders("Level2.EyeSurrounding", names.EyeSurrounding, EyeSliders()),
            Presets("Level2.EyeballSet", names.EyeballSet, Keep.Both),
            Presets("Level1.Eyebrow", names.Eyebrow, Keep.Both),
            Sliders("Level1.Nose", names.Nose, NoseSliders()),
            Sliders("Level1.Mouth", names.Mouth, MouthSliders()),
            Sliders("Level1.Ear", names.Ear, EarSliders()),
            Presets("Level1.Lip", names.Lip, Keep.Both, kind: "Lip", isRemovable: true),
            Presets("Level1.Cheek", names.Cheek, Keep.Both, kind: "Cheek", isRemovable: true));
    }

    private CategoryModel Hair()
    {
        var names = Texts.Current.Main.ModelEditor.Category.CategoryModel.name;
        // Each hair half names the other one as its fallback. Putting on a front takes off
        // AllHair, and if that leaves Level1.HairBack bare, the back chosen here is put on.
        var front = IsFemale ? defaults.f00FallbackHairFrontId : defaults.m00FallbackHairFrontId;
        var back = IsFemale ? defaults.f00FallbackHairBackId : defaults.m00FallbackHairBackId;
        CameraSetupDelegate camera = CameraSetupUtil.SetupCameraForHair;
        return Root(
            "HairRoot",
            Presets("Level0.HairSet", names.HairSet, Keep.Both, camera: camera),
            Presets("Level1.HairFront", names.HairFront, Keep.Both, ["AllHair"], ("Level1.HairBack", back), camera: camera),
            Presets("Level1.HairBack", names.HairBack, Keep.Both, ["AllHair"], ("Level1.HairFront", front), camera: camera));
    }

    /// <summary>
    /// For a female character, putting on tops takes off a Onepiece, and the fallback bottoms fill
    /// Level1.Bottoms if it is then bare; bottoms work the other way round. For a male one, dress
    /// is empty and both fallbacks are null, so tops and bottoms leave each other alone.
    /// </summary>
    private CategoryModel Clothing()
    {
        var names = Texts.Current.Main.ModelEditor.Category.CategoryModel.name;

        // Only the female model has dresses, which take the place of both tops and bottoms.
        string[] dress = IsFemale ? ["Onepiece"] : [];
        (string, string)? tops = IsFemale ? ("Level1.Tops", defaults.f00FallbackTopsTransferableId) : null;
        (string, string)? bottoms = IsFemale ? ("Level1.Bottoms", defaults.f00FallbackBottomsTransferableId) : null;
        // ArmAccessory is not among the conflicts of ClothingSet. The Onepiece row uses a
        // conditional instead of Female(...), so presetsOf is not called for it when the character
        // is male.
        return Root(
            "ClothingRoot",
            Presets(
                "Level0.ClothingSet", names.ClothingSet, Keep.Nothing,
                ["Tops", "Bottoms", "Onepiece", "NeckAccessory", "Socks", "Shoes"], camera: CameraSetupUtil.SetupCameraForBody),
            Presets("Level1.Tops", names.Tops, Keep.Nothing, dress, bottoms, kind: "Tops"),
            Presets("Level1.Bottoms", names.Bottoms, Keep.Nothing, dress, tops, kind: "Bottoms"),
            IsFemale ? Presets("Level1.Onepiece", names.Onepiece, Keep.Nothing, ["Tops", "Bottoms"], kind: "Onepiece") : null,
            Presets("Level1.NeckAccessory", names.NeckAccessory, Keep.Nothing, kind: "NeckAccessory", isRemovable: true),
            Presets("Level1.ArmAccessory", names.ArmAccessory, Keep.Nothing, kind: "ArmAccessory", isRemovable: true),
            Presets("Level1.Socks", names.Socks, Keep.Nothing, kind: "Socks", isRemovable: true),
            Presets("Level1.Shoes", names.Shoes, Keep.Nothing, kind: "Shoes", isRemovable: true));
    }

    /// <summary>
    /// Conflicts and kind are kinds such as "Tops", while slot and the fallback's first part are
    /// slots such as "Level1.Tops"; they go through different converters and can't be exchanged.
    /// The pattern on fallback matches only when it is not null. A row with isRemovable needs a
    /// kind, or its clear option would have an empty list of types to take off.
    /// </summary>
    private PresetCategoryModel Presets(
        string slot, string name, Keep keep, string[]? conflicts = null, (string Slot, string Id)? fallback = null,
        string? kind = null, bool isRemovable = false, CameraSetupDelegate? camera = null) => new()
        {
            name = name,
            transferableGroupType = GroupType(slot),
            cameraSetupDelegate = camera,
            presets = presetsOf(GroupType(slot)),
            transferableTypes = kind is null ? [] : [PresetType(kind)],
            isRemovable = isRemovable,
            conflictingTransferableTypes = Array.ConvertAll(conflicts ?? [], PresetType),
            fallbacks = fallback is var (bare, id) ? [new(GroupType(bare), id)] : [],
            preserveBoneTransformParameter = keep is Keep.Both,
            preserveColor = keep is not Keep.Nothing,
        };

    /// <summary>
    /// Expects a slot with its level, such as "Level1.Hand".
    /// </summary>
    private string GroupType(string slot) => TransferableGroupType.Of(modelType, slot);

    /// <summary>
    /// Expects a kind without a level, such as "Socks".
    /// </summary>
    private string PresetType(string kind) => TransferableType.Of(modelType, kind);

    /// <summary>What a preset takes over from the one that it replaces.</summary>
    private enum Keep
    {
        /// <summary>
        /// Sets both preserve flags to false; the clothing rows use it.
        /// </summary>
        Nothing,
        /// <summary>
        /// Sets preserveColor only, so slider values are not carried over.
        /// </summary>
        Colors,

        /// <summary>Colours and slider values.</summary>
        Both,
    }
}
