namespace Kelvo.Main.ModelEditor.EyeColorSet.View;

/// <summary>Chooses the cell for an item of the row of eye colours.</summary>
public sealed class EyeColorSetItemDataTemplateSelector : DataTemplateSelector
{
    protected override DataTemplate OnSelectTemplate(object? item, Element container) => item switch
    {
        EyeColorSetAddItemViewModel => Of<EyeColorSetAddItemCellTransform>(),
        EyeColorSetItemViewModel => Of<EyeColorSetItemCellTransform>(),
        _ => throw new Exception(),
    };
}

/// <summary>Adds a pair of eye colours of one's own.</summary>
public sealed class EyeColorSetAddItemCellTransform : Page<EyeColorSetAddItemViewModel>
{
    public EyeColorSetAddItemCellTransform() => Build(
    [
        Swatch.Size(),
        Swatch.Plus(),
        .. PointerShade.Over(new Button { OnClick = { () => Model.AddColorSet() } }, Swatch.Radius),
    ]);
}

/// <summary>A disc whose halves have the colours of the two eyes.</summary>
public sealed class EyeColorSetItemCellTransform : Page<EyeColorSetItemViewModel>
{
    public EyeColorSetItemCellTransform() => Build(
    [
        Swatch.Size(),
        Swatch.Halo(Bind(set => set.IsSelected)),
        Half(0, Swatch.Of(Bind(set => set.LeftEyeBorderColor), Bind(set => set.LeftEyeColor))),
        Half(1, Swatch.Of(Bind(set => set.RightEyeBorderColor), Bind(set => set.RightEyeColor))),
        .. PointerShade.Over(new Toggle { [Toggle.IsOnProperty] = Bind(set => set.IsSelected) }, Swatch.Radius),
    ]);

    /// <param name="side">0 shows the left half of the swatch, 1 the right.</param>
    private static Element Half(float side, Element swatch) => new()
    {
        X = Fixed(Swatch.Radius, anchor: side, pivot: side), Y = Fill(),
        Children =
        {
            new RectMask(),
            new Element { X = Fixed(2 * Swatch.Radius, anchor: side, pivot: side), Y = Fill(), Children = { swatch } },
        },
    };
}
