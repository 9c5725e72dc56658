using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>
/// A pager: the content's children are equally wide pages side by side, and whenever the user lets go or the index is set,
/// it glides to exactly one of them.
/// </summary>
public sealed class StickyScrollRect : ScrollView
{
    /// <summary>A swipe counts as having reached where it would be after this many seconds.</summary>
    private const float LookAhead = 0.25f;

    private const float ArrivalSpeed = 1, ArrivalDistance = 1;

    private Snap snap = Snap.Picking;
    private int index;

    private enum Snap
    {
        /// <summary>The next frame takes the page from the position.</summary>
        Picking,
        Gliding,
        Resting,
    }

    /// <summary>Raised each time a page is aimed at, also when it is the same one again.</summary>
    public Signal<int> OnIndexChanged { get; } = new();

    public int Index
    {
        get => index;
        set
        {
            index = value;
            Aim();
        }
    }

    /// <summary>The cells of a list that was replaced stay, inactive, until the end of the frame.</summary>
    private IEnumerable<SceneObject> Pages => Content?.Owner.Children.Where(static page => page.IsActive) ?? [];

    private int PageCount => Pages.Count();

    /// <summary>0 without pages, and before they have been laid out.</summary>
    private float PageWidth => PageCount > 0 ? Content!.Size.X / PageCount : 0;

    private float Target => -PageWidth * Math.Clamp(index, 0, PageCount - 1);

    /// <summary>Sets out for the current page again, as is needed when the pages have changed their size.</summary>
    public void Aim()
    {
        snap = Snap.Gliding;
        OnIndexChanged.Invoke(index);
    }

    /// <summary>A tap must not stop the glide between two pages.</summary>
    public override void OnDragPossible(PointerEvent pointer)
    {
    }

    public override void OnDragBegin(PointerEvent pointer)
    {
        Velocity = Vector2.Zero;
        base.OnDragBegin(pointer);
    }

    public override void OnDragEnd(PointerEvent pointer)
    {
        base.OnDragEnd(pointer);
        if (!IsDragging)
            PickPage();
    }

    public override void OnWheel(PointerEvent pointer)
    {
    }

    /// <summary>Only on the current page: a list is passed with one Tab, which selects nothing.</summary>
    public override bool HasTabStop(Control control) =>
        Pages.ElementAtOrDefault(index) is not { } page || control.Owner.IsWithin(page);

    /// <summary>Turns the page, and takes the keyboard there.</summary>
    public override void OnKey(Key key)
    {
        var next = index + (key == Key.Right ? 1 : key == Key.Left ? -1 : 0);
        if (next == index || Pages.ElementAtOrDefault(next) is not { } page)
            return;

        Index = next;
        Focus.Set(page.GetComponentInTree<Control>());
    }

    /// <summary>Turns to the page that holds the part.</summary>
    public override void Reveal(UIRect part)
    {
        if (Content is not { } content || !(PageWidth > 0) || !part.Owner.IsWithin(content.Owner))
            return;

        var fromLeft = part.AreaIn(content).Center.X - content.Area.X;
        Index = Math.Clamp((int)(fromLeft / PageWidth), 0, PageCount - 1);
    }

    public override void LateUpdate()
    {
        if (snap == Snap.Picking && !IsDragging)
            PickPage();

        if (snap == Snap.Gliding && !IsDragging && PageWidth > 0)
            Glide(Content!);
        else
            base.LateUpdate();
    }

    protected override void OnLaidOut()
    {
        base.OnLaidOut();
        if (Content is not null)
            Aim();
    }

    private void PickPage()
    {
        if (!(PageWidth > 0))
            return;

        var position = Content!.AnchoredPosition.X;
        index = (int)Math.Clamp(-MathF.Round((position + Velocity.X * LookAhead) / PageWidth), 0, PageCount - 1);
        snap = position == Target && Velocity.X == 0 ? Snap.Resting : Snap.Gliding;
        OnIndexChanged.Invoke(index);
    }

    private void Glide(UIRect content)
    {
        var speed = Velocity.X;
        var position = Spring(content.AnchoredPosition.X, Target, ref speed, Elasticity, Time.RealDelta);

        // Speed alone does not tell: it also passes through zero where a swipe turns back.
        if (MathF.Abs(speed) < ArrivalSpeed && MathF.Abs(position - Target) < ArrivalDistance)
        {
            position = Target;
            speed = 0;
            snap = Snap.Picking;
        }

        MoveContentTo(content.AnchoredPosition with { X = position });

        // The scroll view still does its scrollbars, its event and the other axis, but must not move the content on.
        Velocity = Velocity with { X = 0 };
        base.LateUpdate();
        Velocity = Velocity with { X = speed };
    }
}
