using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Kelvo.Engine;
using Kelvo.Engine.AR;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Desktop;

/// <summary>The real machine, as the window with this data folder sees it.</summary>
public sealed class DesktopDevice(string dataFolder) : Device
{
    private const int PushTokenLength = 64;

    /// <summary>An opener that lives longer has become the browser, and how that ends is none of our business.</summary>
    private static readonly TimeSpan OpenerTime = TimeSpan.FromSeconds(10);

    private readonly AnalyticsLog analytics = new(Path.Combine(dataFolder, "analytics.log"));

    /// <summary>Read before the program sets the culture of its own texts.</summary>
    public override CultureInfo Language { get; } = CultureInfo.CurrentUICulture;

    public override void CopyPicture(byte[] png, string text) => Clipboard.SetPicture(png, text);

    public override string SavePicture(string fileName, byte[] bytes) => PicturesFolder.OfUser.Add(fileName, bytes);

    /// <summary>No camera is switched on unless the settings name it.</summary>
    public override ICameraFeed? OpenCamera()
    {
        try
        {
            return DesktopSettings.Current.Camera is { } name ? SdlCamera.Open(name) : null;
        }
        catch (IOException error)
        {
            Log.Warning(error.Message);
            return null;
        }
    }

    public override void StartAnalytics() => analytics.Check();

    public override void Record(AnalyticsEntry entry) => analytics.Add(entry);

    public override void ListenForPushToken(Action<string?> onToken) => Background.Run(ReadPushToken, onToken, error =>
    {
        Log.Warning($"This device has no push token: {error.Message}");
        onToken(null);
    });

    public override void Quit() => WindowHost.Current?.Quit();

    protected override void StartBrowser(Uri address, bool isSecret, Action onFailure) =>
        Background.Run(() => TryOpen(isSecret ? HiddenAddress.For(address) : address), isOpen =>
        {
            if (!isOpen)
                onFailure();
        }, error =>
        {
            Log.Exception(error);
            onFailure();
        });

    // A machine without a browser may still have the opener, which tells only by its exit code.
    private static async Task<bool> TryOpen(Uri address)
    {
        try
        {
            using var opener = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
            if (opener is null || OperatingSystem.IsWindows())
                return true;

            await Task.WhenAny(opener.WaitForExitAsync(), Task.Delay(OpenerTime));
            return !opener.HasExited || opener.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    private string ReadPushToken()
    {
        var path = Path.Combine(dataFolder, "push-token");
        if (File.Exists(path) && File.ReadAllText(path) is { Length: PushTokenLength } stored)
            return stored;

        var token = RandomNumberGenerator.GetHexString(PushTokenLength, lowercase: true);
        SafeFile.Replace(path, Encoding.ASCII.GetBytes(token));
        return token;
    }
}
