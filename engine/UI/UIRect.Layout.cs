namespace Kelvo.Engine.UI;

// What a rectangle remembers between layouts, so that a change costs only the branch that it touches.
public sealed partial class UIRect
{
    private LayoutSizes? widths, heights;
    private LayoutWork ownWork, workAtOrBelow;

    /// <summary>Whether its parent's group leaves it alone.</summary>
    public bool IgnoresLayout
    {
        get
        {
            foreach (var component in Owner.ComponentSpan)
            {
                if (component is LayoutOverride { IgnoreLayout: true, IsActiveAndEnabled: true })
                    return true;
            }

            return false;
        }
    }

    internal bool HasLayoutWork => workAtOrBelow != LayoutWork.None;

    private UIRect? ArrangingParent => ParentRect is { } parent && parent.Running<LayoutGroup>() is not null ? parent : null;

    /// <summary>What the element asks for: each value from the source of the highest priority that sets it, else 0.</summary>
    public LayoutSizes Measure(Axis axis) => axis == Axis.X ? widths ??= AskSources(axis) : heights ??= AskSources(axis);

    /// <summary>
    /// Has the element measured and arranged anew before the next picture, and with it the groups that hold it.
    /// </summary>
    public void InvalidateLayout() => Invalidate(LayoutWork.All);

    /// <summary>Puts it <paramref name="start"/> units from its parent's left or upper edge; for groups.</summary>
    public void Place(Axis axis, float start, float size)
    {
        var share = pivot.Along(axis);
        var (anchor, position) = axis == Axis.X ? (0, start + size * share) : (1, -start - size * (1 - share));
        if (Accepts(new Vector2(start, size)))
            SetAxis(axis, anchor, anchor, share, position, size);
    }

    /// <summary>
    /// Takes a size on one axis, for fitters: unlike after any other change, only a group that goes by the element's own
    /// size is told.
    /// </summary>
    internal void FitSize(Axis axis, float size)
    {
        var delta = sizeDelta.With(axis, size - AnchorSpan.Along(axis));
        if (delta == sizeDelta || !Accepts(delta))
            return;

        sizeDelta = delta;
        FollowAnchors();
        if (ArrangingParent is { } parent && !IgnoresLayout
            && parent.Running<StackLayout>() is { } stack && !stack.Controls(axis))
            parent.InvalidateLayout();
    }

    protected override void OnEnabled() => InvalidateLayout();

    protected override void OnDisabled()
    {
        Plan.Forget();
        ArrangingParent?.InvalidateLayout();
    }

    protected internal override void OnParentChanged() => InvalidateLayout();

    protected internal override void OnChildrenChanged() => InvalidateLayout();

    /// <summary>The first component of a kind that is switched on.</summary>
    internal T? Running<T>() where T : class
    {
        foreach (var component in Owner.ComponentSpan)
        {
            if (component.IsActiveAndEnabled && component is T found)
                return found;
        }

        return null;
    }

    /// <summary>Does one kind of pending work here and below, parents first.</summary>
    internal void Work(LayoutWork kind)
    {
        if ((workAtOrBelow & kind) == 0 || !Owner.IsActiveInHierarchy)
            return;

        workAtOrBelow &= ~kind;
        if ((ownWork & kind) != 0)
        {
            if (kind == LayoutWork.Report)
                Report();
            else
                Callback.Run((rect: this, kind), static job => job.rect.Arrange(job.kind));
        }

        for (var i = 0; i < Owner.Children.Count; i++)
            (Owner.Children[i].Transform as UIRect)?.Work(kind);
    }

    private void Arrange(LayoutWork kind)
    {
        var axis = kind == LayoutWork.Widths ? Axis.X : Axis.Y;
        foreach (var component in Owner.ComponentSpan)
        {
            if (component is ILayoutFitter fitter && component.IsActiveAndEnabled)
                fitter.Fit(axis);
        }

        ownWork &= ~kind;
        UILayout.CountVisit();
        Running<LayoutGroup>()?.ArrangeChildren(axis);
    }

    private void Report()
    {
        ownWork &= ~LayoutWork.Report;
        for (var i = 0; i < Owner.Components.Count; i++)
        {
            if (Owner.Components[i] is UIComponent { IsActiveAndEnabled: true } component)
                Callback.Run(component, static component => component.ReportLayout());
        }
    }

    private void NoteResize(bool widthChanged)
    {
        // Heights depend on widths, as wrapped text does; nothing measured depends on a height.
        if (widthChanged)
            Invalidate(LayoutWork.Heights);

        Request(widthChanged ? LayoutWork.All : LayoutWork.Heights | LayoutWork.Report);
    }

    private void Invalidate(LayoutWork work)
    {
        if (Owner is null)
            return;

        Plan.Forget();
        for (var rect = this; rect is not null; rect = rect.ArrangingParent)
        {
            rect.heights = null;
            if ((work & LayoutWork.Widths) != 0)
                rect.widths = null;

            rect.ownWork |= work;
            if (!rect.Owner.IsActiveInHierarchy)
                break;
        }

        Request(work);
    }

    private void Request(LayoutWork work)
    {
        ownWork |= work;
        for (var rect = this; rect.Owner.IsActiveInHierarchy; rect = rect.ParentRect)
        {
            rect.workAtOrBelow |= work;
            if (rect.ParentRect is null)
            {
                UILayout.Enlist(rect);
                return;
            }
        }
    }

    private LayoutSizes AskSources(Axis axis)
    {
        UILayout.CountVisit();
        (int Priority, float Value) min = (int.MinValue, 0), preferred = min, flexible = min;
        foreach (var component in Owner.ComponentSpan)
        {
            if (component is not ILayoutSource source || !component.IsActiveAndEnabled)
                continue;

            var sizes = source.Measure(axis);
            Offer(ref min, source.LayoutPriority, sizes.Min);
            Offer(ref preferred, source.LayoutPriority, sizes.Preferred);
            Offer(ref flexible, source.LayoutPriority, sizes.Flexible);
        }

        return new LayoutSizes(min.Value, MathF.Max(min.Value, preferred.Value), flexible.Value);

        static void Offer(ref (int Priority, float Value) best, int priority, float value)
        {
            if (value >= 0 && (priority > best.Priority || (priority == best.Priority && value > best.Value)))
                best = (priority, value);
        }
    }
}
