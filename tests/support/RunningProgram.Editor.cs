using Kelvo.Engine.UI;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.Category;

namespace Kelvo.Testing;

// The editor's lists, for those who work its screens with the pointer.
internal sealed partial class RunningProgram
{
    public ModelEditorViewModel Editor => Main.ModelEditor!;

    /// <summary>The presets of the selected category, each with its cell.</summary>
    public List<(PresetOptionViewModel Option, UIRect Cell)> Presets =>
    [
        .. ((Editor.SelectedCategory as PresetCategoryViewModel)?.PresetSelectionBarItems ?? [])
            .OfType<PresetOptionViewModel>().Zip(FindAll($"{Main.Mode}/PresetOptionCellTransform")),
    ];

    /// <summary>The categories in the bar, each with its cell.</summary>
    public List<(CategoryViewModel Category, UIRect Cell)> Categories =>
    [
        .. Editor.CategorySelectionBarItems.OfType<CategoryViewModel>().Where(category => category.IsVisible)
            .Zip(FindAll($"{Main.Mode}/CategoryCellTransform")),
    ];

    /// <summary>Puts away what a new user is shown over Home, so that its buttons can be clicked.</summary>
    public void ClearHome()
    {
        Main.ActiveOverlay = Kelvo.Main.Overlay.None;
        Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        Settle();
    }

    /// <summary>The cell of the category in the bar whose group type ends with that name, scrolled into view.</summary>
    public UIRect CategoryCell(string name) =>
        Reveal(Categories.Single(item => item.Category.TransferableGroupType.EndsWith($".{name}")).Cell);

    /// <summary>Scrolls the list that an element lies in until it can be clicked.</summary>
    public UIRect Reveal(UIRect element)
    {
        element.Owner.GetComponentInParents<ScrollView>()!.Reveal(element);
        Host.Step();
        return element;
    }

    /// <summary>The place on the screen at a share of an element, from (0, 0) at its lower left to (1, 1).</summary>
    public Vector2 PointIn(string path, Vector2 share) => Find(path).WorldArea.Min + Find(path).WorldArea.Size * share;
}
