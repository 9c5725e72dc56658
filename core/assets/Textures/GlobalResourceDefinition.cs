namespace KelvoCore.Common.AssetTypes;

/// <summary>Lists the textures that belong to a whole character rather than to one part.</summary>
public sealed class GlobalResourceDefinition : IProtobufConvertibleAsset<Pb.GlobalResourceDefinition>
{
    public string ResourceName { get; set; } = "";
    public GlobalResourceTexture[] Textures { get; set; } = [];

    public void FromProtobuf(Pb.GlobalResourceDefinition serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "GlobalResourceDefinition.asset_header").ResourceName;
        Textures = ReadAll<GlobalResourceTexture, Pb.GlobalResourceTexture>(serialized.Textures);
    }
}
