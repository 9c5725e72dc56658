using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using Kelvo.UI.View;
using Kelvo.View.Colors;
using static Kelvo.Engine.Markup.AxisLayout;
using static Kelvo.Engine.Markup.Binding;
using static Kelvo.UI.Colors;

namespace Kelvo.View;

/// <summary>A check box. A label that its host adds as a further child stands beside it, and switches it too.</summary>
public sealed class CheckBoxTransform : Element
{
    private const float Side = 9;

    public static readonly BindableProperty<bool> IsOnProperty =
        BindableProperty.Create<CheckBoxTransform, bool>(nameof(IsOn), true, BindingMode.TwoWay);
    public static readonly BindableProperty<bool> InteractableProperty =
        BindableProperty.Create<CheckBoxTransform, bool>(nameof(Interactable), true);

    public CheckBoxTransform() => Build(
        new Toggle
        {
            Transition = ControlTransition.None,
            [Toggle.InteractableProperty] = Bind(this, box => box.Interactable),
            [Toggle.IsOnProperty] = Bind(this, box => box.IsOn),
            [Toggle.MarkProperty] = BindNamed<CornerRadius>("Graphic", check => check.Body),
        },
        new HorizontalLayoutGroup { Spacing = 3.5f, ExpandsWidth = false, ExpandsHeight = false },
        new Element
        {
            Children =
            {
                new LayoutElement { MinWidth = Side, MinHeight = Side, PreferredWidth = Side, PreferredHeight = Side },
                Square(Side, new CornerRadius { Color = new BlackFade40 { Destination = GrayWhite }, Radius = 2 },
                    Inside(), Check()),
            },
        });

    public bool IsOn { get => GetValue(IsOnProperty); set => SetValue(IsOnProperty, value); }
    public bool Interactable { get => GetValue(InteractableProperty); set => SetValue(InteractableProperty, value); }

    /// <summary>The mask makes what is inside the blue frame fade with it.</summary>
    private static Element Check() => Square(
        Side,
        new Mask(),
        new CornerRadius { Id = "Graphic", Color = OrvaneBlue, Radius = 2 },
        Inside(),
        Square(Side, new Text
        {
            Content = UI.Icons.Check, Alignment = Alignment.MiddleCenter, Color = OrvaneBlue, FontSize = 7,
            [Text.FontProperty] = Fonts.Icons,
        }));

    private static Element Inside() => Square(Side - 2, new CornerRadius { Color = GrayWhite, Radius = 1 });

    private static Element Square(float side, params MarkupNode[] nodes) =>
        new() { X = Fixed(side), Y = Fixed(side), Children = { nodes } };
}
