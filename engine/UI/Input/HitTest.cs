/*
 * Walks the canvases from last to first and each one's tree depth first, children before their
 * parent's own graphics, so that the first hit found is the one drawn last. Both public methods
 * share this walk: without a list it ends at the first hit, with one it gathers hits and runs on.
 */
namespace Kelvo.Engine.UI;

/// <summary>Finds the graphics under a point of the screen, in the reverse of the order in which they are drawn.</summary>
public static class HitTest
{
    public static Graphic? Topmost(Vector2 screenPoint) => Search(screenPoint, null);

    /// <summary>Every graphic that takes hits at the point, topmost first.</summary>
    public static List<Graphic> All(Vector2 screenPoint)
    {
        var found = new List<Graphic>();
        Search(screenPoint, found);
        return found;
    }

    private static Graphic? Search(Vector2 point, List<Graphic>? all)
    {
        for (var i = UICanvas.All.Count - 1; i >= 0; i--)
        {
            if (Search(UICanvas.All[i].Rect, point, all) is { } hit)
                return hit;
        }

        return null;
    }

    private static Graphic? Search(UIRect rect, Vector2 point, List<Graphic>? all)
    {
        var components = rect.Owner.ComponentSpan;
        foreach (var component in components)
        {
            // Asked before the children, since a refusal rules out the whole branch.
            if (component.IsActiveAndEnabled && component is IHitFilter filter && !filter.AllowsHit(point))
                return null;
        }

        var children = rect.Owner.ChildSpan;
        for (var i = children.Length - 1; i >= 0; i--)
        {
            // A child is searched even if the point lies outside its parent's rectangle, so one
            // that juts out can still be hit.
            if (children[i] is { IsActiveInHierarchy: true, Transform: UIRect child } && Search(child, point, all) is { } hit)
                return hit;
        }

        for (var i = components.Length - 1; i >= 0; i--)
        {
            if (components[i] is not Graphic { IsActiveAndEnabled: true, TakesHits: true } graphic
                || !rect.ContainsScreenPoint(point))
                continue;

            if (all is null)
                return graphic;

            // No return here: a result other than null would end the walk in every caller.
            all.Add(graphic);
        }

        return null;
    }
}
