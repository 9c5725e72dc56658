using KelvoCore.Protobuf.Specifics;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The shape that the strands of a group have unless they override it.</summary>
public abstract class HairGroupShape<TSelf> : PlainData<TSelf> where TSelf : HairGroupShape<TSelf>
{
    public float WidthScale { get; set; }
    public float ThicknessScale { get; set; }

    /// <summary>Whole turns about the centre line from root to tip.</summary>
    public float TwistAmplitude { get; set; }

    /// <summary>Bends the twist along the strand; 0 lets it grow evenly.</summary>
    public float TwistDistortion { get; set; }

    /// <summary>Samples for each 0.2 metres of a strand's length.</summary>
    public int DivisionCount { get; set; }

    public CrossSection CrossSection { get; set; }

    /// <summary>The curve element that gives a factor on width and thickness from root (0) to tip (1).</summary>
    public string HairWidthCurveId { get; set; } = null!;

    private protected T WithShape<T>(T message) where T : IHairGroupShapeMessage
    {
        message.WidthScale = WidthScale;
        message.ThicknessScale = ThicknessScale;
        message.TwistAmplitude = TwistAmplitude;
        message.TwistDistortion = TwistDistortion;
        message.DivisionCount = DivisionCount;
        message.CrossSection = CrossSection.ToProtobuf();
        message.HairWidthCurveId = HairWidthCurveId;
        return message;
    }

    private protected void ReadShape(IHairGroupShapeMessage serialized)
    {
        WidthScale = serialized.WidthScale;
        ThicknessScale = serialized.ThicknessScale;
        TwistAmplitude = serialized.TwistAmplitude;
        TwistDistortion = serialized.TwistDistortion;
        DivisionCount = serialized.DivisionCount;
        CrossSection = serialized.CrossSection.ToObject();
        HairWidthCurveId = serialized.HairWidthCurveId;
    }
}
