using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// The transform of an interface element: a rectangle tied to two anchor points of its parent's, in canvas units, y up.
/// Its local origin is its pivot. A value that is not finite is refused with an error in the log.
/// </summary>
public sealed partial class UIRect : SceneTransform
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), sizeDelta = new(100), anchoredPosition;

    // The local position that the anchors last gave; any difference from it was set from outside.
    private Vector2 placedAt;
    private Rect areaSeenByChildren = new(-50, -50, 100, 100);

    /// <summary>Makes a scene object with a rectangle of 100 by 100 in the middle of its parent.</summary>
    public static UIRect Create(string name, UIRect? parent = null, bool active = true) =>
        (UIRect)new SceneObject(name, new UIRect(), parent?.Owner, active).Transform;

    /// <summary>The lower left anchor, as a share of the parent's size.</summary>
    [Setting]
    public Vector2 AnchorMin { get => anchorMin; set => Reshape(ref anchorMin, value); }

    [Setting]
    public Vector2 AnchorMax { get => anchorMax; set => Reshape(ref anchorMax, value); }

    /// <summary>The point that it turns and scales about, as a share of its own size.</summary>
    [Setting]
    public Vector2 Pivot { get => pivot; set => Reshape(ref pivot, value); }

    /// <summary>How much larger it is than the space between its anchors.</summary>
    [Setting]
    public Vector2 SizeDelta { get => sizeDelta; set => Reshape(ref sizeDelta, value); }

    /// <summary>The pivot's distance from the matching point between the anchors.</summary>
    [Setting]
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition + (LocalPosition.AsVector2() - placedAt);
        set
        {
            if (!Accepts(value))
                return;

            anchoredPosition = value;
            placedAt = LocalPosition.AsVector2();
            FollowAnchors();
        }
    }

    /// <summary>The lower left corner's distance from the lower left anchor.</summary>
    public Vector2 OffsetMin { get => AnchoredPosition - sizeDelta * pivot; set => SetOffsets(value, OffsetMax); }

    /// <summary>The upper right corner's distance from the upper right anchor.</summary>
    public Vector2 OffsetMax { get => AnchoredPosition + sizeDelta * (Vector2.One - pivot); set => SetOffsets(OffsetMin, value); }

    public Vector2 Size { get; private set; } = new(100);

    /// <summary>The rectangle in its own space.</summary>
    public Rect Area => new(-Size * pivot, Size);

    /// <summary>The upright box around it in the world, which below a canvas is the screen in pixels.</summary>
    public Rect WorldArea => BoxAround(Area, LocalToWorld);

    public UIRect? ParentRect => Owner?.Parent?.Transform as UIRect;

    internal Matrix4x4 LocalToParent => MathUtil.Trs(LocalPosition, LocalRotation, LocalScale);

    internal DrawPlan Plan => field ??= new DrawPlan(this);

    /// <summary>Gives one axis a size of its own, at <paramref name="position"/> from one anchor.</summary>
    public UIRect Fix(Axis axis, float size, float anchor = 0.5f, float position = 0, float pivot = 0.5f)
    {
        if (Accepts(new Vector2(size + position, anchor + pivot)) && SetAxis(axis, anchor, anchor, pivot, position, size))
            InvalidateLayout();

        return this;
    }

    /// <summary>Stretches one axis between two anchors, each end moved by its offset.</summary>
    public UIRect Span(
        Axis axis, float offsetMin = 0, float offsetMax = 0, float anchorMin = 0, float anchorMax = 1, float pivot = 0.5f)
    {
        var delta = offsetMax - offsetMin;
        if (Accepts(new Vector2(delta, anchorMin + anchorMax + pivot)) &&
            SetAxis(axis, anchorMin, anchorMax, pivot, offsetMin + delta * pivot, delta))
            InvalidateLayout();

        return this;
    }

    /// <summary>Fills the parent but for <paramref name="inset"/> on every side.</summary>
    public UIRect Fill(float inset = 0) => Span(Axis.X, inset, -inset).Span(Axis.Y, inset, -inset);

    /// <summary>A point of the screen, in pixels, in the rectangle's own space.</summary>
    public Vector2 ScreenToLocal(Vector2 point) =>
        Matrix3x2.Invert(Flatten(LocalToWorld), out var inverse) ? Vector2.Transform(point, inverse) : Area.Max;

    public bool ContainsScreenPoint(Vector2 point) => Area.Contains(ScreenToLocal(point));

    /// <summary>The box around this rectangle in the space of <paramref name="other"/>.</summary>
    public Rect AreaIn(UIRect other)
    {
        // Going up to an ancestor is more exact than the way through the world, and works while that is scaled to nothing.
        var matrix = Matrix4x4.Identity;
        var rect = this;
        for (; rect is not null && rect != other; rect = rect.ParentRect)
            matrix *= rect.LocalToParent;

        return BoxAround(Area, rect is null ? LocalToWorld * other.WorldToLocal : matrix);
    }

    protected override void OnMoving() => ParentRect?.Plan.Forget();

    private protected override void OnStale() => Plan.ForgetSpots();

    internal static Rect BoxAround(Rect area, in Matrix4x4 matrix) => BoxAround(area, Flatten(matrix));

    /// <summary>
    /// The box around a part of the world in the rectangle's own space; out of all reach while that is scaled to nothing.
    /// </summary>
    internal Rect LocalBoxAround(Rect world) =>
        world is { Width: > 0, Height: > 0 } && Matrix3x2.Invert(Flatten(LocalToWorld), out var inverse)
            ? BoxAround(world, inverse)
            : new Rect(float.MaxValue, float.MaxValue, 0, 0);

    internal override void OnLinked() => FollowAnchors();

    private Vector2 AnchorSpan => (ParentRect?.Size ?? Vector2.Zero) * (anchorMax - anchorMin);

    private static Matrix3x2 Flatten(in Matrix4x4 matrix) =>
        new(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42);

    private static Rect BoxAround(Rect area, Matrix3x2 matrix)
    {
        var reach = (Vector2.Abs(matrix.X * area.Width) + Vector2.Abs(matrix.Y * area.Height)) / 2;
        return new Rect(Vector2.Transform(area.Center, matrix) - reach, reach * 2);
    }

    private bool Accepts(Vector2 value)
    {
        if (float.IsFinite(value.X) && float.IsFinite(value.Y))
            return true;

        Log.Error($"A place or size given to {Owner} is not a finite number; it keeps the one it had.");
        return false;
    }

    private void Reshape(ref Vector2 setting, Vector2 value)
    {
        if (setting == value || !Accepts(value))
            return;

        setting = value;
        FollowAnchors();
        InvalidateLayout();
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + sizeDelta * pivot;
    }

    private bool SetAxis(Axis axis, float from, float to, float pivotShare, float position, float delta)
    {
        var before = (anchorMin, anchorMax, pivot, sizeDelta, AnchoredPosition);
        anchorMin = anchorMin.With(axis, from);
        anchorMax = anchorMax.With(axis, to);
        pivot = pivot.With(axis, pivotShare);
        sizeDelta = sizeDelta.With(axis, delta);
        AnchoredPosition = AnchoredPosition.With(axis, position);
        return before != (anchorMin, anchorMax, pivot, sizeDelta, AnchoredPosition);
    }

    private void FollowAnchors()
    {
        var parent = ParentRect?.Area ?? default;
        anchoredPosition = AnchoredPosition;
        placedAt = parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot) + anchoredPosition;
        LocalPosition = new Vector3(placedAt, LocalPosition.Z);

        var former = Size;
        Size = AnchorSpan + sizeDelta;
        if (Owner is null)
            return;

        if (Size != former)
            NoteResize(widthChanged: Size.X != former.X);

        if (Area == areaSeenByChildren)
            return;

        areaSeenByChildren = Area;
        Plan.Forget();
        foreach (var child in Owner.ChildSpan)
            (child.Transform as UIRect)?.FollowAnchors();
    }
}
