/*
 * Holds what a single brush strand changes in its group's settings, again as an outer object with
 * a nested shape, and converts both to and from protobuf messages. ResolvedStrand.Of later lays
 * such settings over the group's.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A brush strand's overrides of its group's settings.</summary>
public sealed class BrushHairParameterSet
    : HairStrandSettings<BrushHairHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.BrushHairParameterSet>
{
    public BrushHairParameterSet CloneSpecificDeep() => CopyInto(new BrushHairParameterSet());

    public Pb.Specifics.BrushHairParameterSet ToProtobuf() =>
        WithSettings(new Pb.Specifics.BrushHairParameterSet { HairParameterSet = HairParameterSet.ToProtobuf() });

    public void FromProtobuf(Pb.Specifics.BrushHairParameterSet serialized)
    {
        ReadSettings(serialized);
        // The nested shape is always a new object, filled from the message's own nested part.
        HairParameterSet = new BrushHairHairParameterSet()
            .From(serialized.HairParameterSet, "BrushHairParameterSet.hair_parameter_set");
    }
}

/// <summary>A brush strand's overrides of its group's shape.</summary>
public sealed class BrushHairHairParameterSet
    : HairStrandShape<BrushHairHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.BrushHairHairParameterSet>
{
    /// <summary>
    /// Null means that the strand sets no offset, which is not the same as an offset of 0.
    /// ResolvedStrand.Of does not read the offsets.
    /// </summary>
    public float? PositionOffsetX { get; set; }
    public float? PositionOffsetY { get; set; }

    public Pb.Specifics.BrushHairHairParameterSet ToProtobuf() => WithShape(new Pb.Specifics.BrushHairHairParameterSet
    {
        PositionOffsetX = PositionOffsetX,
        PositionOffsetY = PositionOffsetY,
    });

    public void FromProtobuf(Pb.Specifics.BrushHairHairParameterSet serialized)
    {
        PositionOffsetX = serialized.PositionOffsetX;
        PositionOffsetY = serialized.PositionOffsetY;
        ReadShape(serialized);
    }
}
