using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// An element that is pointed at, pressed and given the keyboard, and shows that by a tint or through the animator on
/// its object. One that is not usable still takes presses, so that they reach nothing behind it.
/// </summary>
public class Control : UIComponent, IHoverHandler, IPressHandler, IUpdate
{
    private static readonly string[] Triggers = Enum.GetNames<ControlState>();

    private readonly List<PointerEvent> inside = [], pressing = [];
    private (Graphic? Graphic, Color Tint) tinted;
    private (AnimatorController? Controller, ControlState State) animated;
    private long enabledInFrame;
    private bool isFresh;

    [Setting] public bool Interactable { get; set => SetShown(ref field, value); } = true;
    [Setting] public ControlTransition Transition { get; set => SetShown(ref field, value); } = ControlTransition.Tint;

    /// <summary>The graphic that is tinted.</summary>
    [Setting] public Graphic? TargetGraphic { get => field.OrNull(); set => SetShown(ref field, value); }
    [Setting] public StateColors Colors { get; set => SetShown(ref field, value); } = new();

    /// <summary>Whether Tab stops here.</summary>
    [Setting] public bool IsTabStop { get; set; } = true;

    /// <summary>
    /// Whether it takes the keyboard each time it appears, and gives it back when it goes; as always, that shows only after Tab.
    /// </summary>
    [Setting] public bool IsFirstFocus { get; set; }

    /// <summary>Running, interactable, and in no group that is not.</summary>
    public bool IsUsable
    {
        get
        {
            if (!IsActiveAndEnabled || !Interactable)
                return false;

            for (var rect = Rect; rect is not null; rect = rect.ParentRect)
            {
                if (rect.Running<GraphicGroup>() is { Interactable: false })
                    return false;
            }

            return true;
        }
    }

    public bool HasFocus => Focus.Current == this;

    public ControlState State =>
        !IsUsable ? ControlState.Disabled
        : pressing.Count > 0 && (inside.Count > 0 || this is IDragHandler) ? ControlState.Pressed
        : HasFocus && (Focus.IsVisible || this is TextField) ? ControlState.Selected
        : inside.Count > 0 ? ControlState.Highlighted
        : ControlState.Normal;

    /// <summary>False in the frame in which it appears: what is set then is its first look, and does not fade in.</summary>
    internal bool HasBeenSeen => WasThereBefore(Time.Frame);

    internal bool WasThereBefore(long frame) => IsActiveAndEnabled && enabledInFrame < frame;

    /// <summary>Does what a click does; Enter and the space bar call it.</summary>
    public virtual void Activate()
    {
    }

    public virtual void OnPointerEnter(PointerEvent pointer) => inside.Add(pointer);

    public virtual void OnPointerExit(PointerEvent pointer) => inside.Remove(pointer);

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        pressing.Add(pointer);
        if (!inside.Contains(pointer))
            inside.Add(pointer);
    }

    public virtual void OnPointerUp(PointerEvent pointer) => pressing.Remove(pointer);

    public virtual void Update()
    {
        // Not on enabling: a page that is placed switches its hidden screens on for a moment too.
        if (IsFirstFocus && isFresh)
            Focus.Interrupt(this);

        isFresh = false;
        ShowState();
    }

    /// <summary>Offers a key to the control that has the focus; true if it has used it.</summary>
    protected internal virtual bool OnKey(KeyChanged key)
    {
        if (!Focus.IsVisible || key.IsRepeat || key.Key is not (Key.Enter or Key.Space))
            return false;

        Activate();
        return true;
    }

    protected internal virtual void OnFocusGained()
    {
    }

    protected internal virtual void OnFocusLost()
    {
    }

    /// <summary>Brings what is seen in line with the settings.</summary>
    protected virtual void Show() => ShowState();

    /// <summary>Stores a setting that the look depends on.</summary>
    protected void SetShown<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return;

        setting = value;
        if (IsActiveAndEnabled)
            Show();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        enabledInFrame = Time.Frame;
        isFresh = true;
        Show();
    }

    protected override void OnDisabled()
    {
        if (HasFocus)
            Focus.Resume();

        inside.Clear();
        pressing.Clear();
        ShowTint(null, Color.White);
        animated = default;
        base.OnDisabled();
    }

    private void ShowState()
    {
        var state = Transition == ControlTransition.None ? ControlState.Normal : State;
        ShowTint(Transition == ControlTransition.Tint ? TargetGraphic : null, Colors.TintOf(state));
        var animator = Transition == ControlTransition.Animation ? Owner.GetComponent<Animator>() : null;
        if (animator is null || animated == (animator.Controller, state))
            return;

        animated = (animator.Controller, state);
        foreach (var trigger in Triggers)
            animator.ResetTrigger(trigger);

        animator.SetTrigger(Triggers[(int)state]);
    }

    private void ShowTint(Graphic? graphic, Color tint)
    {
        if (tinted == (graphic, tint))
            return;

        if (tinted.Graphic != graphic)
            tinted.Graphic?.FadeTint(Color.White, 0);

        graphic?.FadeTint(tint, HasBeenSeen && tinted.Graphic == graphic ? Colors.FadeSeconds : 0);
        tinted = (graphic, tint);
    }
}
