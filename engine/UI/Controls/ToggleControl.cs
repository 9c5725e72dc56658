using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>A control that a click switches on and off.</summary>
public class ToggleControl : Control, IClickHandler
{
    private const float FadeSeconds = 0.1f;

    private bool isOn;

    /// <summary>Raised whenever <see cref="IsOn"/> changes, by the user or by code.</summary>
    public Signal<bool> Changed { get; } = new();

    [Setting]
    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;

            SetSilently(value);
            Changed.Invoke(value);
        }
    }

    /// <summary>The graphic that is seen while the toggle is on.</summary>
    [Setting]
    public Graphic? Mark
    {
        get => field.OrNull();
        set
        {
            Mark?.FadeOpacity(1, 0);
            field = value;
            ShowMark(0);
        }
    }

    [Setting] public bool FadesMark { get; set; } = true;

    /// <summary>Switches without raising <see cref="Changed"/>.</summary>
    public void SetSilently(bool on)
    {
        if (isOn == on)
            return;

        isOn = on;
        ShowMark(FadesMark && HasBeenSeen ? FadeSeconds : 0);
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Activate();

    public override void Activate()
    {
        if (IsUsable)
            IsOn = !IsOn;
    }

    private void ShowMark(float seconds) => Mark?.FadeOpacity(isOn ? 1 : 0, seconds);
}
