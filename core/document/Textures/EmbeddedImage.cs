namespace KelvoCore.Common.SpecificTypes;

/// <summary>Pixels stored in the collection itself: one PNG file among its blobs for each quality level.</summary>
public sealed class EmbeddedImage : PlainData<EmbeddedImage>, IProtobufConvertibleObject<Pb.Specifics.EmbeddedImage>
{
    /// <summary>The blob of each quality level; copies of the image share the table.</summary>
    public OrderedDictionary<int, string> BlobIds { get; set; } = [];

    /// <summary>
    /// The blob of the greatest level up to <paramref name="quality"/>, else of the smallest; null if there is none.
    /// </summary>
    public string? GetBlobId(int quality) =>
        BlobIds.Count == 0
            ? null
            : BlobIds[BlobIds.Keys.Where(level => level <= quality).DefaultIfEmpty(BlobIds.Keys.Min()).Max()];

    public Pb.Specifics.EmbeddedImage ToProtobuf() => new() { BlobIds = { BlobIds } };

    public void FromProtobuf(Pb.Specifics.EmbeddedImage serialized) => BlobIds = new(serialized.BlobIds);
}
