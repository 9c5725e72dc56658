/*
 * Adds a strand's own settings to what the base class holds, and leaves identity and control
 * points to the inherited helpers, so cloning, writing and reading must each cover both.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>A hand-drawn strand.</summary>
public sealed class BrushHair : HairStrand, IProtobufConvertibleObject<Pb.Specifics.BrushHair>
{
    /// <summary>
    /// Null until an initializer or FromProtobuf sets it; cloning and writing need it.
    /// </summary>
    public BrushHairParameterSet ParameterSet { get; set; } = null!;

    public BrushHair CloneSpecificDeep() => CopyInto(new BrushHair { ParameterSet = ParameterSet.CloneSpecificDeep() });

    public Pb.Specifics.BrushHair ToProtobuf() => WithIdentity(new Pb.Specifics.BrushHair
    {
        ParameterSet = ParameterSet.ToProtobuf(),
        ControlPoints = { WriteControlPoints() },
    });

    public void FromProtobuf(Pb.Specifics.BrushHair serialized)
    {
        ReadIdentity(serialized);
        ParameterSet = new BrushHairParameterSet().From(serialized.ParameterSet, "BrushHair.parameter_set");
        ReadControlPoints(serialized.ControlPoints);
    }
}
