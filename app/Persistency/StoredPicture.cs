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
                picture = picture.Crop(0, (picture.Height - picture.Width) / 2, picture.Width, picture.Width);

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
}
