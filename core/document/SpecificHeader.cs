/*
 * Carries a document's identity and its format generation, and converts both to and from the
 * stored header.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>Who a document is and which generation of the format its content follows.</summary>
public sealed class SpecificHeader : PlainData<SpecificHeader>, IProtobufConvertibleObject<Pb.Specifics.SpecificHeader>
{
    public string Id { get; set; } = null!;
    public string ResourceName { get; set; } = null!;
    public int SpecificFormatVersion { get; set; }

    /// <summary>
    /// Draws two ids in the order written, Id first; swapping the lines would swap the values for a
    /// given generator sequence.
    /// </summary>
    public static SpecificHeader CreateNew(ReproductiveRandomIdGenerator reproductiveRandomIdGenerator) => new()
    {
        Id = reproductiveRandomIdGenerator.GetNext(),
        ResourceName = reproductiveRandomIdGenerator.GetNext(),
        SpecificFormatVersion = DocumentFormat.SpecificFormatVersion,
    };

    /// <summary>
    /// SchemaVersion is always the current one, whereas SpecificFormatVersion is written as held,
    /// so an older document keeps its number when saved again.
    /// </summary>
    public Pb.Specifics.SpecificHeader ToProtobuf() => new()
    {
        SchemaVersion = DocumentFormat.SchemaVersion,
        Id = Id,
        ResourceName = ResourceName,
        SpecificFormatVersion = SpecificFormatVersion,
    };

    public void FromProtobuf(Pb.Specifics.SpecificHeader serialized)
    {
        Id = serialized.Id;
        ResourceName = serialized.ResourceName;
        SpecificFormatVersion = serialized.SpecificFormatVersion;
    }
}
