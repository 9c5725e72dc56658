namespace Kelvo.View;

/// <summary>How a <see cref="Layer"/> comes and goes. It arrives from this scale and shift, and leaves only by fading.</summary>
public readonly record struct Motion(float ArriveSeconds, float LeaveSeconds, float Scale = 1, float Shift = 0, bool Fades = true)
{
    public static Motion Cut { get; } = new(0, 0);
    public static Motion Dialog { get; } = new(0.22f, 0.14f, Scale: 0.94f);
    public static Motion Dimming { get; } = new(0.22f, 0.16f);
    public static Motion NextPage { get; } = new(0.24f, 0, Shift: 8);
    public static Motion PreviousPage { get; } = NextPage with { Shift = -8 };

    /// <summary>For a layer that an animator slides: it only has to stay until it is out of sight.</summary>
    public static Motion Slide { get; } = new(0, 0.3f, Fades: false);
}
