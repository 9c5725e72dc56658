using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>
/// Keeps the spots' buttons and cards on its screen where they are seen whole and can be clicked. A spot's own point may lie
/// behind a drawer or the controls, or beyond the edge of a narrow window.
/// </summary>
public sealed class SpotArea : Component
{
    /// <summary>The part of the screen that is free for them.</summary>
    public UIRect? Room { get => field.OrNull(); set; }

    /// <summary>The shortest way into the room, in pixels; what is too large for it goes to its middle.</summary>
    public Vector2 WayIn(UIRect shape)
    {
        if (Room is not { Owner.IsActiveInHierarchy: true } room)
            return Vector2.Zero;

        // A card that has just appeared has no size yet.
        UILayout.Run();
        var (inner, outer) = (shape.WorldArea, room.WorldArea);
        var play = Vector2.Max(outer.Size - inner.Size, Vector2.Zero) / 2;
        return Vector2.Clamp(inner.Center, outer.Center - play, outer.Center + play) - inner.Center;
    }
}
