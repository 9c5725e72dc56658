using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Hosting;

/// <summary>The order of one frame, up to the point where the host draws it.</summary>
public static class FrameLoop
{
    /// <summary>Where the frame's input is handed out, before anything updates.</summary>
    public static Signal Input { get; } = new();

    /// <summary>Where rooms hand out what the other members sent, before the physics steps.</summary>
    internal static Signal Network { get; } = new();

    /// <summary>Where the interface is laid out, after everything has moved or gone.</summary>
    public static Signal Layout { get; } = new();

    /// <summary>Raised when the host ends and the scene is gone: whoever keeps static state forgets it here.</summary>
    public static Signal Ended { get; } = new();

    /// <summary>True from the moment when the host begins to take the scene apart.</summary>
    public static bool IsEnding { get; private set; }

    internal static void Begin()
    {
        MainThread.Attach();
        IsEnding = false;
        Time.Reset();
        Screen.Reset();
    }

    internal static void Advance(float realSeconds)
    {
        Time.Advance(realSeconds);
        RawInput.Deliver();
        Input.Invoke();
        MainThread.RunPosted();
        Network.Invoke();
        Simulation.Advance();
        Phases.Update.Run();
        FrameTasks.StepAll();
        Phases.Pose.Run();
        Phases.Follow.Run();
        Phases.Late.Run();
        EngineObject.DestroyDoomed();
        Layout.Invoke();
    }

    /// <summary>Ends the scene while the GPU is still there.</summary>
    /// <param name="collect">Whether to let finalizers report and release what has leaked.</param>
    internal static void End(bool collect)
    {
        IsEnding = true;
        Scene.UnloadAll();
        FrameTasks.StopAll();
        if (collect)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        MainThread.RunPosted();
        EngineObject.DestroyDoomed();
        Ended.Invoke();
        Network.RemoveAllListeners();
        Simulation.Reset();
        Phases.Clear();
        RawInput.Clear();
        TextInput.Stop();
        MainThread.Detach();
    }
}
