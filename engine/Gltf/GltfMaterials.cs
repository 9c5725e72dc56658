/*
 * Converts between the glTF library's objects and plain records, Read going one way and Add the
 * other. References travel as indices: Read stores the library's logical index, or −1 for none,
 * and Add looks an index up in what the root already holds. A writer must therefore add images
 * first, then textures, then materials. Colours and texture offsets are converted in both
 * directions.
 */
using Kelvo.Engine.Drawing;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Gltf;

/// <summary>Takes materials, textures and images out of the glTF library's objects, and puts them in.</summary>
internal static class GltfMaterials
{
    private const string BaseColor = "BaseColor";

    public static GltfMaterial Read(Material material)
    {
        // Diffuse belongs to specular-glossiness materials and is tried only when there is no base
        // colour. With neither, the channel is null and the fallbacks below give white, no texture
        // and an identity placement.
        var channel = material.FindChannel(BaseColor) ?? material.FindChannel("Diffuse");
        var scale = channel?.TextureTransform?.Scale ?? Vector2.One;
        return new GltfMaterial(material.Name ?? "")
        {
            Color = GltfColor.FromLinear(channel?.Color ?? Vector4.One),
            Texture = channel?.Texture?.LogicalIndex ?? -1,
            TextureOffset = GltfSpace.FlipOffset(channel?.TextureTransform?.Offset ?? Vector2.Zero, scale),
            TextureScale = scale,
            Alpha = material.Alpha switch
            {
                AlphaMode.MASK => GltfAlpha.Mask,
                AlphaMode.BLEND => GltfAlpha.Blend,
                _ => GltfAlpha.Opaque,
            },
            Cutoff = material.AlphaCutoff,
            IsDoubleSided = material.DoubleSided,
            IsUnlit = material.Unlit,
        };
    }

    /// <summary>
    /// Without a sampler this gives bilinear, repeat and mipmaps. The wrap along S stands for both
    /// axes. The minifying filter tells only whether there are mipmaps: LINEAR means no,
    /// LINEAR_MIPMAP_LINEAR or no value means yes.
    /// </summary>
    public static GltfTexture Read(Texture texture) => new(
        (texture.FallbackImage ?? texture.PrimaryImage)?.LogicalIndex ?? -1,
        texture.Sampler?.MagFilter == TextureInterpolationFilter.NEAREST ? TextureFilter.Point : TextureFilter.Bilinear,
        texture.Sampler?.WrapS switch
        {
            TextureWrapMode.CLAMP_TO_EDGE => TextureWrap.Clamp,
            TextureWrapMode.MIRRORED_REPEAT => TextureWrap.Mirror,
            _ => TextureWrap.Repeat,
        },
        HasMipmaps: texture.Sampler?.MinFilter is not (TextureMipMapFilter.NEAREST or TextureMipMapFilter.LINEAR));

    public static GltfImage Read(Image image) => new(image.Name ?? "", image.Content.Content);

    public static void Add(ModelRoot root, GltfImage image) =>
        root.CreateImage(image.Name).Content = new MemoryImage(image.File.ToArray());

    public static void Add(ModelRoot root, GltfTexture texture)
    {
        var wrap = texture.Wrap switch
        {
            TextureWrap.Clamp => TextureWrapMode.CLAMP_TO_EDGE,
            TextureWrap.Mirror => TextureWrapMode.MIRRORED_REPEAT,
            _ => TextureWrapMode.REPEAT,
        };
        // Mirrors what Read looks at: Point without mipmaps becomes NEAREST twice, which reads
        // back as Point without mipmaps. A filter other than Point is written as linear and comes
        // back as Bilinear.
        var (mag, min) = (texture.Filter, texture.HasMipmaps) switch
        {
            (TextureFilter.Point, true) => (TextureInterpolationFilter.NEAREST, TextureMipMapFilter.NEAREST_MIPMAP_NEAREST),
            (TextureFilter.Point, false) => (TextureInterpolationFilter.NEAREST, TextureMipMapFilter.NEAREST),
            (_, true) => (TextureInterpolationFilter.LINEAR, TextureMipMapFilter.LINEAR_MIPMAP_LINEAR),
            (_, false) => (TextureInterpolationFilter.LINEAR, TextureMipMapFilter.LINEAR),
        };
        root.UseTexture(root.LogicalImages[texture.Image], root.UseTextureSampler(wrap, wrap, min, mag));
    }

    public static void Add(ModelRoot root, GltfMaterial source)
    {
        var material = root.CreateMaterial(source.Name);
        if (source.IsUnlit)
            material.InitializeUnlit();
        else
            material.InitializePBRMetallicRoughness();

        // The standard's default is polished metal.
        material.FindChannel("MetallicRoughness")?.SetFactor("MetallicFactor", 0);
        material.Alpha =
            source.Alpha switch { GltfAlpha.Mask => AlphaMode.MASK, GltfAlpha.Blend => AlphaMode.BLEND, _ => AlphaMode.OPAQUE };
        material.DoubleSided = source.IsDoubleSided;
        // The cutoff has a meaning only in mask mode, so other materials keep the default. A value
        // of 1.3 is written as 1.
        if (source.Alpha == GltfAlpha.Mask)
            material.AlphaCutoff = MathUtil.Clamp01(source.Cutoff);

        // The initialisation above must have set up this channel. It is a struct whose setters
        // write through to the material, so nothing is stored back.
        var channel = material.FindChannel(BaseColor)!.Value;
        channel.Color = GltfColor.ToLinear(source.Color);
        if (source.Texture < 0)
            return;

        channel.SetTexture(0, root.LogicalTextures[source.Texture]);
        // An identity transform is left out, so a plain material does not need the texture
        // transform extension.
        if (source.TextureOffset != Vector2.Zero || source.TextureScale != Vector2.One)
            channel.SetTransform(GltfSpace.FlipOffset(source.TextureOffset, source.TextureScale), source.TextureScale);
    }
}
