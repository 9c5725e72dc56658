/*
 * Holds the choice between an asset's default and a replacement as one nullable id, from which the
 * status is derived, so the two cannot disagree. SetOverrideValueId and FromProtobuf both pass ids
 * through CheckId, and the sealed subclasses add a clone of their own type.
 * TextureParameterOverride borrows the two internal helpers for its three-way choice.
 */
using static KelvoCore.Protobuf.Specifics.NonRemovableOverride;

namespace KelvoCore.Common.SpecificTypes;

public enum NonRemovableOverrideStatus
{
    UseDefault,
    Override,
}

/// <summary>Keeps an asset's default, or names the element of the same collection that replaces it.</summary>
public abstract class NonRemovableOverride : IProtobufConvertibleObject<Pb.Specifics.NonRemovableOverride>
{
    /// <summary>
    /// Null means the default; an override is a non-empty id, since CheckId rejects null and "".
    /// </summary>
    private protected string? valueId;

    public NonRemovableOverrideStatus Status =>
        valueId is null ? NonRemovableOverrideStatus.UseDefault : NonRemovableOverrideStatus.Override;

    public string OverrideValueId =>
        valueId ?? throw new InvalidOperationException("Cannot get OverrideValueId when OverrideStatus != Override");

    public void SetDefault() => valueId = null;

    public void SetOverrideValueId(string overrideValueId) => valueId = CheckId(overrideValueId);

    /// <summary>
    /// The default is written as an unset oneof, which FromProtobuf reads back as null.
    /// </summary>
    public Pb.Specifics.NonRemovableOverride ToProtobuf() => valueId is null ? new() : new() { OverrideValueId = valueId };

    /// <summary>
    /// The switch finishes before valueId is assigned, so a message that is rejected leaves the
    /// former choice in place.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.NonRemovableOverride serialized) => valueId = serialized.OverrideStatusCase switch
    {
        OverrideStatusOneofCase.None => null,
        OverrideStatusOneofCase.OverrideValueId => CheckId(serialized.OverrideValueId),
        _ => throw CannotConvertDontCare(),
    };

    internal static string CheckId(string overrideValueId) => overrideValueId switch
    {
        null => throw new ArgumentNullException(nameof(overrideValueId)),
        "" => throw new ArgumentException("overrideValueId is an empty string"),
        _ => overrideValueId,
    };

    internal static InvalidOperationException CannotConvertDontCare() =>
        new("Cannot convert DontCare state NonRemovableOverride");
}

/// <summary>Where a material's colour, float, matrix or vector parameter takes its value from.</summary>
public sealed class ParameterOverride : NonRemovableOverride
{
    /// <summary>
    /// Sharing the string is enough, as strings are immutable and a later change replaces only one
    /// object's reference.
    /// </summary>
    public ParameterOverride CloneSpecificDeep() => new() { valueId = valueId };
}

/// <summary>Which material fills a slot of a part.</summary>
public sealed class MaterialOverride : NonRemovableOverride
{
    public MaterialOverride CloneSpecificDeep() => new() { valueId = valueId };
}
