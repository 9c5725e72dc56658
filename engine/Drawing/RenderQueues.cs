namespace Kelvo.Engine.Drawing;

/// <summary>The landmarks among render queues. Lower queues are drawn first.</summary>
public static class RenderQueues
{
    public const int Opaque = 2000;
    public const int Cutout = 2450;

    /// <summary>From here on, what shares a queue is drawn from far to near.</summary>
    public const int FirstBlended = 2501;

    public const int Transparent = 3000;
}
