using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.AssetTypes;

/// <summary>The body of a global texture that warps a texture asset as a matcap.</summary>
public sealed class GlobalResourceMatcapTexture : IProtobufConvertibleObject<Pb.GlobalResourceMatcapTexture>
{
    public string SourceTextureId { get; set; } = "";
    public Color BaseColor { get; set; }
    public float Strength { get; set; }
    public float Compression { get; set; }

    /// <summary>The angle about the axis that faces the viewer, in radians.</summary>
    public float Rotation { get; set; }

    /// <summary>Mirrors the horizontal axis.</summary>
    public bool Flip { get; set; }

    public Pb.GlobalResourceMatcapTexture ToProtobuf() => new()
    {
        SourceTextureId = SourceTextureId,
        BaseColor = BaseColor.ToKelvo(),
        Strength = Strength,
        Compression = Compression,
        Rotation = Rotation,
        Flip = Flip,
    };

    public void FromProtobuf(Pb.GlobalResourceMatcapTexture serialized)
    {
        SourceTextureId = serialized.SourceTextureId;
        BaseColor = Required(serialized.BaseColor, "GlobalResourceMatcapTexture.base_color").ToEngine();
        Strength = serialized.Strength;
        Compression = serialized.Compression;
        Rotation = serialized.Rotation;
        Flip = serialized.Flip;
    }
}
