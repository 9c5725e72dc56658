using Kelvo.Desktop;
using Kelvo.Engine.Hosting;

namespace Kelvo.Main;

/// <summary>Checks once that analytics can work, and then runs what has waited for that. A running host has one.</summary>
public sealed class CloudServicesInitializer : IDisposable
{
    private static bool isMade;
    private bool isAvailable;
    private bool isDisposed;

    static CloudServicesInitializer() => FrameLoop.Ended.AddListener(() => isMade = false);

    public CloudServicesInitializer()
    {
        if (isMade)
            throw new InvalidOperationException("The cloud services have been started before.");

        isMade = true;
        MainThread.Post(Check);
    }

    /// <summary>Runs the handler in a later frame, or never if the check fails.</summary>
    public void AddInitializationSucceededHandler(Action handler) => MainThread.Post(() =>
    {
        // Posted work keeps its order, so the check has run by now.
        if (isAvailable && !isDisposed)
            handler();
    });

    public void Dispose() => isDisposed = true;

    private void Check()
    {
        try
        {
            Device.Current.StartAnalytics();
            isAvailable = true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The initialisation of the analytics service failed: {error.Message}");
        }
    }
}
