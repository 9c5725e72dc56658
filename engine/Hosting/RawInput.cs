namespace Kelvo.Engine.Hosting;

/// <summary>Hands out what the user did since the last frame, in its order, just before <see cref="FrameLoop.Input"/>.</summary>
public static class RawInput
{
    private static readonly Queue<InputEvent> Waiting = new();

    public static Signal<InputEvent> Received { get; } = new();

    internal static void Add(InputEvent input) => Waiting.Enqueue(input);

    internal static void Deliver()
    {
        for (var count = Waiting.Count; count > 0; count--)
            Received.Invoke(Waiting.Dequeue());
    }

    internal static void Clear() => Waiting.Clear();
}
