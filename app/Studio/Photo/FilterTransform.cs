namespace Kelvo.Main.Studio.Stage.Filter.View;

/// <summary>A filter's tile: the scene as it would look, and the name. It has a blue rim while the filter is applied.</summary>
public sealed class FilterTransform : Page<FilterViewModel>
{
    public FilterTransform()
    {
        this[NameProperty] = Bind(filter => filter.Name);
        var dark = Color.Black with { A = 0.64f };
        var clear = Color.Black with { A = 0 };
        var shade = new Quad(new(0, 0, dark), new(0, 0.5f, clear), new(1, 0.5f, clear), new(1, 0, dark));
        var name = new Label(Bind(filter => filter.Name), 4, Color.White) { Alignment = Alignment.LowerCenter };
        Build(PhotoTiles.Of(
            Gray30, Bind(filter => filter.IsApplied), () => Model.Apply(),
            new Element
            {
                X = Fill(), Y = Fill(),
                Children = { new RawImage { [RawImage.TextureProperty] = Bind(filter => filter.Thumbnail) } },
            },
            new Element { X = Fill(pivot: 0), Y = Fill(pivot: 0), Children = { new QuadImage { Quad = shade } } },
            new Element { X = Fill(), Y = Fill(1, -1), Children = { name } }));
    }
}
