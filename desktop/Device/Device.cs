using System.Globalization;
using Kelvo.Engine.AR;

namespace Kelvo.Desktop;

/// <summary>Everything that the program asks of the machine around its window.</summary>
public abstract class Device
{
    /// <summary>A <see cref="RecordingDevice"/> until the program sets the real one, so that no test opens a browser.</summary>
    public static Device Current { get; set; } = new RecordingDevice();

    /// <summary>The language that the user has chosen for the desktop.</summary>
    public virtual CultureInfo Language => CultureInfo.CurrentUICulture;

    /// <summary>Whether the AR stage can be offered. A desktop without a camera has the still room.</summary>
    public virtual bool SupportsAR => true;

    /// <summary>Null for all but absolute http and https addresses: the system would run a path or another scheme.</summary>
    public static Uri? ReadWebAddress(string? text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && IsWebAddress(address) ? address : null;

    /// <param name="onFailure">Runs on the main thread, at once or a little later, when no browser took the address.</param>
    /// <param name="isSecret">Whether whoever knows the address can act as the user, as with a ticket in it.</param>
    public void OpenBrowser(Uri address, Action onFailure, bool isSecret = false)
    {
        if (!IsWebAddress(address))
            throw new ArgumentException("Only absolute http and https addresses are opened.", nameof(address));

        StartBrowser(address, isSecret, onFailure);
    }

    /// <summary>Puts a picture on the clipboard, with a text for the programs that take no pictures.</summary>
    public abstract void CopyPicture(byte[] png, string text);

    /// <summary>Runs one of the two on the main thread, at once or later. A desktop has nobody to ask, and grants it.</summary>
    public virtual void AskToSavePictures(Action onGranted, Action onDenied) => onGranted();

    /// <summary>Adds a file to the user's pictures and returns its path. A name that is taken gets a number.</summary>
    /// <remarks>Any thread may call it.</remarks>
    public abstract string SavePicture(string fileName, byte[] bytes);

    /// <summary>The camera whose picture AR shows, for the caller to dispose; null when there is none to be used.</summary>
    public abstract ICameraFeed? OpenCamera();

    /// <summary>Makes sure that <see cref="Record"/> can work, and throws if it cannot.</summary>
    public abstract void StartAnalytics();

    public abstract void Record(AnalyticsEntry entry);

    /// <param name="onToken">Runs on any thread, with null if the device has no token.</param>
    public abstract void ListenForPushToken(Action<string?> onToken);

    /// <summary>Ends the program without a question.</summary>
    public abstract void Quit();

    protected abstract void StartBrowser(Uri address, bool isSecret, Action onFailure);

    private static bool IsWebAddress(Uri address) => address is { IsAbsoluteUri: true, Scheme: "http" or "https" };
}
