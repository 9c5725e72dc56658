namespace Kelvo.Engine.UI;

/// <summary>
/// What an element draws and how far each of its branches reaches, kept from frame to frame: a branch out of view is
/// passed over with one comparison. It holds no colours, which are read afresh.
/// </summary>
internal sealed class DrawPlan(UIRect rect)
{
    // Arrays of the exact length: the walk of every frame is bound by how many objects it must fetch from memory.
    private Graphic[] graphics = [];
    private Branch[] branches = [];
    private bool isCurrent;

    public UIRect Rect => rect;

    public ReadOnlySpan<Graphic> Graphics => graphics;

    /// <summary>The active children.</summary>
    public ReadOnlySpan<Branch> Branches => branches;

    public GraphicGroup? Group { get; private set; }

    public DropShadow? Shadow { get; private set; }

    public ShapeMask? Mask { get; private set; }

    public bool Clips { get; private set; }

    /// <summary>Scrolled content is drawn at whole pixels, so that what it holds does not shimmer as it moves.</summary>
    public bool MovesByWholePixels
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    }

    private Rect Extent { get; set; }

    private Graphic? LoneGraphic =>
        this is { graphics: [var lone], branches: [], Group: null, Shadow: null, Mask: null, MovesByWholePixels: false }
            ? lone
            : null;

    /// <summary>Has this plan, and those that include it, made again.</summary>
    public void Forget()
    {
        isCurrent = false;
        for (var above = rect.ParentRect; above is { Plan.isCurrent: true }; above = above.ParentRect)
            above.Plan.isCurrent = false;
    }

    public void ForgetSpots()
    {
        foreach (var graphic in graphics)
            graphic.Spot = default;
    }

    /// <summary>Brings this plan and all below it up to date.</summary>
    public void Refresh()
    {
        if (isCurrent)
            return;

        Group = rect.Running<GraphicGroup>();
        Shadow = rect.Running<DropShadow>();
        Mask = rect.Running<ShapeMask>();
        Clips = rect.Running<RectClip>() is not null;
        Extent = new Rect(Vector2.Min(rect.Area.Min, rect.Area.Max), Vector2.Abs(rect.Size));
        var count = 0;
        foreach (var component in rect.Owner.ComponentSpan)
        {
            if (component is not Graphic { IsActiveAndEnabled: true } graphic)
                continue;

            Put(ref graphics, count++, graphic);
            Extent = Extent.Including(graphic.Extent);
        }

        Array.Resize(ref graphics, count);
        ForgetSpots();
        Extent = Extent.Grown(Shadow?.Reach ?? 0);
        count = 0;
        foreach (var child in rect.Owner.ChildSpan)
        {
            if (child is not { IsActiveInHierarchy: true, Transform: UIRect branch })
                continue;

            branch.Plan.Refresh();
            var reach = UIRect.BoxAround(branch.Plan.Extent, branch.LocalToParent);
            Put(ref branches, count++, new Branch(branch.Plan, reach, branch.Plan.LoneGraphic));
            Extent = Extent.Including(reach);
        }

        Array.Resize(ref branches, count);
        isCurrent = true;
    }

    private static void Put<T>(ref T[] items, int index, T item)
    {
        if (index == items.Length)
            Array.Resize(ref items, 2 * index + 1);

        items[index] = item;
    }
}
