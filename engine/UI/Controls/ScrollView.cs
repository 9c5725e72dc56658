using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>How far content may be moved past its ends.</summary>
public enum ScrollMovement
{
    Unrestricted,
    Elastic,
    Clamped,
}

/// <summary>
/// Moves content that is larger than its view by drag, swipe and wheel. Clipping is left to a mask on the view.
/// </summary>
public partial class ScrollView : UIComponent, IDragHandler, IWheelHandler, ILateUpdate
{
    /// <summary>Canvas units for one notch of the wheel.</summary>
    private const float WheelStep = 20;

    /// <summary>Units a second below which movement ends.</summary>
    private const float RestingSpeed = 1;

    /// <summary>Room for the ring around a control that has the keyboard, clear of an edge where the list fades.</summary>
    private const float FocusMargin = 6;

    private PointerEvent? dragging;
    private Vector2 pointerAtGrab, contentAtGrab, positionBefore;
    private (Rect View, Rect Content)? reported;

    /// <summary>Raised late in each frame in which content or view has moved, with <see cref="NormalizedPosition"/>.</summary>
    public Signal<Vector2> Scrolled { get; set; } = new();

    [Setting]
    public UIRect? Content
    {
        get => field.OrNull();
        set
        {
            Content?.Plan.MovesByWholePixels = false;
            SetLayout(ref field, value);
            Content?.Plan.MovesByWholePixels = true;
        }
    }

    [Setting] public UIRect? Viewport { get => field.OrNull(); set => SetLayout(ref field, value); }
    [Setting] public bool Horizontal { get; set; } = true;
    [Setting] public bool Vertical { get; set; } = true;
    [Setting] public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>About how many seconds content takes to spring back.</summary>
    [Setting] public float Elasticity { get; set; } = 0.1f;
    [Setting] public bool Inertia { get; set; } = true;

    /// <summary>The share of a swipe's speed that is left after one second.</summary>
    [Setting] public float DecelerationRate { get; set; } = 0.135f;
    [Setting] public float WheelSensitivity { get; set; } = 1;

    /// <summary>The speed is in canvas units a second.</summary>
    public Vector2 Velocity { get; set; }

    public bool IsDragging => dragging is not null;

    /// <summary>The viewport, or without one the scroll view's own rectangle.</summary>
    public UIRect View => Viewport ?? Rect;

    /// <summary>(0, 0) while the content's lower left corner is in view, (1, 1) for its upper right.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(ShareOf(Axis.X), ShareOf(Axis.Y));
        set
        {
            ScrollTo(Axis.X, value.X);
            ScrollTo(Axis.Y, value.Y);
        }
    }

    private Vector2 FreeAxes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>
    /// The content's box in the view's space; where it is the smaller one, grown about its pivot to the view's size.
    /// </summary>
    private Rect Reach
    {
        get
        {
            if (Content is not { } content)
                return View.Area;

            var area = content.AreaIn(View);
            var missing = Vector2.Max(View.Size - area.Size, Vector2.Zero);
            return new Rect(area.Min - missing * content.Pivot, area.Size + missing);
        }
    }

    /// <summary>One step of a critically damped spring that covers most of the way in <paramref name="smoothSeconds"/>.</summary>
    public static float Spring(float position, float target, ref float velocity, float smoothSeconds, float seconds)
    {
        var rate = 2 / MathF.Max(smoothSeconds, 0.0001f);
        var offset = position - target;
        var decay = MathF.Exp(-rate * seconds);
        var drift = velocity + rate * offset;
        velocity = (velocity - rate * drift * seconds) * decay;
        return target + (offset + drift * seconds) * decay;
    }

    /// <summary>Sets one axis of <see cref="NormalizedPosition"/>, for the sizes that pending layout will give.</summary>
    public void ScrollTo(Axis axis, float share)
    {
        UILayout.Run();
        if (Content is not { } content)
            return;

        var reach = Reach;
        var shift = (View.Area.Min - share * (reach.Size - View.Size) - reach.Min).Along(axis);
        if (MathF.Abs(shift) < 0.001f)
            return;

        content.AnchoredPosition += Vector2.Zero.With(axis, shift);
        Velocity = Velocity.With(axis, 0);
    }

    /// <summary>Puts the content back on its anchor, and ends a drag or a swipe.</summary>
    public void ReturnToStart()
    {
        dragging = null;
        Velocity = Vector2.Zero;
        Content?.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Scrolls no further than it takes to bring a part of the content into view.</summary>
    public virtual void Reveal(UIRect part)
    {
        if (Content is { } content && part.Owner.IsWithin(content.Owner))
            Reveal(part.AreaIn(View));
    }

    /// <inheritdoc cref="Reveal(UIRect)"/>
    /// <param name="part">In the view's space.</param>
    internal void Reveal(Rect part)
    {
        var area = part.Grown(FocusMargin);
        var view = View.Area;
        var shift = Vector2.Max(view.Min - area.Min, Vector2.Zero) + Vector2.Min(view.Max - area.Max, Vector2.Zero);
        if (shift != Vector2.Zero && Content is { } content)
            Jump(content, shift);
    }

    /// <summary>Whether Tab stops at a control in the content.</summary>
    public virtual bool HasTabStop(Control control) => true;

    /// <summary>Gets the keys that no control has a use for, while it lies in the middle of the window.</summary>
    public virtual void OnKey(Key key)
    {
        var page = View.Size.Y - WheelStep;
        var step = key switch
        {
            Key.Up => -WheelStep,
            Key.Down => WheelStep,
            Key.PageUp => -page,
            Key.PageDown => page,
            _ => 0,
        };
        if (Vertical && step != 0 && Content is { } content)
            Jump(content, new Vector2(0, step));
    }

    public virtual void OnDragPossible(PointerEvent pointer) => Velocity = Vector2.Zero;

    public virtual void OnDragBegin(PointerEvent pointer)
    {
        if (Content is not { } content)
            return;

        dragging = pointer;
        pointerAtGrab = View.ScreenToLocal(pointer.Position - pointer.Delta);
        contentAtGrab = positionBefore = content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer != dragging || Content is not { } content)
            return;

        var wanted = contentAtGrab + View.ScreenToLocal(pointer.Position) - pointerAtGrab;
        var back = WayBack(wanted - content.AnchoredPosition);
        var stretch = Movement == ScrollMovement.Elastic
            ? new Vector2(Stretch(back.X, View.Size.X), Stretch(back.Y, View.Size.Y))
            : default;
        MoveContentTo(wanted + back - stretch);

        static float Stretch(float past, float size) =>
            size > 0 ? float.CopySign(size - size / (MathF.Abs(past) * 0.55f / size + 1), past) : 0;
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (pointer != dragging)
            return;

        if (Content is { } content && content.AnchoredPosition != positionBefore)
            TrackSpeed(content);

        dragging = null;
    }

    public virtual void OnWheel(PointerEvent pointer)
    {
        if (Content is not { } content)
            return;

        // Most mice have one wheel: it also moves what only scrolls sideways.
        var notches = Horizontal && !Vertical ? new Vector2(pointer.Wheel.X - pointer.Wheel.Y, 0) : pointer.Wheel;
        Jump(content, -notches * WheelStep * WheelSensitivity);
    }

    public virtual void LateUpdate()
    {
        if (Content is not { } content)
            return;

        // The ends are those of the content as it is now, not as it was before this frame's changes.
        if (Rect.HasLayoutWork)
            UILayout.Run();

        if (IsDragging)
            TrackSpeed(content);
        else
            Glide(content);

        positionBefore = content.AnchoredPosition;
        UpdateScrollbars();
        if (reported == (View.Area, Reach))
            return;

        reported = (View.Area, Reach);
        Scrolled.Invoke(NormalizedPosition);
    }

    /// <summary>Moves the content along the axes that scroll.</summary>
    protected virtual void MoveContentTo(Vector2 position)
    {
        if (Content is { } content)
            content.AnchoredPosition =
                new(Horizontal ? position.X : content.AnchoredPosition.X, Vertical ? position.Y : content.AnchoredPosition.Y);
    }

    protected override void OnDisabled()
    {
        dragging = null;
        Velocity = Vector2.Zero;
        base.OnDisabled();
    }

    protected override void OnLaidOut() => UpdateScrollbars();

    private void Jump(UIRect content, Vector2 shift)
    {
        Velocity = Vector2.Zero;
        MoveContentTo(content.AnchoredPosition + shift + WayBack(shift));
    }

    private void TrackSpeed(UIRect content)
    {
        const float followRate = 20;
        if (Inertia && Time.RealDelta > 0)
            Velocity = Vector2.Lerp(
                Velocity, (content.AnchoredPosition - positionBefore) / Time.RealDelta,
                1 - MathF.Exp(-followRate * Time.RealDelta));
    }

    private void Glide(UIRect content)
    {
        var back = WayBack(Vector2.Zero);
        if (back == Vector2.Zero && Velocity == Vector2.Zero)
            return;

        var x = Glide(content.AnchoredPosition.X, Velocity.X, back.X);
        var y = Glide(content.AnchoredPosition.Y, Velocity.Y, back.Y);
        var position = new Vector2(x.Position, y.Position);
        Velocity = new Vector2(x.Speed, y.Speed) * FreeAxes;
        if (Movement == ScrollMovement.Clamped)
        {
            back = WayBack(position - content.AnchoredPosition);
            position += back;
            Velocity = new Vector2(back.X == 0 ? Velocity.X : 0, back.Y == 0 ? Velocity.Y : 0);
        }

        MoveContentTo(position);
    }

    private (float Position, float Speed) Glide(float position, float speed, float back)
    {
        if (Movement == ScrollMovement.Elastic && back != 0)
        {
            var sprung = Spring(position, position + back, ref speed, Elasticity, Time.RealDelta);
            return MathF.Abs(speed) < RestingSpeed && MathF.Abs(position + back - sprung) < 0.1f
                ? (position + back, 0)
                : (sprung, speed);
        }

        speed *= Inertia ? MathF.Pow(DecelerationRate, Time.RealDelta) : 0;
        return MathF.Abs(speed) < RestingSpeed ? (position, 0) : (position + speed * Time.RealDelta, speed);
    }

    /// <summary>What would bring the content back within its ends after it had moved by <paramref name="shift"/>.</summary>
    private Vector2 WayBack(Vector2 shift)
    {
        if (Movement == ScrollMovement.Unrestricted)
            return Vector2.Zero;

        var reach = Reach;
        var view = View.Area;
        var (pastMin, pastMax) = (view.Min - reach.Min - shift, view.Max - reach.Max - shift);
        var back = (Vector2.Min(pastMin, Vector2.Zero) + Vector2.Max(pastMax, Vector2.Zero)) * FreeAxes;
        return new Vector2(MathF.Abs(back.X) < 0.001f ? 0 : back.X, MathF.Abs(back.Y) < 0.001f ? 0 : back.Y);
    }

    private float ShareOf(Axis axis)
    {
        var reach = Reach;
        var hidden = (reach.Size - View.Size).Along(axis);
        var passed = (View.Area.Min - reach.Min).Along(axis);
        return hidden > 0.01f ? passed / hidden : passed > 0.01f ? 1 : 0;
    }
}
