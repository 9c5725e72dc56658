namespace KelvoCore.Common.SpecificTypes;

/// <summary>One strand of hair. Its id is unique among all presets that can be worn together.</summary>
public abstract class HairStrand : Element
{
    /// <summary>The centre line from root to tip; fewer than two points give no mesh.</summary>
    public List<ControlPoint> ControlPoints { get; set; } = null!;

    private protected T CopyInto<T>(T copy) where T : HairStrand
    {
        copy.Id = Id;
        copy.TransferElementInfo = TransferElementInfo;
        copy.ControlPoints = [.. ControlPoints];
        return copy;
    }

    private protected IEnumerable<Pb.Specifics.ControlPoint> WriteControlPoints() =>
        ControlPoints.Select(point => point.ToProtobuf());

    private protected void ReadControlPoints(IEnumerable<Pb.Specifics.ControlPoint> serialized) =>
        ControlPoints = [.. serialized.Select(Read<ControlPoint, Pb.Specifics.ControlPoint>)];
}
