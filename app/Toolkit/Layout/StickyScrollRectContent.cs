namespace Kelvo.UI;

/// <summary>Makes its rectangle the content of a pager, and has the pager aim again whenever it changes its size.</summary>
public sealed class StickyScrollRectContent : UIComponent
{
    public StickyScrollRect? ScrollRect
    {
        get => field.OrNull();
        set
        {
            field = value;
            value?.Content = Rect;
        }
    }

    protected override void OnResized() => ScrollRect?.Aim();
}
