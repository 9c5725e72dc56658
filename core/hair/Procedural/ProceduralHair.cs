/*
 * Joins a generated strand's stored centre line to its own settings, and clones and converts the
 * two together.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A generated strand.</summary>
public sealed class ProceduralHair : HairStrand, IProtobufConvertibleObject<Pb.Specifics.ProceduralHair>
{
    public ProceduralHairParameterSet ParameterSet { get; set; } = null!;

    /// <summary>
    /// The settings are cloned here because HairStrand.CopyInto, shared by strand types, fills in
    /// only the id, the transfer info and a new control point list.
    /// </summary>
    public ProceduralHair CloneSpecificDeep() => CopyInto(new ProceduralHair { ParameterSet = ParameterSet.CloneSpecificDeep() });

    public Pb.Specifics.ProceduralHair ToProtobuf() => WithIdentity(new Pb.Specifics.ProceduralHair
    {
        ParameterSet = ParameterSet.ToProtobuf(),
        ControlPoints = { WriteControlPoints() },
    });

    public void FromProtobuf(Pb.Specifics.ProceduralHair serialized)
    {
        ReadIdentity(serialized);
        ParameterSet = new ProceduralHairParameterSet().From(serialized.ParameterSet, "ProceduralHair.parameter_set");
        ReadControlPoints(serialized.ControlPoints);
    }
}
