namespace Kelvo.Engine.Animation;

/// <summary>The keys of one channel in one clip. Before the first key and after the last, the value stands still.</summary>
internal sealed class Track(Channel channel, float[] times, Vector4[] values, bool eases)
{
    public Channel Channel => channel;

    public bool IsStill => values.Length == 1;

    public static Track AtRest(Channel channel) => new(channel, [0], [channel.Rest], eases: false);

    public Vector4 Sample(float time)
    {
        if (time >= times[^1])
            return values[^1];

        if (time <= times[0])
            return values[0];

        var (before, after) = (0, times.Length - 1);
        while (after - before > 1)
        {
            var middle = (before + after) / 2;
            (before, after) = times[middle] <= time ? (middle, after) : (before, middle);
        }

        var share = (time - times[before]) / (times[after] - times[before]);
        return channel.Blend(values[before], values[after], eases ? MathUtil.SmoothStep(share) : share);
    }
}
