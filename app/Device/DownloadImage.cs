using System.Globalization;
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;

namespace Kelvo.Studio.UI.Photo;

/// <summary>
/// Saves photos among the user's pictures, in the order of asking, and encodes and writes them on another thread. Saves that
/// wait for the permission share one question.
/// </summary>
public static class DownloadImage
{
    private const string PathDateTimeFormat = "yyyy-dd-M--HH-mm-ss";

    private static readonly List<Request> Waiting = [];
    private static Task lastWrite = Task.CompletedTask;

    static DownloadImage() => FrameLoop.Ended.AddListener(() =>
    {
        Waiting.Clear();

        // The process is about to end, and would leave half a file.
        Task.WaitAny(lastWrite);
    });

    /// <summary>
    /// Copies the pixels at once. Unless this throws, one of the callbacks runs on the main thread when it is over.
    /// </summary>
    public static void Android(GpuTexture texture, Action onSuccess, Action onFailure)
    {
        Waiting.Add(new Request(FileNameAt(DateTime.Now), texture.ReadBack(), onSuccess, onFailure));
        if (Waiting.Count > 1)
            return;

        try
        {
            Device.Current.AskToSavePictures(OnAndroidSaveImagePermissionGranted, OnAndroidSaveImagePermissionDenied);
        }
        catch
        {
            Waiting.Clear();
            throw;
        }
    }

    public static void OnAndroidSaveImagePermissionGranted() => TakeWaiting().ForEach(Write);

    public static void OnAndroidSaveImagePermissionDenied() =>
        TakeWaiting().ForEach(request => Callback.Run(request.OnFailure));

    /// <summary>The device numbers a name that is taken.</summary>
    internal static string FileNameAt(DateTime time) => $"{time.ToString(PathDateTimeFormat, CultureInfo.InvariantCulture)}.png";

    private static List<Request> TakeWaiting()
    {
        List<Request> taken = [.. Waiting];
        Waiting.Clear();
        return taken;
    }

    private static void Write(Request request)
    {
        var device = Device.Current;
        var hold = EndWatch.HoldOff();
        var write = lastWrite.ContinueWith(_ =>
        {
            using (hold)
                return device.SavePicture(request.FileName, request.Picture.EncodePng());
        }, TaskScheduler.Default);
        lastWrite = write;
        Background.Run<string>(() => write, _ => request.OnSuccess(), error =>
        {
            Engine.Log.Exception(error);
            request.OnFailure();
        });
    }

    private sealed record Request(string FileName, Picture Picture, Action OnSuccess, Action OnFailure);
}
