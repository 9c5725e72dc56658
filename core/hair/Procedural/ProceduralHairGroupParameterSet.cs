/*
 * Holds a procedural group's settings: the values its strands fall back on, with a nested shape,
 * and the form they were generated from. Both nested objects convert themselves, and the generic
 * bases handle the remaining fields.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The settings of a procedural hair group.</summary>
public sealed class ProceduralHairGroupParameterSet : HairGroupSettings<ProceduralHairGroupHairParameterSet>,
    IProtobufConvertibleObject<Pb.Specifics.ProceduralHairGroupParameterSet>
{
    public ProceduralFormParameterSet ProceduralFormParameterSet { get; set; } = null!;

    /// <summary>
    /// The form is cloned here because the base HairGroupSettings also serves brush groups, which
    /// have no form. CopyInto then adds the inherited settings to the new object.
    /// </summary>
    public ProceduralHairGroupParameterSet CloneSpecificDeep() => CopyInto(new ProceduralHairGroupParameterSet
    {
        ProceduralFormParameterSet = ProceduralFormParameterSet.CloneSpecificDeep(),
    });

    public Pb.Specifics.ProceduralHairGroupParameterSet ToProtobuf() =>
        WithSettings(new Pb.Specifics.ProceduralHairGroupParameterSet
        {
            HairParameterSet = HairParameterSet.ToProtobuf(),
            ProceduralFormParameterSet = ProceduralFormParameterSet.ToProtobuf(),
        });

    public void FromProtobuf(Pb.Specifics.ProceduralHairGroupParameterSet serialized)
    {
        ReadSettings(serialized);
        HairParameterSet = new ProceduralHairGroupHairParameterSet()
            .From(serialized.HairParameterSet, "ProceduralHairGroupParameterSet.hair_parameter_set");
        // Form and shape are separate nested messages, and each is read into a new object.
        ProceduralFormParameterSet = new ProceduralFormParameterSet()
            .From(serialized.ProceduralFormParameterSet, "ProceduralHairGroupParameterSet.procedural_form_parameter_set");
    }
}

/// <summary>The shape of a procedural hair group's strands.</summary>
public sealed class ProceduralHairGroupHairParameterSet : HairGroupShape<ProceduralHairGroupHairParameterSet>,
    IProtobufConvertibleObject<Pb.Specifics.ProceduralHairGroupHairParameterSet>
{
    /// <summary>
    /// This shape adds no properties to HairGroupShape, so an empty message is handed to WithShape
    /// to be filled. Brush groups add their position offsets at this point.
    /// </summary>
    public Pb.Specifics.ProceduralHairGroupHairParameterSet ToProtobuf() =>
        WithShape(new Pb.Specifics.ProceduralHairGroupHairParameterSet());

    public void FromProtobuf(Pb.Specifics.ProceduralHairGroupHairParameterSet serialized) => ReadShape(serialized);
}
