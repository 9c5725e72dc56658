using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Worlds;

/// <summary>Reads the picture files that cards, popups and prints show.</summary>
internal static class Pictures
{
    public static Texture2D Read(string folder, string path)
    {
        var texture = Texture2D.Decode(File.ReadAllBytes(Path.Combine(folder, path)), hasMipmaps: true);
        texture.Name = path;
        texture.Wrap = TextureWrap.Clamp;
        return texture;
    }
}
