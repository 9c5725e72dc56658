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

    public static void ShareImage(GpuTexture texture, string text)
    {
        try
        {
            Device.Current.CopyPicture(texture.ReadBack().EncodePng(), text);
            Toast(Texts.Current.Device.Share.PictureCopied);
        }
        catch (IOException error)
        {
            Log.Exception(error);
            Toast(Texts.Current.Device.Share.Failed);
        }
    }

    private static void Toast(string text) => DeviceSheetsViewModel.Required.ShowToast(text);
}
