/*
 * Keeps the face, hair, clothing and body category trees and the single selection that runs across
 * them. Setting SelectedCategory drives the rest: it updates the trees, resets the lists, aims the
 * palette, the hand pose and the camera, swaps resources and then announces the properties derived
 * from the selection. Those properties store nothing and are worked out from SelectedCategory at
 * each read, some by its slot name. The trees are built from tables by SetupPresetCategoryModels,
 * which must run before a category is selected, and ticks are set separately from what the
 * document holds.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Main.ModelEditor.ColorCollection;
using Kelvo.Main.ModelEditor.Configuration;
using KelvoCore.Common.TransferableTypes;

namespace Kelvo.Main.ModelEditor;

// The four category trees, and the one category that is selected in them.
public sealed partial class ModelEditorViewModel
{
    private CategoryViewModel faceCategories, hairCategories, clothingCategories, bodyParameterCategories;

    /// <summary>Selecting a category again also brings its list and the camera back to where they began.</summary>
    public CategoryViewModel? SelectedCategory
    {
        get;
        set
        {
            var previous = field;
            // Stored before the calls below, because Present reads SelectedSlot and
            // NewColorTarget, which look at SelectedCategory and not at the new value.
            field = value;
            foreach (var root in new[] { faceCategories, hairCategories, clothingCategories, bodyParameterCategories })
                root.UpdateIsSelectedCategory();

            Main.PresetsScrollRect?.ReturnToStart();
            Main.ClothingPresetsScrollRect?.ReturnToStart();
            if (value is not null)
                Present(value);

            // Selecting the same category again has presented it anew above, but its resources
            // stay loaded. After the trees are rebuilt the same category is a new object, so the
            // old one's resources are discarded and the new one's prepared.
            if (value != previous)
            {
                previous?.DiscardResources();
                value?.PrepareResources();
            }

            // The derived properties raise no change of their own, so a new one that depends on
            // the selection has to be added here, or its bindings go stale.
            Announce(
                nameof(SelectedCategory), nameof(CategorySelectionBarItems), nameof(IsColorEyeSetSelectable),
                nameof(IsSkinColorSetSelectable), nameof(IsColorSelectable), nameof(IsParentCategoryButtonVisible),
                nameof(SelectedBodyPresetCategory), nameof(SelectedClothingPresetCategory), nameof(SelectedParameters),
                nameof(IsPresetCategorySelected), nameof(IsParameterCategorySelected));
        }
    }

    public PresetCategoryViewModel? SelectedBodyPresetCategory =>
        editMode == EditMode.Body ? SelectedCategory as PresetCategoryViewModel : null;

    public PresetCategoryViewModel? SelectedClothingPresetCategory =>
        editMode == EditMode.Clothing ? SelectedCategory as PresetCategoryViewModel : null;

    public IReadOnlyList<IParameterViewModel> SelectedParameters =>
        (SelectedCategory as ParameterCategoryViewModel)?.Parameters ?? [];

    public bool IsPresetCategorySelected => SelectedCategory is PresetCategoryViewModel;

    public bool IsParameterCategorySelected => SelectedCategory is ParameterCategoryViewModel;

    /// <summary>
    /// A branch shows a header and its children, while a leaf shows its siblings without a header.
    /// A root with three children thus gives four items, and selecting a leaf among them gives
    /// three. No selection, or a root without children, gives an empty bar.
    /// </summary>
    public IReadOnlyList<ICategoryItemViewModel> CategorySelectionBarItems => SelectedCategory switch
    {
        { Children.Count: > 0 } branch => [new CategoryHeaderItemViewModel(Resources, branch.Name), .. branch.Children],
        { Parent: { } parent } => parent.Children,
        _ => [],
    };

    /// <summary>
    /// True for a branch, and for a category at least two levels below its root. A leaf directly
    /// under a root gives false, as does no selection.
    /// </summary>
    public bool IsParentCategoryButtonVisible => SelectedCategory is { Parent.Parent: not null } or { Children.Count: > 0 };

    public bool IsColorEyeSetSelectable => SelectedSlot is "Level2.EyeballSet";

    public bool IsSkinColorSetSelectable => SelectedSlot is "Level1.WholeBody";

    /// <summary>
    /// Only tests whether a target exists; the one made here is dropped, and the palette gets its
    /// own in Present.
    /// </summary>
    public bool IsColorSelectable => NewColorTarget() is not null;

    /// <summary>
    /// Null when nothing is selected, which matches none of the slot names it is compared with.
    /// Those names hold no model type, so one test serves both character types.
    /// </summary>
    private string? SelectedSlot => TransferableGroupType.SlotOf(SelectedCategory?.TransferableGroupType);

    public static CategoryViewModel ConstructCategoryViewModel(ModelEditorViewModel model, CategoryModel? categoryModel) =>
        new(model, null, categoryModel ?? throw new InvalidOperationException("CategoryModel of unknown type: "));

    /// <summary>
    /// MemberNotNull tells the compiler that the four fields are set once this returns, so each of
    /// them must be assigned on every path.
    /// </summary>
    [MemberNotNull(nameof(faceCategories), nameof(hairCategories), nameof(clothingCategories), nameof(bodyParameterCategories))]
    public void SetupPresetCategoryModels(PresetCategoryModelCollection presetCategoryModelCollection)
    {
        faceCategories = ConstructCategoryViewModel(this, presetCategoryModelCollection.faceRootCategories);
        hairCategories = ConstructCategoryViewModel(this, presetCategoryModelCollection.hairRootCategories);
        clothingCategories = ConstructCategoryViewModel(this, presetCategoryModelCollection.clothingRootCategories);
        bodyParameterCategories = ConstructCategoryViewModel(this, presetCategoryModelCollection.bodyRootCategories);
        UpdateParameters();
    }

    /// <summary>Builds the trees from new tables. A selected category of face, hair or clothes stays selected.</summary>
    public void UpdatePresetCategories(IReadOnlyDictionary<CharacterType, PresetCategoryModelCollection> presetCategories)
    {
        // The trees must be replaced first, as the search below has to find the category in the
        // new ones.
        SetupPresetCategoryModels(presetCategories[model.Type]);
        // The getter still returns a category of the old trees, so its group type serves as the
        // key to its successor. A category without a group type, or one that is no longer in the
        // tables, clears the selection.
        SelectedCategory = SelectedCategory?.TransferableGroupType is { } type
            ? faceCategories.FindTransferableGroupType(type) ?? hairCategories.FindTransferableGroupType(type)
                ?? clothingCategories.FindTransferableGroupType(type)
            : null;
        // New trees know nothing of the document yet, so the ticks are set again.
        UpdateSelectedPresets();
    }

    /// <summary>Ticks the presets and colours that the document holds.</summary>
    public void UpdateSelectedPresets()
    {
        // Read once, so that the three trees are compared with the same state. The body tree is
        // left out here; its values come through UpdateParameters.
        var worn = Context.GetActiveTransferableGroups();
        faceCategories.UpdateIsSelected(worn);
        hairCategories.UpdateIsSelected(worn);
        clothingCategories.UpdateIsSelected(worn);
        UpdateSelectedColors();
    }

    private void Present(CategoryViewModel category)
    {
        // A category that cannot be coloured leaves the palette's former target in place;
        // IsColorSelectable is then false.
        if (NewColorTarget() is { } target)
            ColorCollection.SetTarget(target);

        // Called for every category, so that leaving the arms or hands lowers the hand again.
        Main.SetRaiseHandAnimation(SelectedSlot is "Level1.Arm" or "Level1.Hand");
        // A category without a delegate leaves the camera where it is. The skeletons are those
        // last reported to UpdateSkeleton, and are empty before the first report.
        category.CameraSetupDelegate?.Invoke(Main.Camera, ReferenceSkeleton, ReferenceHumanoidSkeleton, immediately: false);
    }

    /// <summary>What the palette colours in the selected category.</summary>
    private ColorSettingTarget? NewColorTarget() => SelectedSlot switch
    {
        "Level1.Eyebrow" => new ColorParameterSettingTarget(Context, GroupType("Level1.Eyebrow"), "Level2Eyebrow_OverlayColor"),
        "Level2.Eyeline" => new ColorParameterSettingTarget(Context, GroupType("Level2.Eyeline"), "Level2Eyeline_OverlayColor"),
        "Level2.Eyelash" => new ColorParameterSettingTarget(Context, GroupType("Level2.Eyelash"), "Level2Eyelash_OverlayColor"),
        "Level0.HairSet" => new HairSetColorSettingTarget(Context),
        "Level1.AllHair" => new AllHairColorSettingTarget(Context),
        "Level1.HairFront" => new FrontHairColorSettingTarget(Context),
        "Level1.HairBack" => new BackHairColorSettingTarget(Context),
        _ => null,
    };

    private void UpdateParameters()
    {
        faceCategories.UpdateParameters();
        bodyParameterCategories.UpdateParameters();
    }

    private void UpdateSelectedColors()
    {
        ColorCollection.UpdateColorSelectionWithModel();
        EyeColorSetCollection.UpdateColorSetSelectionWithModel();
        SkinColorSetCollection.UpdateColorSetSelectionWithModel();
    }
}
