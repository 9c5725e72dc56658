/*
 * Pairs a mesh id with its condition, and can copy, write and load the pair.
 */
namespace KelvoCore.Common.AssetTypes;

/// <summary>A mesh that replaces a part's own while its condition holds.</summary>
public sealed class MeshOverrideEntry : IProtobufConvertibleObject<Pb.MeshOverrideEntry>
{
    public MeshOverrideCondition Condition { get; set; } = new();
    public string MeshId { get; set; } = "";

    /// <summary>
    /// The condition is cloned too, so editing the copy's flags leaves this entry alone.
    /// </summary>
    public MeshOverrideEntry CloneDeep() => new() { Condition = Condition.CloneDeep(), MeshId = MeshId };

    public Pb.MeshOverrideEntry ToProtobuf() => new() { Condition = Condition.ToProtobuf(), MeshId = MeshId };

    public void FromProtobuf(Pb.MeshOverrideEntry serialized)
    {
        // Fills the existing condition in place, so Condition must not be null here.
        Condition.FromProtobuf(Required(serialized.Condition, "MeshOverrideEntry.condition"));
        MeshId = serialized.MeshId;
    }
}
