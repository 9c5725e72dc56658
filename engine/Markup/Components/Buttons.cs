/*
 * Mirrors the settings of pressable controls into their components and brings presses and switches
 * back out. Settings flow from property to component through Mirror; a button passes its
 * component's clicks to OnClick, and a toggle reports its new state into IsOn, from where a
 * binding can write it to its source. Both connect to the component in Initialize, after the base
 * class has copied the first values.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Markup;

/// <summary>What everything has that can be pressed.</summary>
public abstract class ControlNode<TControl> : ComponentNode<TControl> where TControl : Control, new()
{
    /// <summary>
    /// These fields exist once for each TControl, so the property of a button is another object
    /// than that of a toggle. Their order here is the order of the first copy, after Enabled and
    /// before the fields of a derived class.
    /// </summary>
    public static readonly BindableProperty<bool> InteractableProperty =
        Mirror(nameof(Interactable), true, (body, value) => body.Interactable = value);
    public static readonly BindableProperty<ControlTransition> TransitionProperty =
        Mirror(nameof(Transition), ControlTransition.Tint, (body, value) => body.Transition = value);
    /// <summary>
    /// Null is copied too when the page is placed, so without a value here the component's own
    /// target is overwritten with null.
    /// </summary>
    public static readonly BindableProperty<Graphic?> TargetGraphicProperty =
        Mirror<Graphic?>(nameof(TargetGraphic), null, (body, value) => body.TargetGraphic = value);
    /// <summary>
    /// The one instance made here is the default of all nodes with the same TControl.
    /// </summary>
    public static readonly BindableProperty<StateColors> ColorsProperty =
        Mirror(nameof(Colors), new StateColors(), (body, value) => body.Colors = value);
    public static readonly BindableProperty<bool> IsFirstFocusProperty =
        Mirror(nameof(IsFirstFocus), false, (body, value) => body.IsFirstFocus = value);

    public bool Interactable { get => GetValue(InteractableProperty); set => SetValue(InteractableProperty, value); }
    public ControlTransition Transition { get => GetValue(TransitionProperty); set => SetValue(TransitionProperty, value); }
    public Graphic? TargetGraphic { get => GetValue(TargetGraphicProperty); set => SetValue(TargetGraphicProperty, value); }
    public StateColors Colors { get => GetValue(ColorsProperty); set => SetValue(ColorsProperty, value); }
    public bool IsFirstFocus { get => GetValue(IsFirstFocusProperty); set => SetValue(IsFirstFocusProperty, value); }
}

/// <summary>Makes its element, and all below it, clickable.</summary>
public class Button : ControlNode<ButtonControl>
{
    public Signal OnClick { get; } = new();

    protected internal override void Initialize()
    {
        // Body is there only once Attach has added the component, so Attach has to come first.
        base.Initialize();
        Body!.Clicked.Add(OnClick);
    }
}

/// <summary>A control that a click switches on and off.</summary>
public class Toggle : ControlNode<ToggleControl>
{
    /// <summary>
    /// Two-way by default, since a one-way binding would ignore a state that the user has switched.
    /// </summary>
    public static readonly BindableProperty<bool> IsOnProperty =
        Mirror(nameof(IsOn), false, (body, value) => body.SetSilently(value), BindingMode.TwoWay);
    public static readonly BindableProperty<Graphic?> MarkProperty =
        Mirror<Graphic?>(nameof(Mark), null, (body, value) => body.Mark = value);
    public static readonly BindableProperty<bool> FadesMarkProperty =
        Mirror(nameof(FadesMark), true, (body, value) => body.FadesMark = value);

    public bool IsOn { get => GetValue(IsOnProperty); set => SetValue(IsOnProperty, value); }
    public Graphic? Mark { get => GetValue(MarkProperty); set => SetValue(MarkProperty, value); }
    public bool FadesMark { get => GetValue(FadesMarkProperty); set => SetValue(FadesMarkProperty, value); }

    protected internal override void Initialize()
    {
        base.Initialize();
        // When a click turns false into true, Report stores true and marks the property as
        // reported, so its change handler does not copy the value into the component again. A
        // state that equals the stored one goes no further.
        Body!.Changed.AddListener(isOn => Report(IsOnProperty, isOn));
    }
}
