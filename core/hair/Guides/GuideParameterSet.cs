/*
 * Carries four fitting numbers between memory and protobuf exactly as stored, without range
 * checks. Both conversions list the properties by hand, so a new one has to be added to each or
 * its value is lost on saving or loading.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>How a guide was fitted to the head; carried and saved, never interpreted.</summary>
public sealed class GuideParameterSet : PlainData<GuideParameterSet>, IProtobufConvertibleObject<Pb.Specifics.GuideParameterSet>
{
    public float Height { get; set; }
    public float Offset { get; set; }
    public float FrontFitness { get; set; }
    public float SideFitness { get; set; }

    public Pb.Specifics.GuideParameterSet ToProtobuf() =>
        new() { Height = Height, Offset = Offset, FrontFitness = FrontFitness, SideFitness = SideFitness };

    public void FromProtobuf(Pb.Specifics.GuideParameterSet serialized)
    {
        Height = serialized.Height;
        Offset = serialized.Offset;
        FrontFitness = serialized.FrontFitness;
        SideFitness = serialized.SideFitness;
    }
}
