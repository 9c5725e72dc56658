/*
 * Keeps the numbers that describe a generated form and moves them unchanged between memory and
 * protobuf. The strands themselves are stored in ProceduralHairGroup with their control points, so
 * editing a value here alone does not reshape any hair. ProceduralHairGroupParameterSet owns this
 * object and clones, saves and loads it along with the group's other settings.
 */
namespace KelvoCore.Common.SpecificTypes;

/// <summary>The form that a group's strands were generated from; carried and saved, never interpreted.</summary>
public sealed class ProceduralFormParameterSet
    : PlainData<ProceduralFormParameterSet>, IProtobufConvertibleObject<Pb.Specifics.ProceduralFormParameterSet>
{
    public float Length { get; set; }
    public float AngleFrom { get; set; }
    public float AngleWidth { get; set; }
    public float UvCenterX { get; set; }
    public float UvCenterY { get; set; }
    /// <summary>
    /// Not the number of strands in the group, which is the size of ProceduralHairGroup.Children.
    /// Setting this from 10 to 20 adds no strand.
    /// </summary>
    public int HairCount { get; set; }
    public float GrowFrom { get; set; }
    public float ThicknessJitterAmplitude { get; set; }
    public float ThicknessJitterFrequency { get; set; }
    public float ThicknessJitterShift { get; set; }
    public float PartingLength { get; set; }
    public float PartingAngle { get; set; }
    public float PartingBias { get; set; }
    public float TipsCurliness { get; set; }
    public float FlowDirection { get; set; }
    public float FlowConvergence { get; set; }
    public float FlowCurvePointDiff { get; set; }
    public float FlowCurvePointT { get; set; }

    /// <summary>
    /// The properties are matched by hand. One left out here would be saved as its protobuf
    /// default, and one left out of FromProtobuf would stay 0 in a newly loaded object.
    /// </summary>
    public Pb.Specifics.ProceduralFormParameterSet ToProtobuf() => new()
    {
        Length = Length,
        AngleFrom = AngleFrom,
        AngleWidth = AngleWidth,
        UvCenterX = UvCenterX,
        UvCenterY = UvCenterY,
        HairCount = HairCount,
        GrowFrom = GrowFrom,
        ThicknessJitterAmplitude = ThicknessJitterAmplitude,
        ThicknessJitterFrequency = ThicknessJitterFrequency,
        ThicknessJitterShift = ThicknessJitterShift,
        PartingLength = PartingLength,
        PartingAngle = PartingAngle,
        PartingBias = PartingBias,
        TipsCurliness = TipsCurliness,
        FlowDirection = FlowDirection,
        FlowConvergence = FlowConvergence,
        FlowCurvePointDiff = FlowCurvePointDiff,
        FlowCurvePointT = FlowCurvePointT,
    };

    /// <summary>
    /// Overwrites every property, so nothing of an earlier state remains. Values are neither
    /// clamped nor checked: a negative HairCount would be kept and written back as it is.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.ProceduralFormParameterSet serialized)
    {
        Length = serialized.Length;
        AngleFrom = serialized.AngleFrom;
        AngleWidth = serialized.AngleWidth;
        UvCenterX = serialized.UvCenterX;
        UvCenterY = serialized.UvCenterY;
        HairCount = serialized.HairCount;
        GrowFrom = serialized.GrowFrom;
        ThicknessJitterAmplitude = serialized.ThicknessJitterAmplitude;
        ThicknessJitterFrequency = serialized.ThicknessJitterFrequency;
        ThicknessJitterShift = serialized.ThicknessJitterShift;
        PartingLength = serialized.PartingLength;
        PartingAngle = serialized.PartingAngle;
        PartingBias = serialized.PartingBias;
        TipsCurliness = serialized.TipsCurliness;
        FlowDirection = serialized.FlowDirection;
        FlowConvergence = serialized.FlowConvergence;
        FlowCurvePointDiff = serialized.FlowCurvePointDiff;
        FlowCurvePointT = serialized.FlowCurvePointT;
    }
}
