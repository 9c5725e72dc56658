using Kelvo.Events;

namespace Kelvo.Studio.UI.Controller;

/// <summary>A round base whose first child, the stick, follows the pointer as far as the base's edge.</summary>
public sealed class JoyStick : Control, IDragHandler
{
    public JoyStick() => IsTabStop = false;

    /// <summary>The stick's offset over the base's radius: raised at a press, at each move, and with zero at the end.</summary>
    public Vector3Event OnStickTilt { get; set; } = new();

    bool IDragHandler.WaitsForThreshold => false;

    private UIRect? Stick => Owner.Children is [{ Transform: UIRect stick }, ..] ? stick : null;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer) => Tilt(Rect.ScreenToLocal(pointer.Position));

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        Tilt(Vector2.Zero);
    }

    /// <summary>The release of a hidden stick would go unheard, and the avatar would walk on.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (Stick is { } stick && stick.AnchoredPosition != Vector2.Zero)
            Tilt(Vector2.Zero);
    }

    private void Tilt(Vector2 offset)
    {
        var radius = Rect.SizeDelta.X / 2;
        var tilt = radius > 0 ? offset / MathF.Max(offset.Length(), radius) : Vector2.Zero;
        Stick?.AnchoredPosition = tilt * radius;
        OnStickTilt.Invoke(new Vector3(tilt, 0));
    }
}
