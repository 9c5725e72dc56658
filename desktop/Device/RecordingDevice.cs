/*
 * Replaces the machine with lists and switches in memory. A test installs it, sets the switches
 * for the failures it wants, runs the program and then reads what was recorded. Callbacks run
 * inside the call that causes them, so a test has nothing to wait for.
 */
using Kelvo.Engine.AR;

namespace Kelvo.Desktop;

/// <summary>The device of tests: it touches nothing, and keeps what it was asked for.</summary>
public sealed class RecordingDevice : Device
{
    private Action<string?>? pushListeners;

    public bool HasBrowser { get; set; } = true;
    public bool HasAnalytics { get; set; } = true;
    public bool HasAR { get; set; } = true;
    public ICameraFeed? Camera { get; set; }

    /// <summary>Takes the place of granting each question for the permission to save pictures.</summary>
    public Action<Action, Action>? OnAskedToSavePictures { get; set; }

    public bool IsDiskFull { get; set; }

    public List<string> OpenedAddresses { get; } = [];
    public List<(string FileName, byte[] Bytes)> SavedPictures { get; } = [];
    public List<AnalyticsEntry> Analytics { get; } = [];
    public byte[]? CopiedPicture { get; private set; }
    public bool HasQuit { get; private set; }

    public override bool SupportsAR => HasAR;

    /// <summary>Makes a new one the <see cref="Device.Current"/> device.</summary>
    public static RecordingDevice Install() => (RecordingDevice)(Current = new RecordingDevice());

    /// <summary>
    /// Reaches all listeners added so far, on the caller's thread; a token sent before the first of
    /// them is lost.
    /// </summary>
    public void SendPushToken(string? token) => pushListeners?.Invoke(token);

    public override void CopyPicture(byte[] png, string text) => CopiedPicture = png;

    /// <summary>
    /// A hook that is set must call one of the two actions itself; without one, the base class
    /// grants at once.
    /// </summary>
    public override void AskToSavePictures(Action onGranted, Action onDenied) =>
        (OnAskedToSavePictures ?? base.AskToSavePictures)(onGranted, onDenied);

    public override string SavePicture(string fileName, byte[] bytes)
    {
        if (IsDiskFull)
            throw new IOException("The disk is full.");

        SavedPictures.Add((fileName, bytes));
        // The name comes back unchanged, with no folder or number: saving "a.png" twice gives two
        // entries and "a.png" both times.
        return fileName;
    }

    public override ICameraFeed? OpenCamera() => Camera;

    public override void StartAnalytics()
    {
        if (!HasAnalytics)
            throw new IOException("This device has no analytics.");
    }

    public override void Record(AnalyticsEntry entry) => Analytics.Add(entry);

    public override void ListenForPushToken(Action<string?> onToken) => pushListeners += onToken;

    public override void Quit() => HasQuit = true;

    protected override void StartBrowser(Uri address, bool isSecret, Action onFailure)
    {
        // AbsoluteUri is the normalised form, so an address with only a host is recorded with a
        // final slash.
        if (HasBrowser)
            OpenedAddresses.Add(address.AbsoluteUri);
        else
            onFailure();
    }
}
