using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>The mouse or one finger, as handlers see it. Positions are screen pixels from the lower left corner.</summary>
public sealed class PointerEvent
{
    public bool IsTouch { get; internal init; }
    public Vector2 Position { get; internal set; }

    /// <summary>The movement since the event before.</summary>
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Notches of the wheel: up and right are positive.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>2 for the second press of a double click, and so on.</summary>
    public int ClickCount { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>The object of the topmost graphic under the pointer.</summary>
    public SceneObject? Hit { get; internal set; }
}
