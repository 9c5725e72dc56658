using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>The control that the keyboard acts on. It shows, and Enter presses it, only once Tab has been used.</summary>
public static class Focus
{
    /// <summary>What had the focus when a control that takes it by itself appeared, such as a dialog's.</summary>
    private static Control? interrupted;

    public static Control? Current { get; private set; }

    /// <summary>True from a Tab until the next press of a pointer.</summary>
    public static bool IsVisible { get; private set; }

    public static void Set(Control? control)
    {
        if (control is { IsActiveAndEnabled: false } || control == Current)
            return;

        var former = Current;
        Current = control;
        if (former is not null)
            Callback.Run(former, static former => former.OnFocusLost());

        if (control is not null && control == Current)
            Callback.Run(control, static control => control.OnFocusGained());
    }

    internal static void Interrupt(Control control)
    {
        // A page that is laid out anew below a dialog must not take the keyboard from who types there.
        if (Current is TextField && IsDrawnBefore(control.Owner, Current.Owner))
        {
            interrupted = control;
            return;
        }

        interrupted = Current ?? interrupted;
        Set(control);
    }

    /// <summary>The focused control is gone: whatever it has interrupted goes on, if it is still there.</summary>
    internal static void Resume()
    {
        var former = interrupted;
        interrupted = null;
        Set(null);
        if (former is { IsUsable: true })
            Set(former);
    }

    internal static void FollowPress(Control? control)
    {
        IsVisible = false;
        interrupted = null;
        Set(control is { IsUsable: true } ? control : null);
    }

    /// <summary>Goes to the next control in the order of drawing; the first Tab only shows where the focus already is.</summary>
    internal static void Step(bool backwards)
    {
        var reachable = UICanvas.All.SelectMany(canvas => canvas.Owner.GetComponentsInTree<Control>())
            .Where(IsReachable).ToList();
        var at = Current is null ? -1 : reachable.IndexOf(Current);
        var stays = at >= 0 && !IsVisible && Current is not TextField;
        IsVisible = true;
        if (reachable.Count == 0)
            return;

        var next = reachable[stays ? at : backwards ? (at <= 0 ? reachable.Count : at) - 1 : (at + 1) % reachable.Count];
        Set(next);
        next.Owner.GetComponentInParents<ScrollView>()?.Reveal(next.Rect);
    }

    /// <summary>
    /// Whether a pointer could get at the control, if need be after scrolling: a dialog keeps the keyboard too.
    /// </summary>
    internal static bool IsReachable(Control control)
    {
        // The focus would not show on a control that has no look of its own, such as a dialog's backdrop.
        if (!control.IsUsable || !control.IsTabStop || control.Transition == ControlTransition.None)
            return false;

        var scroller = control.Owner.GetComponentInParents<ScrollView>();
        if (scroller?.HasTabStop(control) == false)
            return false;

        var probed = scroller is { IsActiveAndEnabled: true } ? scroller.View : control.Rect;
        var point = probed.WorldArea.Center;
        if (probed.Owner.GetComponentInParents<UICanvas>()?.Rect.ContainsScreenPoint(point) != true)
            return false;

        return HitTest.Topmost(point) is not { } top
            || top.Owner.IsWithin(probed.Owner) || IsDrawnBefore(top.Owner, probed.Owner);
    }

    internal static void Reset()
    {
        Current = null;
        interrupted = null;
        IsVisible = false;
    }

    private static bool IsDrawnBefore(SceneObject one, SceneObject other)
    {
        if (other.IsWithin(one))
            return true;

        while (one.Parent is { } parent && !other.IsWithin(parent))
            one = parent;

        while (other.Parent is { } parent && parent != one.Parent)
            other = parent;

        return one.SiblingIndex < other.SiblingIndex;
    }
}
