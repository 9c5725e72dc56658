namespace Kelvo.Engine.Animation;

/// <summary>
/// Blends the two motions between which a parameter lies. They share one progress, so a walk and a run of different lengths
/// put the same foot down at the same moment.
/// </summary>
internal sealed class BlendTree : Motion
{
    /// <summary>The share of its own speed below which the slowest gait slows down no further.</summary>
    private const float SlowestGait = 0.1f;

    private readonly int parameter;
    private readonly int? pace;
    private readonly (float At, float Speed, Motion Motion)[] points;
    private Channel[] channels = [];

    public BlendTree(int parameter, int? pace, (float At, float Speed, Motion Motion)[] points)
    {
        if (points.Length == 0 || points.Zip(points.Skip(1)).Any(pair => !(pair.First.At < pair.Second.At)))
            throw new InvalidDataException("A blend needs points in rising order.");
        if (points.Any(point => !(point.Speed > 0)))
            throw new InvalidDataException("The speeds of a blend's points must be above 0.");
        if (pace is not null && !(points[0].At > 0))
            throw new InvalidDataException("The points of a blend of gaits must lie above 0.");

        this.parameter = parameter;
        this.pace = pace;
        this.points = points;
    }

    public override IEnumerable<AnimationClip> Clips => points.SelectMany(point => point.Motion.Clips);

    public override void Bind(Channel[] channels)
    {
        this.channels = channels;
        foreach (var point in points)
            point.Motion.Bind(channels);
    }

    public override float LengthFor(float[] parameters)
    {
        var (index, share) = Locate(parameters);
        if (pace is not { } rate)
            return share > 0 ? float.Lerp(LengthOf(index), LengthOf(index + 1), share) : LengthOf(index);

        var stride = share > 0 ? float.Lerp(StrideOf(index), StrideOf(index + 1), share) : StrideOf(index);
        var speed = MathF.Max(parameters[parameter], points[0].At * SlowestGait);
        return stride / speed / (parameters[rate] > 0 ? parameters[rate] : 1);

        float StrideOf(int point) => points[point].At * LengthOf(point);

        float LengthOf(int point) => points[point].Motion.LengthFor(parameters) / points[point].Speed;
    }

    public override bool TrySample(int slot, double progress, float[] parameters, ref Vector4 value)
    {
        var (index, share) = Locate(parameters);
        var upper = value;
        var drives = points[index].Motion.TrySample(slot, progress, parameters, ref value);
        if (share == 0)
            return drives;

        drives |= points[index + 1].Motion.TrySample(slot, progress, parameters, ref upper);
        value = channels[slot].Blend(value, upper, share);
        return drives;
    }

    /// <summary>The last point at or below the parameter, and how far it is on the way to the next.</summary>
    private (int Index, float Share) Locate(float[] parameters)
    {
        var at = parameters[parameter];
        var index = 0;
        while (index + 1 < points.Length && points[index + 1].At <= at)
            index++;

        return index + 1 < points.Length && at > points[index].At
            ? (index, (at - points[index].At) / (points[index + 1].At - points[index].At))
            : (index, 0);
    }
}
