using Kelvo.Engine.Drawing;

namespace Kelvo.Persistency;

/// <summary>The texture of a character's or model's thumbnail, read when a list needs it.</summary>
/// <param name="isSquare">Whether an upright picture is widened to a square by its backdrop.</param>
internal sealed class StoredThumbnail(StateStore store, Func<string?> findPath, bool isSquare = false)
{
    private string? loadedPath;

    public Texture2D? Texture { get => field.OrNull(); private set; }

    public void Ensure(bool forceReload)
    {
        if (Texture is not null && !forceReload)
            return;

        // The store never rewrites a file, so the same name is the same picture: a save decodes only those that it wrote.
        var path = findPath();
        if (Texture is not null && path == loadedPath)
            return;

        var loaded = StoredPicture.Reload(store, Texture, path, isSquare);
        if (loaded != Texture)
            loadedPath = path;

        Texture = loaded;
    }

    public void Destroy()
    {
        Texture?.Destroy();
        Texture = null;
    }
}
