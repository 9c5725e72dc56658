namespace Kelvo.Engine.UI;

// How far an element and everything below it draws, so that a branch out of view is passed over in one step.
public sealed partial class UIRect
{
    private Rect? extent;

    /// <summary>Scrolled content is drawn at whole pixels, so that what it holds does not shimmer as it moves.</summary>
    internal bool MovesByWholePixels { get; set; }

    internal Rect WorldExtent => BoxAround(Extent, LocalToWorld);

    private Rect Extent => extent ??= MeasureExtent();

    internal Rect WorldExtentOf(Graphic graphic) => BoxAround(graphic.Extent, LocalToWorld);

    internal void ForgetExtent()
    {
        extent = null;
        for (var rect = ParentRect; rect is { extent: not null }; rect = rect.ParentRect)
            rect.extent = null;
    }

    protected override void OnMoving() => ParentRect?.ForgetExtent();

    private Rect MeasureExtent()
    {
        var all = new Rect(Vector2.Min(Area.Min, Area.Max), Vector2.Abs(Size));
        foreach (var component in Owner.ComponentSpan)
        {
            if (component is Graphic { IsActiveAndEnabled: true } graphic)
                all = all.Including(graphic.Extent);
        }

        all = all.Grown(Running<DropShadow>()?.Reach ?? 0);
        foreach (var child in Owner.ChildSpan)
        {
            if (child is { IsActiveInHierarchy: true, Transform: UIRect rect })
                all = all.Including(BoxAround(rect.Extent, rect.LocalToParent));
        }

        return all;
    }
}
