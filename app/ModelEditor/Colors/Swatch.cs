namespace Kelvo.Main.ModelEditor;

/// <summary>The parts of the round cells in the rows of colours: a halo, in it a ring, and in that a disc.</summary>
internal static class Swatch
{
    public const float Radius = 9;

    public static LayoutElement Size() => new() { PreferredWidth = 2 * Radius, PreferredHeight = 2 * Radius };

    public static CornerRadius Halo(Binding isSelected) => new()
    {
        Radius = Radius, Color = new OrvaneBlueFade40 { Destination = GrayWhite }, [CornerRadius.EnabledProperty] = isSelected,
    };

    /// <summary>A disc of one colour in a ring of a darker one.</summary>
    public static Element Of(Binding rim, Binding color) => Ring(
        new() { [CornerRadius.ColorProperty] = rim }, Disc(new() { [CornerRadius.ColorProperty] = color }));

    /// <summary>A plus on a white disc, and over it whatever is given.</summary>
    public static Element Plus(params MarkupNode[] over) => Ring(
        new() { Color = Gray40 },
        Disc(new(), [new Element { X = Fill(), Y = Fill(), Children = { new Icon(Glyphs.Add, 8, Gray40) } }, .. over]));

    public static Element Ring(CornerRadius ground, params MarkupNode[] parts) => Inset(1.5f, 7.5f, ground, parts);

    public static Element Disc(CornerRadius ground, params MarkupNode[] parts) => Inset(0.5f, 7, ground, parts);

    private static Element Inset(float inset, float radius, CornerRadius ground, MarkupNode[] parts)
    {
        ground.Radius = radius;
        return new Element { X = Fill(inset, -inset), Y = Fill(inset, -inset), Children = { ground, parts } };
    }
}
