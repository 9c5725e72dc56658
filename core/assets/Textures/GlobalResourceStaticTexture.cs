namespace KelvoCore.Common.AssetTypes;

/// <summary>The body of a global texture that shows a texture asset as it is.</summary>
public sealed class GlobalResourceStaticTexture : IProtobufConvertibleObject<Pb.GlobalResourceStaticTexture>
{
    public string SourceTextureId { get; set; } = "";

    public Pb.GlobalResourceStaticTexture ToProtobuf() => new() { SourceTextureId = SourceTextureId };

    public void FromProtobuf(Pb.GlobalResourceStaticTexture serialized) => SourceTextureId = serialized.SourceTextureId;
}
