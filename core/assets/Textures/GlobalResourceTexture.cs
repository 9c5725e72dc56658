namespace KelvoCore.Common.AssetTypes;

public enum GlobalResourceTextureType
{
    Static,
    Matcap,
}

/// <summary>
/// A texture of the whole character, which materials name by its key. <see cref="Type"/> tells which body it has.
/// </summary>
public sealed class GlobalResourceTexture : IProtobufConvertibleObject<Pb.GlobalResourceTexture>
{
    private GlobalResourceStaticTexture? staticTexture;
    private GlobalResourceMatcapTexture? matcapTexture;

    public string Key { get; set; } = "";
    public Pb.LocalizedString? Name { get; set; }
    public string ObjectName { get; set; } = "";

    public GlobalResourceTextureType Type =>
        matcapTexture is null ? GlobalResourceTextureType.Static : GlobalResourceTextureType.Matcap;

    public GlobalResourceStaticTexture StaticTexture => staticTexture ?? throw new InvalidOperationException();
    public GlobalResourceMatcapTexture MatcapTexture => matcapTexture ?? throw new InvalidOperationException();

    public Pb.GlobalResourceTexture ToProtobuf()
    {
        var message = new Pb.GlobalResourceTexture { Key = Key, Name = Name, ObjectName = ObjectName };
        if (Type == GlobalResourceTextureType.Matcap)
            message.MatcapTexture = MatcapTexture.ToProtobuf();
        else
            message.StaticTexture = StaticTexture.ToProtobuf();

        return message;
    }

    public void FromProtobuf(Pb.GlobalResourceTexture serialized)
    {
        Key = serialized.Key;
        Name = serialized.Name;
        ObjectName = serialized.ObjectName;
        if (serialized.MatcapTexture is { } matcap)
        {
            matcapTexture = Read<GlobalResourceMatcapTexture, Pb.GlobalResourceMatcapTexture>(matcap);
            return;
        }

        var body = Required(serialized.StaticTexture, "GlobalResourceTexture.body");
        staticTexture = Read<GlobalResourceStaticTexture, Pb.GlobalResourceStaticTexture>(body);
    }
}
