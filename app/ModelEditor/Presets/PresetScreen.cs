/*
 * Supplies the frame that preset screens are built from: OverModel lays out the navigation bar and
 * the area around the character, while PresetArea puts the category bar above the sections that a
 * subclass passes in. The constructor binds the editor's selected category to a property of the
 * screen, and a change of it calls OnCategoryChanged, which may rewind the category bar. The
 * origin given at construction decides whether the navigation bar starts at confirm, and goes
 * along with the confirmation. Both scroll views are created with the screen and handed to the
 * lists, so that rewinding them moves what the user sees.
 */
using Kelvo.Main.ModelEditor.Category;
using Kelvo.Main.ModelEditor.Category.View;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Main.View.PresetScreen>;

namespace Kelvo.Main.View;

/// <summary>What the two screens share with which an edit begins and ends: cancel, confirm, categories and presets.</summary>
public abstract class PresetScreen : EditorScreen
{
    private static readonly BindableProperty<CategoryViewModel?> CategoryProperty =
        Declare<CategoryViewModel?>("Category", null, screen => screen.OnCategoryChanged());

    private readonly ModelPresetModificationOrigin origin;
    private readonly ScrollRect categoriesScroll = new();

    protected PresetScreen(ModelPresetModificationOrigin origin)
    {
        this.origin = origin;
        this[CategoryProperty] = Bind(main => main.ModelEditor!.SelectedCategory);
    }

    /// <summary>The scroll view of the presets, which the editor takes back to its top for each new category.</summary>
    protected ScrollRect PresetsScroll { get; } = new();

    /// <summary>Each tab and each visit begins with the first category, which the bar may have scrolled out of sight.</summary>
    protected virtual void OnCategoryChanged()
    {
        // Only a first child matches: with siblings A, B and C, choosing A rewinds the bar, and
        // choosing B leaves it where the user scrolled it. A category without a parent is compared
        // with null and so does not match, and a missing body is skipped.
        if (GetValue(CategoryProperty) is { } category && category == category.Parent?.FirstChild)
            categoriesScroll.Body?.ReturnToStart();
    }

    /// <param name="side">What stands at the left of the character.</param>
    protected MarkupNode[] OverModel(params MarkupNode[] side) =>
    [
        NavigationBar(
            Glyphs.Close, () => Editor.Leave(), OnClickConfirm, new(Left: 1, Right: 1, Top: 1.5f, Bottom: 1.5f),
            startsAtConfirm: origin == ModelPresetModificationOrigin.ModelPresetsSelector),
        new Element
        {
            Name = "ActionArea",
            Children =
            {
                new HorizontalLayoutGroup { ExpandsWidth = false },
                new LayoutElement { MinHeight = 100, FlexibleHeight = 6 },
                side,
                Spacers.Wide(),
                HistoryColumn(),
            },
        },
    ];

    protected Element PresetArea(float categorySpacing, params MarkupNode[] sections) => Panel(
        "PresetArea", new() { PreferredHeight = 150, FlexibleHeight = 1 }, new(Top: 3),
        [CategoryBar(categorySpacing), .. sections]);

    /// <summary>
    /// The grid takes over PresetsScroll, of which the screen has just one, so a screen that built
    /// two grids would have them share it.
    /// </summary>
    protected Element PresetGrid(Binding items)
    {
        var group = new FlexibleGridLayoutGroupNode
        {
            Padding = new(Left: 4, Right: 4, Top: 3, Bottom: 3), Spacing = new Vector2(0, 3),
            HorizontalInset = 6, VerticalInset = 14, ContentAspectRatio = 1.333f, NumFittingElements = 4,
        };
        var grid = ScrollLists.Column(items, new OptionDataTemplateSelector(), group, PresetsScroll);
        grid.Name = "Presets";
        return grid;
    }

    private Element CategoryBar(float spacing)
    {
        // The category is looked up at the click, not when the bar is built, so it must not be
        // null by then.
        var parentButton = new Square(
            15, IconButtons.Plain("ParentCategory", Glyphs.Back, () => Editor.SelectedCategory!.ReturnToParent()));
        parentButton[IsActiveProperty] = Bind(main => main.ModelEditor!.IsParentCategoryButtonVisible);
        return new Element
        {
            Name = "Categories",
            Children =
            {
                new LayoutElement { MinHeight = 21, PreferredHeight = 21, MinWidth = 0 },
                new HorizontalLayoutGroup
                {
                    ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false,
                },
                parentButton,
                ScrollLists.Row(
                    Bind(main => main.ModelEditor!.CategorySelectionBarItems), new CategoryLikeDataTemplateSelector(),
                    new() { Padding = new(Left: 6, Right: 6), Spacing = spacing, ExpandsWidth = false, ExpandsHeight = false },
                    new() { MinHeight = 15, PreferredHeight = 15, MinWidth = 0, FlexibleWidth = 1 }, categoriesScroll),
            },
        };
    }

    private void OnClickConfirm()
    {
        // A confirm during loading is dropped, not queued, so the user has to press again once
        // loading has ended.
        if (!Editor.IsLoading)
            Model.ConfirmEditionsAndReturnToHome(origin);
    }
}
