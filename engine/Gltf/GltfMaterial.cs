using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Gltf;

/// <summary>What a material does with its alpha.</summary>
public enum GltfAlpha
{
    Opaque,
    Mask,
    Blend,
}

/// <summary>As much of a glTF material as our plain shaders show. The colour is as the screen gets it, not linear.</summary>
public sealed record GltfMaterial(string Name)
{
    public Color Color { get; init; } = Color.White;

    public int Texture { get; init; } = -1;

    public Vector2 TextureOffset { get; init; }

    public Vector2 TextureScale { get; init; } = Vector2.One;

    public GltfAlpha Alpha { get; init; }

    public float Cutoff { get; init; } = 0.5f;

    public bool IsDoubleSided { get; init; }

    public bool IsUnlit { get; init; }
}

/// <summary>An image and how it is sampled.</summary>
public sealed record GltfTexture(int Image, TextureFilter Filter = default, TextureWrap Wrap = default, bool HasMipmaps = true);

/// <summary>A picture file, still encoded.</summary>
public sealed record GltfImage(string Name, ReadOnlyMemory<byte> File);
