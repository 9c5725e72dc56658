namespace Kelvo.Engine.Hosting;

/// <summary>The clock of the frames, in seconds. It stands still within a frame, and only the host moves it.</summary>
public static class Time
{
    public const float PhysicsStep = 0.02f;

    /// <summary>After a hitch the scene moves on by this much at most, so that nothing leaps.</summary>
    private const float LongestStep = 1f / 3;

    public static long Frame { get; private set; }

    /// <summary>Scene time since the start: scaled, and without hitches.</summary>
    public static double Now { get; private set; }

    /// <summary>The scene time that this frame covers; within a physics step, that step's length.</summary>
    public static float Delta { get; internal set; }

    public static double RealNow { get; private set; }

    public static float RealDelta { get; private set; }

    /// <summary>How fast scene time runs against real time.</summary>
    public static float Scale { get; set; } = 1;

    internal static void Advance(float realSeconds)
    {
        Frame++;
        RealDelta = realSeconds;
        RealNow += realSeconds;
        Delta = MathF.Min(realSeconds, LongestStep) * Scale;
        Now += Delta;
    }

    internal static void Reset()
    {
        Frame = 0;
        Now = 0;
        Delta = 0;
        RealNow = 0;
        RealDelta = 0;
        Scale = 1;
    }
}
