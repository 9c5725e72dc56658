using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;

namespace Kelvo.Util;

/// <summary>Fetches the small square portrait of a model of the sharing service.</summary>
public static class HubPortrait
{
    private const int LargestFile = 4 << 20;
    private const int LargestSide = 2048;

    /// <param name="onLoaded">Gets a texture to keep and destroy, or null when no picture of a sensible size came.</param>
    public static void Load(KelvoSDK.CharacterModel model, Action<Texture2D?> onLoaded)
    {
        if (Kelvo.Desktop.Device.ReadWebAddress(model.portrait_image.sq150.url) is not { } address)
        {
            onLoaded(null);
            return;
        }

        new WebGet(address) { LargestBody = LargestFile, Timeout = TimeSpan.FromMinutes(1) }
            .Send(result => onLoaded(result.Outcome == WebOutcome.Success ? Decode(result.Body) : null));
    }

    private static Texture2D? Decode(byte[] file)
    {
        try
        {
            if (Picture.SizeOf(file) is { Width: > LargestSide } or { Height: > LargestSide })
                return null;

            var texture = new Texture2D(Picture.Decode(file), hasMipmaps: true) { Name = "Portrait", Wrap = TextureWrap.Clamp };
            texture.MakeUnreadable();
            return texture;
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }
}
