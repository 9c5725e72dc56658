/*
 * Draws the items of the category bar, which mixes selectable categories with headers that only
 * name a group. The selector chooses the cell by the item's type. A category cell takes its
 * colours, visibility and selection from its view model by binding, while a header has fixed
 * colours and no toggle, so it can't be selected.
 */
namespace Kelvo.Main.ModelEditor.Category.View;

/// <summary>Chooses the cell for an item of the category bar.</summary>
public sealed class CategoryLikeDataTemplateSelector : DataTemplateSelector
{
    /// <summary>
    /// The bar may hold only these two types; anything else throws as soon as its cell is needed.
    /// </summary>
    protected override DataTemplate OnSelectTemplate(object? item, Element container) => item switch
    {
        CategoryViewModel => Of<CategoryCellTransform>(),
        CategoryHeaderItemViewModel => Of<CategoryHeaderCellTransform>(),
        _ => throw new Exception(),
    };
}

/// <summary>A category's name on a pill; a tap selects it.</summary>
public sealed class CategoryCellTransform : Page<CategoryViewModel>
{
    public CategoryCellTransform()
    {
        // A hidden category keeps its place in the list and only its cell is switched off, so
        // visibility can change without rebuilding the bar.
        this[IsActiveProperty] = Bind(category => category.IsVisible);
        var name = new Label(Bind(category => category.Name), 6, Gray40, Fonts.Bold)
        {
            Alignment = Alignment.MiddleCenter, [Text.ColorProperty] = Bind(category => category.TextColor),
        };
        // The toggle comes last so that it lies over the pill and the name and takes the tap
        // anywhere on the cell. Its shade is given the same radius of 15 as the pill; change both
        // together, or the shade won't follow the pill's corners.
        Build(
        [
            new VerticalLayoutGroup { Padding = new(8, 8, 3, 3), ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false },
            new CornerRadius { Radius = 15, [CornerRadius.ColorProperty] = Bind(category => category.BackgroundColor) },
            new Element { Children = { name } },
            .. PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = Bind(category => category.IsSelectedCategory) }, 15),
        ]);
    }
}

/// <summary>The name of the category whose children follow it in the bar.</summary>
public sealed class CategoryHeaderCellTransform : Page<CategoryHeaderItemViewModel>
{
    /// <summary>
    /// The padding and the larger type, 9 against 6, set a header apart from the categories after
    /// it, while the radius matches theirs.
    /// </summary>
    public CategoryHeaderCellTransform() => Build(
        new VerticalLayoutGroup { Padding = new(10, 10, 3, 3), ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false },
        new CornerRadius { Radius = 15, Color = Gray10 },
        new Element
        {
            Children = { new Label(Bind(header => header.Name), 9, Gray60, Fonts.Bold) { Alignment = Alignment.MiddleCenter } },
        });
}
