/*
 * Stores a texture as its settings and an encoded image, which Prepare can decode ahead of Make.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Files;

/// <summary>A texture in a <see cref="TreeFile"/>. Only a readable one can be stored.</summary>
internal sealed record StoredTexture(
    string Name, TextureFormat Format, bool HasMipmaps, bool IsLinear, TextureFilter Filter, TextureWrap Wrap, byte[] Image)
    : StoredResource
{
    /// <summary>
    /// Holds the decoded picture between Prepare and the next Make; null means that Make decodes
    /// for itself.
    /// </summary>
    private Picture? prepared;

    /// <summary>
    /// An existing image file is stored unchanged; otherwise the pixels are encoded as PNG.
    /// </summary>
    public static StoredTexture Of(Texture2D texture) => new(
        texture.Name, texture.Format, texture.HasMipmaps, texture.IsLinear, texture.Filter, texture.Wrap,
        texture.ImageFile ?? new Picture(texture.Width, texture.Height, texture.GetPixels()).EncodePng());

    public override void Prepare() => prepared = Picture.Decode(Image);

    public override object Make(TreeReader reader)
    {
        var picture = prepared ?? Picture.Decode(Image);
        // Cleared so that a second Make does not reuse this picture.
        prepared = null;
        var texture = new Texture2D(picture.Width, picture.Height, Format, HasMipmaps, IsLinear)
        {
            Name = Name,
            Filter = Filter,
            Wrap = Wrap,
        };
        texture.AdoptPixels(picture.Pixels);
        return texture;
    }
}
