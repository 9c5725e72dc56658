using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>The way in which a value grows along a track.</summary>
public enum TrackDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
}

/// <summary>
/// What sliders and scrollbars share: a handle that is placed in its parent by its anchors, and dragged along it.
/// </summary>
public abstract class TrackControl : Control, IDragHandler
{
    // From the place that stands for the value to the pointer, so that a handle does not jump when it is taken.
    private float grip;

    /// <summary>Raised whenever <see cref="Value"/> is changed, by the user or by code.</summary>
    public Signal<float> Changed { get; } = new();

    [Setting] public TrackDirection Direction { get; set => SetShown(ref field, value); }
    [Setting] public UIRect? Handle { get => field.OrNull(); set => SetShown(ref field, value); }

    [Setting]
    public float Value
    {
        get => Stored;
        set
        {
            var former = Stored;
            SetSilently(value);
            if (Stored != former)
                Changed.Invoke(Stored);
        }
    }

    /// <summary>The value as a share of its range.</summary>
    public abstract float Share { get; set; }

    bool IDragHandler.WaitsForThreshold => false;

    /// <summary>The value itself, which a subclass keeps within its range.</summary>
    private protected abstract float Stored { get; set; }

    private protected abstract UIRect? Track { get; }

    /// <summary>The share by which an arrow key moves the value.</summary>
    private protected abstract float KeyStep { get; }

    /// <summary>The share of the track that the handle cannot move over, because it covers it.</summary>
    private protected virtual float HandleShare => 0;

    private protected Axis Axis => Direction <= TrackDirection.RightToLeft ? Axis.X : Axis.Y;

    private bool IsReversed => Direction is TrackDirection.RightToLeft or TrackDirection.TopToBottom;

    /// <summary>Sets the value without raising <see cref="Changed"/>; one that is not a number is ignored.</summary>
    public void SetSilently(float value)
    {
        if (float.IsNaN(value))
            return;

        Stored = value;
        PlaceParts();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        var isOnHandle =
            Handle is { } handle && (handle.ContainsScreenPoint(pointer.Position) || pointer.Hit?.IsWithin(handle.Owner) == true);
        grip = isOnHandle ? ShareAt(pointer) - Share ?? 0 : 0;
        if (!isOnHandle)
            OnDrag(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (IsUsable && ShareAt(pointer) is { } share)
            Share = share - grip;
    }

    protected internal override bool OnKey(KeyChanged key)
    {
        var (less, more) = Axis == Axis.X ? (Key.Left, Key.Right) : (Key.Down, Key.Up);
        if (!Focus.IsVisible || (key.Key != less && key.Key != more))
            return false;

        Share += key.Key == more != IsReversed ? KeyStep : -KeyStep;
        return true;
    }

    protected override void Show()
    {
        base.Show();
        PlaceParts();
    }

    /// <summary>A page gives the parts their own layouts, anchors included, after it has handed them over.</summary>
    protected override void OnLaidOut() => PlaceParts();

    private protected abstract void PlaceParts();

    /// <summary>Anchors a part between two shares of the track, and across its whole breadth.</summary>
    private protected void Stretch(UIRect? part, float from, float to)
    {
        part?.AnchorMin = Vector2.Zero.With(Axis, IsReversed ? 1 - to : from);
        part?.AnchorMax = Vector2.One.With(Axis, IsReversed ? 1 - from : to);
    }

    private float? ShareAt(PointerEvent pointer)
    {
        if (Track is not { } track || track.Size.Along(Axis) * (1 - HandleShare) <= 0)
            return null;

        var along = (track.ScreenToLocal(pointer.Position) - track.Area.Min).Along(Axis) / track.Size.Along(Axis);
        return ((IsReversed ? 1 - along : along) - HandleShare / 2) / (1 - HandleShare);
    }
}
