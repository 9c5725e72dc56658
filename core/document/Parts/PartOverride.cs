/*
 * Models a place with three states, of which only Override holds a part. The Set methods change
 * the status and the part together, and OverridePart checks both before it hands the part out.
 * Cloning and saving go by the status, so a part left behind by a bare change of Status is neither
 * copied nor written.
 */
namespace KelvoCore.Common.SpecificTypes;

public enum PartOverrideStatus
{
    /// <summary>
    /// As the first value, this is the status of a new place until something else is set.
    /// </summary>
    Removed,
    Override,
    DontCare,
}

/// <summary>One place of a part group: a part, or a mark that there is none.</summary>
public sealed class PartOverride : IProtobufConvertibleObject<Pb.Specifics.PartOverride>
{
    private Part? part;

    public PartOverrideStatus Status { get; set; }

    /// <summary>
    /// Throws instead of returning null, so callers look at Status first, as
    /// PartGroup.OverrideParts does.
    /// </summary>
    public Part OverridePart =>
        Status == PartOverrideStatus.Override && part is not null
            ? part
            : throw new InvalidOperationException($"A part override with the status {Status} holds no part.");

    public void SetOverridePart(Part partOverride)
    {
        // Comes before the assignments, so a null argument leaves the place as it was.
        ArgumentNullException.ThrowIfNull(partOverride);
        Status = PartOverrideStatus.Override;
        part = partOverride;
    }

    public void SetRemoved()
    {
        Status = PartOverrideStatus.Removed;
        part = null;
    }

    public void SetDontCare()
    {
        Status = PartOverrideStatus.DontCare;
        part = null;
    }

    public PartOverride CloneSpecificDeep() =>
        new() { Status = Status, part = Status == PartOverrideStatus.Override ? OverridePart.CloneSpecificDeep() : null };

    public Pb.Specifics.PartOverride ToProtobuf() => Status switch
    {
        PartOverrideStatus.Override => new() { OverridePart = OverridePart.ToProtobuf() },
        PartOverrideStatus.Removed => new() { Removed = new() },
        PartOverrideStatus.DontCare => new() { DontCare = new() },
        _ => throw new InvalidOperationException($"Unknown PartOverrideStatus: {Status}"),
    };

    /// <summary>
    /// A message with no case set is an error and is not read as Removed. A part read here has no
    /// asset until its RestoreAssets runs.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.PartOverride serialized) => (Status, part) = serialized switch
    {
        { OverridePart: { } stored } => (PartOverrideStatus.Override, new Part().From(stored)),
        { Removed: not null } => (PartOverrideStatus.Removed, null),
        { DontCare: not null } => (PartOverrideStatus.DontCare, null),
        _ => throw new InvalidOperationException("Cannot convert None state PartOverride"),
    };
}
