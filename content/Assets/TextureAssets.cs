using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;

namespace Kelvo.Content.Assets;

/// <summary>Turns the art's pictures into texture assets, each with its quality levels.</summary>
public sealed class TextureAssets(Pack pack, ArtFolder art, BuildCache cache)
{
    /// <summary>The longest side at each quality. The avatar and the export ask for 30.</summary>
    private static readonly (int Quality, int Side)[] Levels = [(10, 256), (30, 1024), (50, 2048)];

    private readonly Dictionary<string, string> ids = [];

    /// <summary>The id of the texture of a picture, named by its path in the art.</summary>
    /// <param name="mergeKey">Lets presets lay their own picture and layers over this texture.</param>
    public string Of(string path, string? mergeKey = null, Pb.TextureUsage usage = Pb.TextureUsage.Color)
    {
        if (!ids.TryGetValue(path, out var id))
            ids[path] = id = Add(path[..^".png".Length].Replace("/textures", ""), art.Bytes(path), mergeKey, usage);

        return id;
    }

    public string Add(string name, byte[] png, string? mergeKey, Pb.TextureUsage usage)
    {
        var texture = new Pb.Texture
        {
            ObjectName = Path.GetFileName(name),
            Format = Png.HasAlpha(png) ? Pb.TextureFormat.Rgba8 : Pb.TextureFormat.Rgb8,
            ColorSpace = usage == Pb.TextureUsage.Mask ? Pb.TextureColorSpace.Linear : Pb.TextureColorSpace.Srgb,
            Mipmap = true,
            FilterMode = Pb.TextureFilterMode.Trilinear,
            WrapModeU = Pb.TextureWrapMode.Repeat,
            WrapModeV = Pb.TextureWrapMode.Repeat,
            Usage = usage,
            MergeKey = mergeKey,
        };
        foreach (var (quality, side) in Levels)
        {
            var shrink = Png.LongestSide(png) / side;
            var image = shrink > 1
                ? cache.Get($"{Hash128.Of(png)}/{shrink}", () => Png.Shrink(Picture.Decode(png), shrink))
                : png;
            texture.ImageIds[quality] = pack.AddFile($"Images/{name}.{quality}.png", image);
            if (shrink <= 1)
                break;
        }

        return pack.AddAsset($"Textures/{name}.texture", texture);
    }
}
