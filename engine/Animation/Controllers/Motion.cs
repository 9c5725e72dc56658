namespace Kelvo.Engine.Animation;

/// <summary>What a state plays: one clip, none, or a blend of several. Its progress is counted in lengths.</summary>
internal abstract class Motion
{
    public abstract IEnumerable<AnimationClip> Clips { get; }

    /// <summary>Sorts the tracks by the controller's channels, which are known only once all clips have been read.</summary>
    public abstract void Bind(Channel[] channels);

    /// <summary>The length in seconds; without a clip, or with a still one of no length, it is one second.</summary>
    public abstract float LengthFor(float[] parameters);

    /// <summary>Replaces <paramref name="value"/> by that of a channel of the controller, if it drives that.</summary>
    public abstract bool TrySample(int slot, double progress, float[] parameters, ref Vector4 value);
}

/// <summary>A motion of one clip; without one it drives nothing.</summary>
internal sealed class ClipMotion(AnimationClip? clip) : Motion
{
    private Track?[] tracks = [];

    public override IEnumerable<AnimationClip> Clips => clip is null ? [] : [clip];

    public override void Bind(Channel[] channels)
    {
        var own = clip?.Tracks ?? [];
        var drivesBody = own.Any(track => track.Channel is BoneChannel or HipsChannel);
        var drivesFace = drivesBody || own.Any(track => track.Channel is ExpressionChannel);
        tracks = Array.ConvertAll(channels, channel => Array.Find(own, track => track.Channel == channel) ?? channel switch
        {
            BoneChannel or HipsChannel when drivesBody => Track.AtRest(channel),
            ExpressionChannel when drivesFace => Track.AtRest(channel),
            _ => null,
        });
    }

    public override float LengthFor(float[] parameters) => clip is { Length: > 0 } ? clip.Length : 1;

    public override bool TrySample(int slot, double progress, float[] parameters, ref Vector4 value)
    {
        if (tracks[slot] is not { } track)
            return false;

        value = track.Sample((float)(clip!.Loops ? progress - Math.Floor(progress) : Math.Min(progress, 1)) * clip.Length);
        return true;
    }
}
