using Kelvo.Engine.Drawing;

namespace Kelvo.Persistency;

/// <summary>Turns the store's icons and thumbnails into textures.</summary>
internal static class StoredPicture
{
    /// <summary>
    /// Returns the file's picture and destroys the present one. Without a path, or when the file cannot be read, which is
    /// logged, the present one is returned.
    /// </summary>
    public static Texture2D? Reload(StateStore store, Texture2D? present, string? path, bool isSquare = false)
    {
        if (path is null)
            return present;

        try
        {
            var picture = Picture.Decode(store.ReadSideFile(path));
            if (isSquare && picture.Height > picture.Width)
                picture = Widen(picture);

            var loaded = new Texture2D(picture, hasMipmaps: true) { Wrap = TextureWrap.Clamp };
            present?.Destroy();
            return loaded;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Exception(error);
            return present;
        }
    }

    /// <summary>Adds backdrop on either side of an upright picture, so that a face is as large as in a square one.</summary>
    private static Picture Widen(Picture upright)
    {
        var square = new Picture(upright.Height, upright.Height);
        square.Pixels.AsSpan().Fill(upright[0, upright.Height - 1]);
        var margin = (upright.Height - upright.Width) / 2;
        for (var y = 0; y < upright.Height; y++)
            upright.Row(y).CopyTo(square.Row(y)[margin..]);

        return square;
    }
}
