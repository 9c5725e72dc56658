/*
 * Draws one stage card in layers: a coloured ground that serves as the ring, a masked box inset
 * from it, and a button over both that selects the stage. The box's content depends on the kind of
 * view model, so it is replaced whenever the binding context changes.
 */
using Kelvo.Main.Studio.StageType.ARType;
using Kelvo.Main.Studio.StageType.WorldType;

namespace Kelvo.Main.Studio.StageType.View;

/// <summary>A stage's square card, with a light blue ring while it is the selected one.</summary>
public sealed class StageTypeTransform : Page<StageTypeViewModel>
{
    public const float Size = 87;

    private const float Ring = 2, Radius = 4;

    /// <summary>
    /// The inset of 2 on each side leaves a rim of the ground visible, which is the ring. The
    /// ground's radius is 4 + 2 = 6, so both curves run in parallel.
    /// </summary>
    private readonly Element box = new()
    {
        X = Fill(Ring, -Ring), Y = Fill(Ring, -Ring),
        Children = { new CornerRadius { Color = Gray80, Radius = Radius }, new Mask() },
    };

    private Element? graphic;

    public StageTypeTransform()
    {
        Name = "Card";
        Build(
            new SquareWidthLayoutElement(),
            new CornerRadius
            {
                Color = new OrvaneBlueFade40 { Destination = Color.White }, Radius = Radius + Ring,
                [CornerRadius.EnabledProperty] = Bind(type => type.IsSelected),
            },
            box);
        Build(PointerShade.Over(new Button { OnClick = { () => Model.Select() } }, Radius + Ring));
    }

    /// <summary>
    /// Takes the old graphic out before the new context is handled, so that cards can be rebound
    /// without piling up graphics. A stage type with no case here gets an empty box.
    /// </summary>
    protected override void OnBindingContextChanged()
    {
        if (graphic is not null)
            box.Children.Remove(graphic);

        base.OnBindingContextChanged();
        graphic = BindingContext switch
        {
            ARTypeViewModel => new ARTypeGraphicTransform { X = Fill(), Y = Fill() },
            WorldTypeViewModel => new WorldTypeGraphicTransform { X = Fill(), Y = Fill() },
            _ => null,
        };
        if (graphic is not null)
            box.Children.Add(graphic);
    }
}

/// <summary>The sign on the AR stage's card.</summary>
public sealed class ARTypeGraphicTransform : Element
{
    public ARTypeGraphicTransform() => Build(new Icon(Glyphs.AR, 35, White));
}

/// <summary>The picture on a world's card, cut to the card's shape.</summary>
public sealed class WorldTypeGraphicTransform : Page<WorldTypeViewModel>
{
    /// <summary>
    /// The picture covers the whole box at its own aspect ratio, and the box's mask cuts off what
    /// sticks out.
    /// </summary>
    public WorldTypeGraphicTransform() => Build(
        new Image { [Image.SpriteProperty] = Bind(world => world.Image) },
        new AspectRatioFitter
        {
            Mode = AspectFit.AroundParent, [AspectRatioFitter.RatioProperty] = Bind(world => world.ImageAspect),
        });
}
