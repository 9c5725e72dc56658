/*
 * Holds a generated group's strands by id, together with the settings and guide they share, and
 * clones, saves and loads them as one. For building, each strand's settings are laid over the
 * group's.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The strands that one procedural form gave. They are stored point by point and never generated again.</summary>
public sealed class ProceduralHairGroup : HairGroup, IProtobufConvertibleObject<Pb.Specifics.ProceduralHairGroup>
{
    public ProceduralHairGroupParameterSet ParameterSet { get; set; } = null!;
    public OrderedDictionary<string, ProceduralHair> Children { get; set; } = null!;

    public override string MaterialId => ParameterSet.MaterialId;

    /// <summary>
    /// Evaluated lazily: each enumeration resolves the strands again and sees changes made since
    /// the last one.
    /// </summary>
    public override IEnumerable<ResolvedStrand> ResolveStrands() =>
        Children.Values.Select(hair => ResolvedStrand.Of(hair, hair.ParameterSet, ParameterSet));

    public ProceduralHairGroup CloneSpecificDeep()
    {
        // The memberwise copy keeps the identity and TransformId. Settings, strands and guide are
        // mutable objects, so they are cloned one by one to keep the copy independent.
        var copy = (ProceduralHairGroup)MemberwiseClone();
        copy.ParameterSet = ParameterSet.CloneSpecificDeep();
        copy.Children = Children.MapValues(hair => hair.CloneSpecificDeep());
        copy.Guide = Guide.CloneSpecificDeep();
        return copy;
    }

    public Pb.Specifics.ProceduralHairGroup ToProtobuf() => WithIdentity(new Pb.Specifics.ProceduralHairGroup
    {
        TransformId = TransformId,
        ParameterSet = ParameterSet.ToProtobuf(),
        Children = { Children.Values.Select(hair => hair.ToProtobuf()) },
        Guide = Guide.ToProtobuf(),
    });

    public void FromProtobuf(Pb.Specifics.ProceduralHairGroup serialized)
    {
        ReadIdentity(serialized);
        TransformId = serialized.TransformId;
        ParameterSet = new ProceduralHairGroupParameterSet().From(serialized.ParameterSet, "ProceduralHairGroup.parameter_set");
        // Children has no default, so the dictionary has to exist before ReadById fills it.
        Children = new(serialized.Children.Count);
        Children.ReadById(serialized.Children);
        Guide = new Guide().From(serialized.Guide, "ProceduralHairGroup.guide");
    }
}
