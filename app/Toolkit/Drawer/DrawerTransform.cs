using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.Studio.UI.Drawer.View.DrawerTransform>;

namespace Kelvo.Studio.UI.Drawer.View;

/// <summary>
/// A panel that slides in from one side and pushes its neighbours in a layout group aside. The host lays it out within the
/// safe area; its <see cref="Content"/> reaches on to the screen's edges. It begins closed.
/// </summary>
public class DrawerTransform : Element
{
    /// <summary>How far the closer's tab stands out from the content.</summary>
    private const float CloserSize = 3;
    private const float TabDepth = 7, TabLength = 18;

    private static readonly BindablePropertyKey<Rect> InnerSafeAreaKey = DeclareReadOnly<Rect>(nameof(InnerSafeArea));
    private static readonly BindablePropertyKey<Element> ContentKey = DeclareReadOnly<Element>(nameof(Content));

    public static readonly BindableProperty<Rect> InnerSafeAreaProperty = InnerSafeAreaKey.Property;
    public static readonly BindableProperty<Element> ContentProperty = ContentKey.Property;
    public static readonly BindableProperty<bool> ActiveCloserProperty = Declare(nameof(ActiveCloser), true, UpdateLayout);
    public static readonly BindableProperty<LayoutMode> ModeProperty = Declare(nameof(Mode), LayoutMode.Left, UpdateLayout);
    public static readonly BindableProperty<int> PortraitHeightProperty = Declare(nameof(PortraitHeight), 0, UpdateInnerSafeArea);
    public static readonly BindableProperty<int> LandscapeWidthProperty = Declare(nameof(LandscapeWidth), 0, UpdateInnerSafeArea);
    public static readonly BindableProperty<Rect> OuterSafeAreaProperty =
        Declare(nameof(OuterSafeArea), default(Rect), UpdateLayout);
    public static readonly BindableProperty<Vector2> OuterSizeProperty = Declare(nameof(OuterSize), Vector2.Zero, UpdateLayout);

    private readonly DrawerRect drawerRect = new();

    /// <summary>The closer of each mode; it lies on the panel's edge that faces the middle of the screen.</summary>
    private readonly Dictionary<LayoutMode, Element> closers;

    private bool isClosed = true;

    public DrawerTransform()
    {
        SetValue(ContentKey, new Element());
        closers = new()
        {
            [LayoutMode.Right] = Closer(anchorX: 0, anchorY: 0.5f, degrees: 180),
            [LayoutMode.Left] = Closer(anchorX: 1, anchorY: 0.5f, degrees: 0),
            [LayoutMode.Bottom] = Closer(anchorX: 0.5f, anchorY: 1, degrees: 90),
            [LayoutMode.Top] = Closer(anchorX: 0.5f, anchorY: 0, degrees: -90),
        };
        var panel = new Element
        {
            [BodyProperty] = Bind(drawerRect, rect => rect.Content), Children = { Content, closers.Values },
        };
        Build(drawerRect, panel);
        RefreshLayout();
    }

    /// <summary>Where a drawer's own page puts its nodes.</summary>
    public Element Content => GetValue(ContentProperty);

    /// <summary>
    /// The part of <see cref="Content"/> that lies in the screen's safe area, from the content's lower left corner.
    /// </summary>
    public Rect InnerSafeArea => GetValue(InnerSafeAreaProperty);

    public bool ActiveCloser { get => GetValue(ActiveCloserProperty); set => SetValue(ActiveCloserProperty, value); }
    public LayoutMode Mode { get => GetValue(ModeProperty); set => SetValue(ModeProperty, value); }

    /// <summary>The height of a drawer at the top or bottom.</summary>
    public int PortraitHeight { get => GetValue(PortraitHeightProperty); set => SetValue(PortraitHeightProperty, value); }

    /// <summary>The width of a drawer at the left or right.</summary>
    public int LandscapeWidth { get => GetValue(LandscapeWidthProperty); set => SetValue(LandscapeWidthProperty, value); }

    /// <summary>The screen's safe area, in canvas units like its <see cref="OuterSize"/>.</summary>
    public Rect OuterSafeArea { get => GetValue(OuterSafeAreaProperty); set => SetValue(OuterSafeAreaProperty, value); }
    public Vector2 OuterSize { get => GetValue(OuterSizeProperty); set => SetValue(OuterSizeProperty, value); }

    private bool IsSideways => Mode is LayoutMode.Left or LayoutMode.Right;

    private bool IsAtStart => Mode is LayoutMode.Left or LayoutMode.Bottom;

    private float OpenViewportSize => (IsSideways ? LandscapeWidth : PortraitHeight) + CloserSize;

    public void Open()
    {
        if (!isClosed)
            return;

        SetClosed(false);
        SlideTo(0, OpenViewportSize);
    }

    public void Close()
    {
        if (isClosed)
            return;

        isClosed = true;
        SlideTo(CalculateClosePositionTo(), 0);
    }

    /// <summary>Hides the drawer where it stands, so that it is there at once when it is next opened.</summary>
    public void CloseImmediately()
    {
        if (!isClosed)
            SetClosed(true);
    }

    public Rect CalculateInnerSafeArea() => Mode switch
    {
        LayoutMode.Left => OuterSafeArea with { Width = LandscapeWidth },
        LayoutMode.Right => OuterSafeArea with { X = 0, Width = LandscapeWidth },
        LayoutMode.Top => OuterSafeArea with { Y = 0, Height = PortraitHeight },
        LayoutMode.Bottom => OuterSafeArea with { Height = PortraitHeight },
        _ => throw NoSuchSide(),
    };

    /// <summary>The way from the safe area's edge out to the screen's.</summary>
    public float CalculateClosePositionTo() => Mode switch
    {
        LayoutMode.Left => -OuterSafeArea.X,
        LayoutMode.Right => OuterSize.X - OuterSafeArea.XMax,
        LayoutMode.Top => OuterSize.Y - OuterSafeArea.YMax,
        LayoutMode.Bottom => -OuterSafeArea.Y,
        _ => throw NoSuchSide(),
    };

    private static void UpdateLayout(DrawerTransform drawer)
    {
        drawer.RefreshLayout();
        UpdateInnerSafeArea(drawer);
    }

    private static void UpdateInnerSafeArea(DrawerTransform drawer) =>
        drawer.SetValue(InnerSafeAreaKey, drawer.CalculateInnerSafeArea());

    private DrawerCloserButtonTransform Closer(float anchorX, float anchorY, float degrees) => new()
    {
        X = Fixed(TabDepth, anchorX, pivot: 1),
        Y = Fixed(TabLength, anchorY),
        LocalEulerAngles = new Vector3(0, 0, degrees),
        OnClick = { Close },
    };

    private InvalidOperationException NoSuchSide() => new($"A drawer has no side {Mode}.");

    /// <summary>The end of a slide deactivates the object behind the element's back, so both are told.</summary>
    private void SetClosed(bool closed)
    {
        isClosed = closed;
        IsActive = !closed;
        Body?.Owner.IsActive = !closed;
    }

    private void SlideTo(float position, float viewportSize)
    {
        if (drawerRect.Body is { } body)
            body.Animate(position, viewportSize, activeSelf: !isClosed);
        else
            RefreshLayout();
    }

    /// <summary>Puts everything where it ends up in the present state, which cuts a slide short.</summary>
    private void RefreshLayout()
    {
        SetClosed(isClosed);
        foreach (var (mode, closer) in closers)
            closer.IsActive = ActiveCloser && mode == Mode;

        var closedPosition = CalculateClosePositionTo();
        drawerRect.Direction = IsSideways ? Axis.X : Axis.Y;
        drawerRect.Anchor = IsAtStart ? 1 : 0;
        drawerRect.Size = OpenViewportSize + (IsAtStart ? -closedPosition : closedPosition);
        drawerRect.JumpTo(isClosed ? closedPosition : 0, isClosed ? 0 : OpenViewportSize);

        var along = IsAtStart ? Fill(offsetMax: -CloserSize) : Fill(offsetMin: CloserSize);
        var (toStart, toEnd) = (-OuterSafeArea.Min, OuterSize - OuterSafeArea.Max);
        Content.LayAlong(isVertical: !IsSideways, along, IsSideways ? Fill(toStart.Y, toEnd.Y) : Fill(toStart.X, toEnd.X));
    }
}
