namespace Kelvo.Engine.Hosting;

/// <summary>Something that the user did. Positions are pixels of the <see cref="Screen"/>, from its bottom left.</summary>
public abstract record InputEvent;

public enum MouseButton
{
    Left,
    Right,
    Middle,
}

public sealed record MouseMoved(Vector2 Position) : InputEvent;

/// <summary>The mouse has gone out of the window.</summary>
public sealed record MouseExited : InputEvent;

/// <param name="Clicks">2 for the second press of a double click, and so on.</param>
public sealed record MouseButtonChanged(MouseButton Button, bool IsDown, Vector2 Position, int Clicks = 1) : InputEvent;

/// <param name="Delta">In notches, or fractions of them from a trackpad; positive is to the right and up.</param>
public sealed record WheelTurned(Vector2 Delta, Vector2 Position) : InputEvent;

/// <summary>Two fingers on a trackpad.</summary>
/// <param name="Scale">Their distance over what it was at the last event: above 1 when they spread.</param>
public sealed record Pinched(float Scale, Vector2 Position) : InputEvent;

public enum FingerPhase
{
    Down,
    Moved,
    Up,
    Cancelled,
}

/// <summary>A finger on a touch screen; it makes no mouse events besides.</summary>
public sealed record FingerChanged(long Id, FingerPhase Phase, Vector2 Position) : InputEvent;

public sealed record KeyChanged(Key Key, bool IsDown, KeyModifiers Modifiers = KeyModifiers.None, bool IsRepeat = false)
    : InputEvent;

/// <summary>Finished text, typed or confirmed in an input method, while <see cref="TextInput"/> is on.</summary>
public sealed record TextEntered(string Text) : InputEvent;

/// <summary>The unfinished text of an input method; empty when it has ended. Places count the string's chars.</summary>
public sealed record TextComposed(string Text, int Caret, int SelectionLength = 0) : InputEvent;
