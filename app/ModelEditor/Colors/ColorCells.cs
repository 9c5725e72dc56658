namespace Kelvo.Main.ModelEditor.ColorItem.View;

/// <summary>Chooses the cell for an item of a palette.</summary>
public sealed class ColorItemDataTemplateSelector : DataTemplateSelector
{
    protected override DataTemplate OnSelectTemplate(object? item, Element container) => item switch
    {
        ColorAddItemViewModel => Of<ColorAddItemCellTransform>(),
        ColorItemViewModel => Of<ColorItemCellTransform>(),
        _ => throw new Exception(),
    };
}

/// <summary>Adds a colour of one's own; it is veiled while those are being deleted.</summary>
public sealed class ColorAddItemCellTransform : Page<ColorAddItemViewModel>
{
    public ColorAddItemCellTransform() => Build(
    [
        Swatch.Size(),
        Swatch.Plus(new Element
        {
            X = Fill(), Y = Fill(), [IsActiveProperty] = Bind(item => item.IsEditMode),
            Children = { new CornerRadius { Radius = 7, Color = new WhiteFade50() } },
        }),
        .. PointerShade.Over(new Button { OnClick = { () => Model.AddColor() } }, Swatch.Radius),
    ]);
}

/// <summary>One colour of a palette; in edit mode it has a badge that deletes it.</summary>
public sealed class ColorItemCellTransform : Page<ColorItemViewModel>
{
    public ColorItemCellTransform() => Build(
    [
        Swatch.Size(),
        Swatch.Halo(Bind(item => item.IsSelected)),
        Swatch.Of(Bind(item => item.BorderColor), Bind(item => item.Color)),
        .. PointerShade.Over(new Button { OnClick = { () => Model.Select() } }, Swatch.Radius),
        new Element
        {
            // It lies within the cell, since the next one would take its taps.
            Name = "Delete", X = Fixed(8, position: 5), Y = Fixed(8, position: 5),
            [IsActiveProperty] = Bind(item => item.IsEditMode),
            Children =
            {
                new CornerRadius { Radius = 4, Color = Assertive },
                CrossBar(45),
                CrossBar(315),
                PointerShade.Over(new Button { OnClick = { () => Model.Delete() } }, 4),
            },
        },
    ]);

    private static Element CrossBar(float degrees) => new()
    {
        X = Fixed(5), Y = Fixed(1), LocalEulerAngles = new Vector3(0, 0, degrees),
        Children = { new CornerRadius { Radius = 0.5f, Color = GrayWhite } },
    };
}
