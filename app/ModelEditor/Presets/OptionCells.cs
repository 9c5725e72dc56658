namespace Kelvo.Main.ModelEditor.Category.View;

/// <summary>Chooses the cell for an item of the preset grid.</summary>
public sealed class OptionDataTemplateSelector : DataTemplateSelector
{
    protected override DataTemplate OnSelectTemplate(object? item, Element container) => item switch
    {
        PresetOptionViewModel => Of<PresetOptionCellTransform>(),
        ConfigurationOptionViewModel => Of<ConfigurationOptionCellTransform>(),
        ClearOptionViewModel => Of<ClearOptionCellTransform>(),
        _ => throw new Exception(),
    };
}

/// <summary>A cell of the preset grid: a rounded tile that is pressed, above a low row for a mark.</summary>
public abstract class OptionCell<TOption> : Page<TOption> where TOption : class
{
    protected const float MarkHeight = 8, FrameWidth = 1.5f, Corner = 3;

    /// <summary>The tile, and the button of the whole cell: a tap on the mark counts too, and the tile shows it.</summary>
    protected static MarkupNode[] Tile(Action onClick, Color ground, params MarkupNode[] parts)
    {
        var buttonAndShade = PointerShade.Over(new Button { OnClick = { onClick } }, Corner);
        var tile = new Element
        {
            X = Fill(FrameWidth, -FrameWidth), Y = Fill(MarkHeight + FrameWidth, -FrameWidth),
            Children = { new CornerRadius { Radius = Corner, Color = ground }, parts, buttonAndShade[1] },
        };
        return [buttonAndShade[0], tile];
    }

    protected static MarkupNode[] GlyphTile(string glyph, Action onClick) =>
        Tile(onClick, Blue00, new Element { X = Fill(), Y = Fill(), Children = { new Icon(glyph, 12, OrvaneBlue) } });
}

/// <summary>A preset's thumbnail, framed and ticked while it is worn; a tap puts it on.</summary>
public sealed class PresetOptionCellTransform : OptionCell<PresetOptionViewModel>
{
    public PresetOptionCellTransform() => Build(
    [
        new Element
        {
            Name = "Frame", X = Fill(), Y = Fill(MarkHeight), [IsActiveProperty] = Bind(preset => preset.IsSelected),
            Children = { new CornerRadius { Radius = 4.25f, Color = new OrvaneBlueFade40 { Destination = GrayWhite } } },
        },
        .. Tile(() => Model.IsSelected = true, GrayWhite, new Mask(), new Element
        {
            X = Fill(), Y = Fill(), Children = { new RawImage { [RawImage.TextureProperty] = Bind(preset => preset.Preview) } },
        }),
        Tick(Gray40),
        Tick(OrvaneBlue, Bind(preset => preset.IsSelected)),
        new Element
        {
            Name = "New", X = Fixed(3, anchor: 0, position: 6), Y = Fixed(3, anchor: 1, position: -6),
            [IsActiveProperty] = Bind(preset => preset.IsNewItem),
            Children = { new CornerRadius { Radius = 1.5f, Color = Assertive, RaycastTarget = false } },
        },
    ]);

    private static Element Tick(Color color, Binding? isShown = null)
    {
        var row = new Element
        {
            X = Fill(), Y = Fixed(MarkHeight, anchor: 0, pivot: 0), Children = { new Icon(Glyphs.Check, 6, color) },
        };
        if (isShown is not null)
            row[IsActiveProperty] = isShown;

        return row;
    }
}

/// <summary>Opens the sliders of the preset that is worn.</summary>
public sealed class ConfigurationOptionCellTransform : OptionCell<ConfigurationOptionViewModel>
{
    public ConfigurationOptionCellTransform() => Build(GlyphTile(Glyphs.Options, () => Model.ConfigureTransferableGroup()));
}

/// <summary>Takes off what is worn of the category.</summary>
public sealed class ClearOptionCellTransform : OptionCell<ClearOptionViewModel>
{
    public ClearOptionCellTransform() => Build(GlyphTile(Glyphs.Clear, () => Model.ClearTransferableGroup()));
}
