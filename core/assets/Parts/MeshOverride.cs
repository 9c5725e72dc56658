namespace KelvoCore.Common.AssetTypes;

/// <summary>Declares flags and offers other meshes for the parts whose mesh override key is <see cref="Key"/>.</summary>
public sealed class MeshOverride : IProtobufConvertibleObject<Pb.MeshOverride>
{
    public string Key { get; set; } = "";

    /// <summary>They count for the entries of every record of the same key.</summary>
    public string[] Flags { get; set; } = [];

    /// <summary>The entries of greater priority are tried first.</summary>
    public int Priority { get; set; }

    public MeshOverrideEntry[] Entries { get; set; } = [];

    public MeshOverride CloneDeep() =>
        new() { Key = Key, Flags = [.. Flags], Priority = Priority, Entries = [.. Entries.Select(entry => entry.CloneDeep())] };

    public Pb.MeshOverride ToProtobuf() =>
        new() { Key = Key, Flags = { Flags }, Priority = Priority, Entries = { Entries.Select(entry => entry.ToProtobuf()) } };

    public void FromProtobuf(Pb.MeshOverride serialized)
    {
        Key = serialized.Key;
        Flags = [.. serialized.Flags];
        Priority = serialized.Priority;
        Entries = ReadAll<MeshOverrideEntry, Pb.MeshOverrideEntry>(serialized.Entries);
    }
}
