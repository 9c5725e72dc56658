using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Worlds;

/// <summary>Reads the picture files that cards, popups and prints show.</summary>
internal static class Pictures
{
    public static Texture2D Read(string file)
    {
        var texture = Texture2D.Decode(File.ReadAllBytes(file), hasMipmaps: true);
        texture.Name = Path.GetFileNameWithoutExtension(file);
        texture.Wrap = TextureWrap.Clamp;
        return texture;
    }
}
