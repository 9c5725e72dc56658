/*
 * Builds a slider from a grey track, a blue fill and a small handle, and turns their layout to
 * suit the direction. The Slider component gets the bodies of the fill and the handle through
 * bindings, and shares Value with this element. Orient lays out the parts and sets the size asked
 * of the surrounding group; it runs at the end of construction and again from the callback of
 * DirectionProperty.
 */
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.SliderTransform>;

namespace Kelvo.View;

/// <summary>A pill-shaped slider from 0 to 1, in any of the four directions.</summary>
public sealed class SliderTransform : Element
{
    private const float Thickness = 7, HandleSize = 5, PillRadius = 88;

    public static readonly BindableProperty<TrackDirection> DirectionProperty =
        Declare<TrackDirection>(nameof(Direction), changed: slider => slider.Orient());
    public static readonly BindableProperty<float> FlexibleLengthProperty = Declare<float>(nameof(FlexibleLength));
    public static readonly BindableProperty<float> ValueProperty = Declare<float>(nameof(Value), mode: BindingMode.TwoWay);

    private readonly Element fill =
        new() { Name = "Fill", Children = { new CornerRadius { Color = OrvaneBlue, Radius = PillRadius } } };
    private readonly Element handle = new() { Name = "Handle", Children = { new CornerRadius { Radius = 2 } } };
    private readonly Element slideArea;
    private readonly LayoutElement sizes = new();

    public SliderTransform()
    {
        slideArea = new Element { Children = { handle } };
        Build(
            new Slider
            {
                [Slider.DirectionProperty] = Bind(this, root => root.Direction),
                [Slider.ValueProperty] = Bind(this, root => root.Value),
                [Slider.FillRectProperty] = Bind(fill, part => part.Body),
                [Slider.HandleRectProperty] = Bind(handle, part => part.Body),
            },
            new CornerRadius { Color = Gray40, Radius = PillRadius },
            fill,
            slideArea,
            sizes);
        // The callback answers a change of direction, so a slider that keeps its first one gets
        // its layout here. Orient uses slideArea, which must be set before.
        Orient();
    }

    public TrackDirection Direction { get => GetValue(DirectionProperty); set => SetValue(DirectionProperty, value); }

    /// <summary>Its share of a group's spare room. It counts from the next change of <see cref="Direction"/>.</summary>
    public float FlexibleLength { get => GetValue(FlexibleLengthProperty); set => SetValue(FlexibleLengthProperty, value); }

    public float Value { get => GetValue(ValueProperty); set => SetValue(ValueProperty, value); }

    private void Orient()
    {
        // A value outside the enum leaves the last layout standing.
        if (!Enum.IsDefined(Direction))
            return;

        var isVertical = Direction is TrackDirection.BottomToTop or TrackDirection.TopToBottom;
        fill.LayAlong(isVertical, along: Fixed(0), across: Fill());
        // The handle is 5 long and fills the area's 5 across, so it stays narrower than the
        // track's 7.
        handle.LayAlong(isVertical, along: Fixed(HandleSize), across: Fill());
        slideArea.LayAlong(isVertical, along: Fill(4, -4), across: Fixed(HandleSize));
        // Spare room is taken along the track, thickness across it. Horizontal with FlexibleLength
        // 1 gives flexible width 1 and preferred height 7; the other two are -1.
        sizes.FlexibleWidth = isVertical ? -1 : FlexibleLength;
        sizes.PreferredWidth = isVertical ? Thickness : -1;
        sizes.FlexibleHeight = isVertical ? FlexibleLength : -1;
        sizes.PreferredHeight = isVertical ? -1 : Thickness;
    }
}
