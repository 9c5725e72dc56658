using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.CheckBoxTransform>;

namespace Kelvo.View;

/// <summary>A check box. A label that its host adds as a further child stands beside it, and switches it too.</summary>
public sealed class CheckBoxTransform : Element
{
    private const float Side = 9;

    public static readonly BindableProperty<bool> IsOnProperty = Declare<bool>(nameof(IsOn), true, mode: BindingMode.TwoWay);
    public static readonly BindableProperty<bool> InteractableProperty = Declare<bool>(nameof(Interactable), true);

    public CheckBoxTransform() => Build(
    [
        .. PointerShade.Over(
            new Toggle
            {
                [Toggle.InteractableProperty] = Bind(this, box => box.Interactable),
                [Toggle.IsOnProperty] = Bind(this, box => box.IsOn),
                [Toggle.MarkProperty] = BindNamed<CornerRadius>("Graphic", check => check.Body),
            },
            radius: 4, outset: 2),
        new HorizontalLayoutGroup { Spacing = 3.5f, ExpandsWidth = false, ExpandsHeight = false },
        new Square(Side, new CornerRadius { Color = new BlackFade40 { Destination = GrayWhite }, Radius = 2 }, Inside(), Check()),
    ]);

    public bool IsOn { get => GetValue(IsOnProperty); set => SetValue(IsOnProperty, value); }
    public bool Interactable { get => GetValue(InteractableProperty); set => SetValue(InteractableProperty, value); }

    /// <summary>The mask makes what is inside the blue frame fade with it.</summary>
    private static Square Check() => new(
        Side,
        new Mask(),
        new CornerRadius { Id = "Graphic", Color = OrvaneBlue, Radius = 2 },
        Inside(),
        new Square(Side, new Icon(Glyphs.Check, 7, OrvaneBlue)));

    private static Square Inside() => new(Side - 2, new CornerRadius { Color = GrayWhite, Radius = 1 });
}
