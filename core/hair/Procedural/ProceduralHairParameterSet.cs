/*
 * Holds what a single generated strand changes in its group's settings, with the shape overrides
 * in a nested object, and converts both to and from protobuf. ResolvedStrand.Of reads them and
 * takes the group's value where an override is null.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A generated strand's overrides of its group's settings.</summary>
public sealed class ProceduralHairParameterSet
    : HairStrandSettings<ProceduralHairHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.ProceduralHairParameterSet>
{
    public ProceduralHairParameterSet CloneSpecificDeep() => CopyInto(new ProceduralHairParameterSet());

    public Pb.Specifics.ProceduralHairParameterSet ToProtobuf() =>
        WithSettings(new Pb.Specifics.ProceduralHairParameterSet { HairParameterSet = HairParameterSet.ToProtobuf() });

    public void FromProtobuf(Pb.Specifics.ProceduralHairParameterSet serialized)
    {
        ReadSettings(serialized);
        // Replaces the nested shape, so overrides from an earlier read do not linger.
        HairParameterSet = new ProceduralHairHairParameterSet()
            .From(serialized.HairParameterSet, "ProceduralHairParameterSet.hair_parameter_set");
    }
}

/// <summary>A generated strand's overrides of its group's shape.</summary>
public sealed class ProceduralHairHairParameterSet
    : HairStrandShape<ProceduralHairHairParameterSet>, IProtobufConvertibleObject<Pb.Specifics.ProceduralHairHairParameterSet>
{
    /// <summary>
    /// No property is declared here, unlike in the brush counterpart with its offsets; all the
    /// content comes from HairStrandShape.
    /// </summary>
    public Pb.Specifics.ProceduralHairHairParameterSet ToProtobuf() =>
        WithShape(new Pb.Specifics.ProceduralHairHairParameterSet());

    public void FromProtobuf(Pb.Specifics.ProceduralHairHairParameterSet serialized) => ReadShape(serialized);
}
