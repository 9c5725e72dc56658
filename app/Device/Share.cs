using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Sheets;

namespace Kelvo.Util;

/// <summary>Shares by way of the clipboard, and says so in a toast.</summary>
public static class Share
{
    public static void ShareText(string text)
    {
        Clipboard.Text = text;
        Toast(Texts.Current.Device.Share.TextCopied);
    }

    /// <summary>Copies the pixels at once, and encodes them on another thread.</summary>
    public static void ShareImage(GpuTexture texture, string text) => Background.Run(texture.ReadBack().EncodePng, png =>
        Callback.Report(() => Device.Current.CopyPicture(png, text), () => Toast(Texts.Current.Device.Share.PictureCopied), Fail),
        Fail);

    private static void Fail(Exception error)
    {
        Log.Exception(error);
        Toast(Texts.Current.Device.Share.Failed);
    }

    private static void Toast(string text) => DeviceSheetsViewModel.Required.ShowToast(text);
}
