namespace Kelvo.UI.View;

/// <summary>A pager whose <see cref="Index"/> is bound both ways, so that swiping selects and selecting scrolls.</summary>
public sealed class StickyScrollRect : ScrollNode<UI.StickyScrollRect>
{
    public static readonly BindableProperty<Movement> MovementProperty =
        DeclareModifier<Movement>(nameof(Movement), () => new Elastic());
    public static readonly BindableProperty<Inertia?> InertiaProperty =
        DeclareModifier<Inertia?>(nameof(Inertia), () => new Inertia(), (body, inertia) => body.Inertia = inertia is not null);
    public static readonly BindableProperty<float> HorizontalSpacingProperty =
        Mirror(nameof(HorizontalSpacing), -3f, (body, value) => body.HorizontalSpacing = value);
    public static readonly BindableProperty<float> VerticalSpacingProperty =
        Mirror(nameof(VerticalSpacing), -3f, (body, value) => body.VerticalSpacing = value);
    public static readonly BindableProperty<Vector2> NormalizedPositionProperty =
        BindableProperty.Create<StickyScrollRect, Vector2>(
            nameof(NormalizedPosition), mode: BindingMode.TwoWay, changed: (pager, _, position) => pager.ScrollTo(position));
    public static readonly BindableProperty<int> IndexProperty =
        Mirror(nameof(Index), 0, (body, value) => body.Index = value, BindingMode.TwoWay);

    // The pager tells of a move only late in the frame, also of one that came from the binding.
    private Vector2? expectedEcho;

    public Movement Movement { get => GetValue(MovementProperty); set => SetValue(MovementProperty, value); }
    public Inertia? Inertia { get => GetValue(InertiaProperty); set => SetValue(InertiaProperty, value); }

    public float HorizontalSpacing
    {
        get => GetValue(HorizontalSpacingProperty);
        set => SetValue(HorizontalSpacingProperty, value);
    }

    public float VerticalSpacing { get => GetValue(VerticalSpacingProperty); set => SetValue(VerticalSpacingProperty, value); }
    public Vector2 NormalizedPosition
    {
        get => GetValue(NormalizedPositionProperty);
        set => SetValue(NormalizedPositionProperty, value);
    }

    public int Index { get => GetValue(IndexProperty); set => SetValue(IndexProperty, value); }

    protected override void Initialize()
    {
        base.Initialize();
        Body!.OnIndexChanged.AddListener(index => Report(IndexProperty, index));
        Body.Scrolled.AddListener(OnScrolled);
        if (NormalizedPosition != default)
            ScrollTo(NormalizedPosition);
    }

    private void ScrollTo(Vector2 position)
    {
        if (Body is not { Content: not null } pager || position == pager.NormalizedPosition)
            return;

        pager.NormalizedPosition = position;
        expectedEcho = pager.NormalizedPosition;
    }

    private void OnScrolled(Vector2 position)
    {
        var isEcho = position == expectedEcho;
        expectedEcho = null;
        if (!isEcho)
            WriteBack(NormalizedPositionProperty, position);
    }
}
