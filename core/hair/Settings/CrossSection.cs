/*
 * Defines the strand profiles and converts them to and from protobuf, both as plain values and as
 * optional ones for strand overrides.
 */
using KelvoCore.Protobuf.Specifics;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The profile that is swept along a strand.</summary>
public enum CrossSection
{
    /// <summary>
    /// Conversion casts by number, so the order has to match HairCrossSection: Diamond is 0, Flat
    /// is 3. Inserting a member in the middle would change the meaning of saved data.
    /// </summary>
    Diamond,
    Triangle,
    UnfilledTriangle,
    Flat,
    Triangle2,
    UnfilledTriangle2,
    UnfilledTriangleCompatibleWithTriangle,
}

/// <summary>Converts cross sections to and from their stored numbers, and rejects a number that names no profile.</summary>
public static class CrossSectionExtension
{
    /// <summary>
    /// A cast accepts any number, so the check comes first; (CrossSection)7 throws here.
    /// </summary>
    public static HairCrossSection ToProtobuf(this CrossSection crossSection) => Enum.IsDefined(crossSection)
        ? (HairCrossSection)crossSection
        : throw new InvalidOperationException($"Unknown CrossSection: {crossSection}");

    public static CrossSection ToObject(this HairCrossSection serialized) =>
        Enum.IsDefined(serialized) ? (CrossSection)serialized : throw Unknown(serialized);

    public static OptionalHairCrossSection ToOptionalProtobuf(this CrossSection? crossSection) =>
        crossSection is { } present ? new() { Body = present.ToProtobuf() } : new();

    public static CrossSection? ToOptionalObject(this OptionalHairCrossSection serialized)
    {
        // An absent body becomes null, which lets ResolvedStrand.Of use the group's profile.
        if (!serialized.HasBody)
            return null;

        return Enum.IsDefined(serialized.Body) ? (CrossSection)serialized.Body : throw Unknown(serialized);
    }

    private static InvalidOperationException Unknown(object serialized) => new($"Unknown HairCrossSection: {serialized}");
}
