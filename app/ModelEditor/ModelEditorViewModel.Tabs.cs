/*
 * Tracks which of the three tabs is open and moves the editor to that tab's categories. A write to
 * a tab flag goes through WriteTab, which runs the matching Select method only when the tab is
 * newly chosen; that method ends in SelectTab, which changes the category and announces the flags
 * of the other tabs. The flags and label colours are computed from the one tab field, so two tabs
 * can't be on at once, but each change of it has to be announced by hand.
 */
using System.Runtime.CompilerServices;
using Kelvo.Engine.Animation;
using Kelvo.Main.ModelEditor.Category;

namespace Kelvo.Main.ModelEditor;

// The tabs for face, hair and body. A tab cannot be switched off, only replaced by another.
public sealed partial class ModelEditorViewModel
{
    private const float BodyTabDistance = 6.5f, BodyTabGlideSeconds = 0.3f;

    /// <summary>
    /// Null while no tab is chosen, as ClearTabs leaves it; then all three flags read false and all
    /// three labels are Gray40.
    /// </summary>
    private Tab? tab;

    private enum Tab
    {
        Face,
        Hair,
        Body,
    }

    public bool IsFaceCategorySelected
    {
        get => tab == Tab.Face;
        set => WriteTab(value && !IsFaceCategorySelected, SelectFaceCategory);
    }

    public bool IsHairCategorySelected
    {
        get => tab == Tab.Hair;
        set => WriteTab(value && !IsHairCategorySelected, SelectHairCategory);
    }

    public bool IsBodyCategorySelected
    {
        get => tab == Tab.Body;
        set => WriteTab(value && !IsBodyCategorySelected, SelectBodyCategory);
    }

    public Color FaceCategoryTextColor => TextColorOf(Tab.Face);

    public Color HairCategoryTextColor => TextColorOf(Tab.Hair);

    public Color BodyCategoryTextColor => TextColorOf(Tab.Body);

    public bool IsPresetBarActive { get; set => Set(ref field, value); } = true;

    public void SelectFaceCategory() =>
        SelectTab(Tab.Face, faceCategories, nameof(IsHairCategorySelected), nameof(IsBodyCategorySelected));

    public void SelectHairCategory() =>
        SelectTab(Tab.Hair, hairCategories, nameof(IsFaceCategorySelected), nameof(IsBodyCategorySelected));

    public void SelectBodyCategory()
    {
        // Only the camera glide depends on the reference skeleton having hips. The tab is selected
        // either way.
        if (ReferenceHumanoidSkeleton.TryGetValue(HumanBone.Hips, out var hips))
        {
            Main.Camera.MoveWithAnimationTo(
                Vector3.UnitY * hips.Position.Y, BodyTabDistance, CameraSetupUtil.FromAbove, CameraSetupUtil.FromTheFront,
                BodyTabGlideSeconds);
        }

        SelectTab(Tab.Body, bodyParameterCategories, nameof(IsFaceCategorySelected), nameof(IsHairCategorySelected));
    }

    private Color TextColorOf(Tab labelled) => tab == labelled ? OrvaneBlue : Gray40;

    /// <summary>
    /// Writing false, or true to the open tab, selects nothing but still announces. With Face open,
    /// writing false to its flag leaves tab at Face, and the announcement makes a bound toggle read
    /// true again.
    /// </summary>
    private void WriteTab(bool isChosen, Action select, [CallerMemberName] string name = "")
    {
        if (isChosen)
            select();

        OnPropertyChanged(name);
    }

    /// <summary>
    /// The chosen tab's own flag is left out of otherTabs, because WriteTab announces it once
    /// select has returned.
    /// </summary>
    private void SelectTab(Tab chosen, CategoryViewModel root, params ReadOnlySpan<string> otherTabs)
    {
        SelectedCategory = root.FirstChild;
        tab = chosen;
        AnnounceTabs(otherTabs);
        IsPresetBarActive = true;
        Main.SetRaiseHandAnimation(false);
    }

    private void ClearTabs()
    {
        tab = null;
        AnnounceTabs(nameof(IsBodyCategorySelected), nameof(IsFaceCategorySelected), nameof(IsHairCategorySelected));
    }

    private void AnnounceTabs(params ReadOnlySpan<string> flags)
    {
        Announce(flags);
        Announce(nameof(FaceCategoryTextColor), nameof(HairCategoryTextColor), nameof(BodyCategoryTextColor));
    }
}
