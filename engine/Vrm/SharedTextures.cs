using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// The textures of all loaded models, by their pictures' digests. Characters that were made from the same presets bring many
/// of the same, and each is kept once, until its last model has gone.
/// </summary>
internal static class SharedTextures
{
    private static readonly Dictionary<Key, (Texture2D Texture, int Holders)> Held = [];

    public static Texture2D Take(Key key, Func<Texture2D> create)
    {
        var (texture, holders) = Held.GetValueOrDefault(key);
        texture = texture.OrNull() ?? create();
        Held[key] = (texture, holders + 1);
        return texture;
    }

    public static void Release(Key key)
    {
        Held.Remove(key, out var held);
        if (held.Holders > 1)
            Held[key] = (held.Texture, held.Holders - 1);
        else
            held.Texture.DestroyNow();
    }

    public static Texture2D TextureOf(Key key) => Held[key].Texture;

    /// <param name="Digest">Of the picture's file.</param>
    public readonly record struct Key(string Digest, TextureFilter Filter, TextureWrap Wrap, bool HasMipmaps);
}
