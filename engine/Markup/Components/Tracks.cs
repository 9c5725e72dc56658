/*
 * Exposes sliders and scrollbars to markup through a shared base with a two-way Value, a direction
 * and a handle. A value set by the page goes to the control through SetSilently, and a change made
 * on the control comes back through its Changed signal and Report. Slider adds the range and a
 * fill rectangle; Scrollbar needs nothing more than the base.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>A handle that is dragged along its parent.</summary>
public abstract class TrackNode<TTrack> : ControlNode<TTrack> where TTrack : TrackControl, new()
{
    /// <summary>
    /// SetSilently, not a plain assignment, keeps a value that comes from the page from being
    /// reported back as if the user had dragged the handle.
    /// </summary>
    public static readonly BindableProperty<float> ValueProperty =
        Mirror(nameof(Value), 0f, (body, value) => body.SetSilently(value), BindingMode.TwoWay);
    public static readonly BindableProperty<TrackDirection> DirectionProperty =
        Mirror(nameof(Direction), TrackDirection.LeftToRight, (body, value) => body.Direction = value);
    public static readonly BindableProperty<UIRect?> HandleRectProperty =
        Mirror<UIRect?>(nameof(HandleRect), null, (body, value) => body.Handle = value);

    public float Value { get => GetValue(ValueProperty); set => SetValue(ValueProperty, value); }
    public TrackDirection Direction { get => GetValue(DirectionProperty); set => SetValue(DirectionProperty, value); }
    public UIRect? HandleRect { get => GetValue(HandleRectProperty); set => SetValue(HandleRectProperty, value); }

    protected internal override void Initialize()
    {
        // Must precede the subscription, which needs Body.
        base.Initialize();
        // The way back for TwoWay: without it a drag would move the handle while Value and its
        // source kept the old number.
        Body!.Changed.AddListener(value => Report(ValueProperty, value));
    }
}

/// <summary>A value in a range.</summary>
public class Slider : TrackNode<SliderControl>
{
    public static readonly BindableProperty<float> MinProperty = Mirror(nameof(Min), 0f, (body, value) => body.Min = value);
    /// <summary>
    /// With Min at 0 this makes Value a fraction by default; a volume from 0 to 100 needs Max set
    /// to 100.
    /// </summary>
    public static readonly BindableProperty<float> MaxProperty = Mirror(nameof(Max), 1f, (body, value) => body.Max = value);
    public static readonly BindableProperty<bool> WholeNumbersProperty =
        Mirror(nameof(WholeNumbers), false, (body, value) => body.WholeNumbers = value);
    public static readonly BindableProperty<UIRect?> FillRectProperty =
        Mirror<UIRect?>(nameof(FillRect), null, (body, value) => body.Fill = value);

    public float Min { get => GetValue(MinProperty); set => SetValue(MinProperty, value); }
    public float Max { get => GetValue(MaxProperty); set => SetValue(MaxProperty, value); }
    public bool WholeNumbers { get => GetValue(WholeNumbersProperty); set => SetValue(WholeNumbersProperty, value); }
    public UIRect? FillRect { get => GetValue(FillRectProperty); set => SetValue(FillRectProperty, value); }
}

/// <summary>Shows and sets how far a <see cref="ScrollRect"/> is scrolled.</summary>
public class Scrollbar : TrackNode<ScrollbarControl>;
