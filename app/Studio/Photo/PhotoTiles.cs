namespace Kelvo.View;

/// <summary>Makes what the tiles of filters and logos have in common.</summary>
public static class PhotoTiles
{
    public const float Side = 33;

    private const float Rim = 2, Radius = 4;

    /// <summary>A square button whose round corners cut off its content.</summary>
    /// <param name="isApplied">Shows a blue rim; null for a tile that never has one.</param>
    public static MarkupNode[] Of(Color ground, Binding? isApplied, Action onClick, params Element[] content)
    {
        var rim = new Element
        {
            Name = "Applied", X = Fill(), Y = Fill(), IsActive = false,
            Children = { new CornerRadius { Color = new OrvaneBlueFade40 { Destination = Color.White }, Radius = Radius + Rim } },
        };
        if (isApplied is not null)
            rim[Element.IsActiveProperty] = isApplied;

        return
        [
            new LayoutElement { PreferredWidth = Side, PreferredHeight = Side },
            rim,
            new Element
            {
                X = Fill(Rim, -Rim), Y = Fill(Rim, -Rim),
                Children = { new CornerRadius { Color = ground, Radius = Radius }, new Mask(), content },
            },
            .. PointerShade.Over(new Button { OnClick = { onClick } }, Radius + Rim),
        ];
    }
}
