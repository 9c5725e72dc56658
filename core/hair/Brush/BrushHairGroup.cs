/*
 * Keeps the strands in grouplets by id, under settings for the whole group. ResolveStrands
 * flattens them for use, while cloning and conversion go down through settings, grouplets and
 * guide.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>Hand-drawn strands that share their settings.</summary>
public sealed class BrushHairGroup : HairGroup, IProtobufConvertibleObject<Pb.Specifics.BrushHairGroup>
{
    public BrushHairGroupParameterSet ParameterSet { get; set; } = null!;
    public OrderedDictionary<string, BrushHairGrouplet> Children { get; set; } = null!;

    public override string MaterialId => ParameterSet.MaterialId;

    /// <summary>
    /// Evaluated lazily: each enumeration resolves the strands anew, grouplet by grouplet, pairing
    /// a strand's own settings with those that the group has at that moment.
    /// </summary>
    public override IEnumerable<ResolvedStrand> ResolveStrands() =>
        Children.Values.SelectMany(grouplet => grouplet.Strands)
            .Select(hair => ResolvedStrand.Of(hair, hair.ParameterSet, ParameterSet));

    public BrushHairGroup CloneSpecificDeep()
    {
        // The shallow copy brings over the inherited members too, but shares the objects they
        // refer to. Any mutable member added later needs its own deep copy below, or edits to the
        // clone would reach the source.
        var copy = (BrushHairGroup)MemberwiseClone();
        copy.ParameterSet = ParameterSet.CloneSpecificDeep();
        copy.Children = Children.MapValues(grouplet => grouplet.CloneSpecificDeep());
        copy.Guide = Guide.CloneSpecificDeep();
        return copy;
    }

    public Pb.Specifics.BrushHairGroup ToProtobuf() => WithIdentity(new Pb.Specifics.BrushHairGroup
    {
        TransformId = TransformId,
        ParameterSet = ParameterSet.ToProtobuf(),
        Children = { Children.Values.Select(grouplet => grouplet.ToProtobuf()) },
        Guide = Guide.ToProtobuf(),
    });

    public void FromProtobuf(Pb.Specifics.BrushHairGroup serialized)
    {
        ReadIdentity(serialized);
        TransformId = serialized.TransformId;
        ParameterSet = new BrushHairGroupParameterSet().From(serialized.ParameterSet, "BrushHairGroup.parameter_set");
        // Starts from a new dictionary, as the property may still be null, and no earlier grouplet
        // may remain. The message lists grouplets without their keys.
        Children = new(serialized.Children.Count);
        Children.ReadById(serialized.Children);
        Guide = new Guide().From(serialized.Guide, "BrushHairGroup.guide");
    }
}
