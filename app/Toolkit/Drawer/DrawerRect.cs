using System.Collections;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.UI.Drawer;

/// <summary>
/// Claims a length of its parent's layout along one axis, the viewport, and pins a content rectangle to one end of it. Across
/// that axis it takes what room there is, and the content fills it.
/// </summary>
public sealed class DrawerRect : UIComponent, ILayoutSource
{
    private const float Duration = 0.25f;

    /// <summary>Where the slide under way leads. One that is hidden halfway goes on when it is shown again.</summary>
    private (float Position, float ViewportSize, bool ActiveSelf)? goal;

    [Setting] public UIRect? Content { get => field.OrNull(); set => SetAndStop(ref field, value); }
    [Setting] public Axis Direction { get; set => SetAndStop(ref field, value); }

    /// <summary>The content's anchor and pivot: 0 is the left or lower end, 1 the other.</summary>
    [Setting] public float Anchor { get; set => SetAndPlace(ref field, value); }

    /// <summary>How far the content lies from its anchor.</summary>
    [Setting] public float Position { get; set => SetAndPlace(ref field, value); }

    /// <summary>The content's length.</summary>
    [Setting] public float Size { get; set => SetAndPlace(ref field, value); }

    [Setting] public float ViewportSize { get; set => SetLayout(ref field, value); }

    public int LayoutPriority => 1;

    public LayoutSizes Measure(Axis axis) =>
        axis == Direction ? new(ViewportSize, ViewportSize, Flexible: 0) : new(0, 0, Flexible: 1);

    /// <summary>
    /// Moves the position and then the viewport at one even speed. Where nobody could see it, it is over at once.
    /// </summary>
    /// <param name="activeSelf">Whether the object is active at the end.</param>
    public void Animate(float positionTo, float viewportSizeTo, bool activeSelf)
    {
        StopSliding();
        if (Owner.IsActiveInHierarchy)
            StartTask(Slide(positionTo, viewportSizeTo, activeSelf));
        else
        {
            Position = positionTo;
            ViewportSize = viewportSizeTo;
            Owner.IsActive = activeSelf;
        }
    }

    public void StopSliding()
    {
        StopAllTasks();
        goal = null;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        PlaceContent();
        if (goal is var (position, viewportSize, activeSelf))
            Animate(position, viewportSize, activeSelf);
    }

    private IEnumerator Slide(float positionTo, float viewportSizeTo, bool activeSelf)
    {
        goal = (positionTo, viewportSizeTo, activeSelf);
        var positionFrom = Position;
        var viewportSizeFrom = ViewportSize;
        var positionWay = MathF.Abs(positionTo - positionFrom);
        var viewportWay = MathF.Abs(viewportSizeTo - viewportSizeFrom);
        for (var time = 0f; time < Duration && positionWay + viewportWay > 0; time += Time.Delta)
        {
            var gone = (positionWay + viewportWay) * time / Duration;
            Position = positionFrom + MathF.CopySign(MathF.Min(gone, positionWay), positionTo - positionFrom);
            ViewportSize = viewportSizeFrom + MathF.CopySign(MathF.Max(gone - positionWay, 0), viewportSizeTo - viewportSizeFrom);
            yield return null;
        }

        goal = null;
        Position = positionTo;
        ViewportSize = viewportSizeTo;
        Owner.IsActive = activeSelf;
    }

    private void SetAndStop<T>(ref T setting, T value)
    {
        if (!SetLayout(ref setting, value))
            return;

        StopSliding();
        PlaceContent();
    }

    private void SetAndPlace(ref float setting, float value)
    {
        setting = value;
        PlaceContent();
    }

    private void PlaceContent()
    {
        if (IsActiveAndEnabled)
            Content?.Span(Direction.Other()).Fix(Direction, Size, Anchor, Position, pivot: Anchor);
    }
}
