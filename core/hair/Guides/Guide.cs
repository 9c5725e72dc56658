/*
 * Keeps the two lists of oriented points that make up a guide and converts them to and from
 * protobuf, leaving each point's own conversion to CylinderPoint.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The guide shape that a group's strands were drawn on; carried and saved, never built.</summary>
public sealed class Guide : IProtobufConvertibleObject<Pb.Specifics.Guide>
{
    public List<CylinderPoint> RawCylinderPoints { get; set; } = [];
    public List<CylinderPoint> OffsetCylinderPoints { get; set; } = [];

    /// <summary>
    /// CylinderPoint is a class, so copying only the lists would leave both guides sharing their
    /// points; each point is cloned as well.
    /// </summary>
    public Guide CloneSpecificDeep() => new()
    {
        RawCylinderPoints = RawCylinderPoints.ConvertAll(point => point.CloneDeeply()),
        OffsetCylinderPoints = OffsetCylinderPoints.ConvertAll(point => point.CloneDeeply()),
    };

    public Pb.Specifics.Guide ToProtobuf() => new()
    {
        RawCylinderPoints = { RawCylinderPoints.Select(point => point.ToProtobuf()) },
        OffsetCylinderPoints = { OffsetCylinderPoints.Select(point => point.ToProtobuf()) },
    };

    public void FromProtobuf(Pb.Specifics.Guide serialized)
    {
        // Both lists are replaced, not appended to.
        RawCylinderPoints = [.. serialized.RawCylinderPoints.Select(point => new CylinderPoint().From(point))];
        OffsetCylinderPoints = [.. serialized.OffsetCylinderPoints.Select(point => new CylinderPoint().From(point))];
    }
}
