using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

/// <summary>
/// Plays a user at a <see cref="TestHost"/>, through the same events that a window sends; each act runs its frames.
/// </summary>
public static class TestUser
{
    /// <summary>Clicks the middle of a rectangle, and so hits whatever lies on top there.</summary>
    public static void Click(this TestHost host, UIRect target)
    {
        UILayout.Run();
        host.Click(target.WorldArea.Center);
    }

    public static void Click(this TestHost host, Vector2 point)
    {
        host.MouseDown(point);
        host.MouseUp(point);
    }

    public static void MouseDown(this TestHost host, Vector2 point, MouseButton button = MouseButton.Left) =>
        host.Do(new MouseButtonChanged(button, IsDown: true, point));

    public static void MouseUp(this TestHost host, Vector2 point, MouseButton button = MouseButton.Left) =>
        host.Do(new MouseButtonChanged(button, IsDown: false, point));

    /// <summary>Presses, moves at an even speed, rests for <paramref name="restFrames"/> and lets go.</summary>
    public static void Drag(this TestHost host, Vector2 from, Vector2 to, int frames = 10, int restFrames = 0)
    {
        host.MouseDown(from);
        for (var i = 1; i <= frames; i++)
            host.Do(new MouseMoved(Vector2.Lerp(from, to, (float)i / frames)));

        host.Step(restFrames);
        host.MouseUp(to);
    }

    public static void Press(this TestHost host, Key key, KeyModifiers modifiers = KeyModifiers.None) =>
        host.Do(new KeyChanged(key, IsDown: true, modifiers), new KeyChanged(key, IsDown: false, modifiers));

    public static void Type(this TestHost host, string text) => host.Do(new TextEntered(text));

    /// <summary>Sends events and runs the frame that hands them out.</summary>
    public static void Do(this TestHost host, params ReadOnlySpan<InputEvent> inputs)
    {
        host.Send(inputs);
        host.Step();
    }
}
