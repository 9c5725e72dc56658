using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.ParameterSliderTransform>;

namespace Kelvo.View;

/// <summary>
/// A thin slider for a parameter, filled from its start or from its middle. Only the knob takes touches, so that a list
/// of them can be scrolled without changing any.
/// </summary>
public sealed class ParameterSliderTransform : Element
{
    private const float KnobSize = 10;

    public static readonly BindableProperty<float> ValueProperty =
        Declare(nameof(Value), 0f, slider => slider.ScaleFill(), BindingMode.TwoWay);
    public static readonly BindableProperty<float> MinValueProperty = Declare(nameof(MinValue), 0f, slider => slider.ScaleFill());
    public static readonly BindableProperty<float> MaxValueProperty = Declare(nameof(MaxValue), 1f, slider => slider.ScaleFill());
    public static readonly BindableProperty<bool> BidirectionalProperty =
        Declare(nameof(Bidirectional), false, slider => slider.LayOutFill());
    public static readonly BindableProperty<bool> VerticalProperty = Declare(nameof(Vertical), false, slider => slider.Orient());

    private readonly Element track = new() { Children = { new Image { Color = Gray40 } } };
    private readonly Element fill = new() { Name = "Fill", Children = { new Image { Color = OrvaneBlue } } };
    private readonly Slider slider;

    public ParameterSliderTransform()
    {
        slider = new Slider
        {
            Colors = new() { Highlighted = Blue00, Selected = Blue00, Pressed = Blue10 },
            [Slider.MinProperty] = Bind(this, root => root.MinValue),
            [Slider.MaxProperty] = Bind(this, root => root.MaxValue),
            [Slider.ValueProperty] = Bind(this, root => root.Value),
        };
        Build(track, fill, new Element
        {
            X = Fill(), Y = Fill(),
            Children =
            {
                slider,
                new Element
                {
                    X = Fixed(KnobSize), Y = Fixed(KnobSize), [BodyProperty] = Bind(slider, node => node.HandleRect),
                    Children = { Knob() },
                },
            },
        });
        Orient();
    }

    public float Value { get => GetValue(ValueProperty); set => SetValue(ValueProperty, value); }
    public float MinValue { get => GetValue(MinValueProperty); set => SetValue(MinValueProperty, value); }
    public float MaxValue { get => GetValue(MaxValueProperty); set => SetValue(MaxValueProperty, value); }

    /// <summary>Whether the fill grows from the middle of the range, in either direction.</summary>
    public bool Bidirectional { get => GetValue(BidirectionalProperty); set => SetValue(BidirectionalProperty, value); }

    public bool Vertical { get => GetValue(VerticalProperty); set => SetValue(VerticalProperty, value); }

    private Element Knob() => new()
    {
        Name = "Knob", X = Fixed(KnobSize), Y = Fixed(KnobSize),
        Children =
        {
            new CornerRadius { Color = OrvaneBlue, Radius = 5 },
            new Element { X = Fill(-3, 3), Y = Fill(-3, 3), Children = { new Image { Color = Color.Clear } } },
            new Square(8.5f, new CornerRadius
            {
                Color = GrayWhite, Radius = 4.25f, [CornerRadius.BodyProperty] = Bind(slider, node => node.TargetGraphic),
            }),
        },
    };

    private void Orient()
    {
        slider.Direction = Vertical ? TrackDirection.BottomToTop : TrackDirection.LeftToRight;
        LayAlong(Vertical, along: Fill(), across: Fixed(KnobSize));
        track.LayAlong(Vertical, along: Fill(), across: Fixed(1));
        LayOutFill();
    }

    private void LayOutFill()
    {
        fill.LayAlong(Vertical, along: Fill(anchorMin: Bidirectional ? 0.5f : 0, pivot: 0), across: Fixed(1));
        ScaleFill();
    }

    private void ScaleFill()
    {
        // Bindings deliver the two ends one after the other, so the range may be empty for a moment.
        var share = MaxValue == MinValue ? 0 : (Value - MinValue) / (MaxValue - MinValue);
        var length = Bidirectional ? 2 * share - 1 : share;
        fill.LocalScale = Vertical ? new(1, length, 1) : new(length, 1, 1);
    }
}
