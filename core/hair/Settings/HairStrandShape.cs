/*
 * Holds a strand's optional shape values and carries them to and from a protobuf message, for
 * derived types to build on. Null has to survive both directions, since 0 is an override of its
 * own: a TwistAmplitude of 0 is written as 0, not as absent.
 */
using KelvoCore.Protobuf.Specifics;
using static KelvoCore.Common.SpecificTypes.DocumentConversion;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A strand's overrides of its group's <see cref="HairGroupShape{TSelf}"/>; null leaves a value to the group.</summary>
public abstract class HairStrandShape<TSelf> : PlainData<TSelf> where TSelf : HairStrandShape<TSelf>
{
    // These two multiply the group's values; the others replace them.
    public float? WidthScale { get; set; }
    public float? ThicknessScale { get; set; }

    public float? TwistAmplitude { get; set; }
    public float? TwistDistortion { get; set; }
    public int? DivisionCount { get; set; }
    public CrossSection? CrossSection { get; set; }
    public string? HairWidthCurveId { get; set; }

    private protected T WithShape<T>(T message) where T : IHairStrandShapeMessage
    {
        message.WidthScale = WidthScale;
        message.ThicknessScale = ThicknessScale;
        message.TwistAmplitude = TwistAmplitude;
        message.TwistDistortion = TwistDistortion;
        message.DivisionCount = DivisionCount;
        // ReadShape refuses a message without this field, so "no override" has to travel inside it
        // and not as its absence.
        message.CrossSection = CrossSection.ToOptionalProtobuf();
        message.HairWidthCurveId = HairWidthCurveId;
        return message;
    }

    private protected void ReadShape(IHairStrandShapeMessage serialized)
    {
        WidthScale = serialized.WidthScale;
        ThicknessScale = serialized.ThicknessScale;
        TwistAmplitude = serialized.TwistAmplitude;
        TwistDistortion = serialized.TwistDistortion;
        DivisionCount = serialized.DivisionCount;
        // The other values may be missing and become null; here the field must be there, and its
        // content decides between null and a cross section.
        CrossSection = (serialized.CrossSection ?? throw MissingField(this, "cross_section")).ToOptionalObject();
        HairWidthCurveId = serialized.HairWidthCurveId;
    }
}
