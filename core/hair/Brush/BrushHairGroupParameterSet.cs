/*
 * Holds what a brush hair group sets for its strands, as an outer settings object with a nested
 * shape object, and converts both to and from protobuf messages. The outer type calls the nested
 * one's ToProtobuf and FromProtobuf, while the fields handled by the generic bases pass through
 * WithSettings, ReadSettings, WithShape and ReadShape. A property added here has to be added by
 * hand in both directions.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The settings of a brush hair group.</summary>
public sealed class BrushHairGroupParameterSet
    : HairGroupSettings<BrushHairGroupHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.BrushHairGroupParameterSet>
{
    public BrushHairGroupParameterSet CloneSpecificDeep() => CopyInto(new BrushHairGroupParameterSet());

    public Pb.Specifics.BrushHairGroupParameterSet ToProtobuf() =>
        WithSettings(new Pb.Specifics.BrushHairGroupParameterSet { HairParameterSet = HairParameterSet.ToProtobuf() });

    public void FromProtobuf(Pb.Specifics.BrushHairGroupParameterSet serialized)
    {
        ReadSettings(serialized);
        // Reading puts a new shape object in place, so a reference to the earlier one keeps its
        // old values.
        HairParameterSet = new BrushHairGroupHairParameterSet()
            .From(serialized.HairParameterSet, "BrushHairGroupParameterSet.hair_parameter_set");
    }
}

/// <summary>The shape of a brush hair group's strands; the offsets are carried and saved, never interpreted.</summary>
public sealed class BrushHairGroupHairParameterSet
    : HairGroupShape<BrushHairGroupHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.BrushHairGroupHairParameterSet>
{
    /// <summary>
    /// The group's offsets are plain floats, while a strand's own offsets are nullable.
    /// </summary>
    public float PositionOffsetX { get; set; }
    public float PositionOffsetY { get; set; }

    public Pb.Specifics.BrushHairGroupHairParameterSet ToProtobuf() => WithShape(new Pb.Specifics.BrushHairGroupHairParameterSet
    {
        PositionOffsetX = PositionOffsetX,
        PositionOffsetY = PositionOffsetY,
    });

    public void FromProtobuf(Pb.Specifics.BrushHairGroupHairParameterSet serialized)
    {
        PositionOffsetX = serialized.PositionOffsetX;
        PositionOffsetY = serialized.PositionOffsetY;
        ReadShape(serialized);
    }
}
