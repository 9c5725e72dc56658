using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Engine.Animation;

/// <summary>Where a humanoid looks, on top of its clips. All weights run from 0 to 1.</summary>
/// <param name="Position">In the world.</param>
/// <param name="Weight">Scales the three others.</param>
/// <param name="BodyWeight">The share of the turn that the spine takes.</param>
/// <param name="HeadWeight">The share of what is then left that neck and head take.</param>
/// <param name="EyesWeight">The same for the eyes, which never turn further than eyes can.</param>
/// <param name="Clamp">
/// The share of a half turn that is out of reach: at 0.5 the head turns 90 degrees from where its clip has it.
/// </param>
public readonly record struct LookAtGoal(
    Vector3 Position, float Weight = 1, float BodyWeight = 0, float HeadWeight = 1, float EyesWeight = 1, float Clamp = 0.5f)
{
    internal const float EyeLimit = 15;

    /// <summary>
    /// From this angle on the look lets go, so that it does not flip over when the goal passes behind the back.
    /// </summary>
    private const float LettingGoAngle = 140;

    /// <summary>Turns body and head; the turns of the eyes in the head are only worked out.</summary>
    internal void Apply(HumanoidAvatar avatar, SceneObject?[] bones, ref Quaternion leftEye, ref Quaternion rightEye)
    {
        if (bones[(int)Head] is not { IsAlive: true } head || !MathUtil.IsFinite(Position))
            return;

        var eyes = bones[(int)LeftEye] is { } left && bones[(int)RightEye] is { } right
            ? (left.Transform.Position + right.Transform.Position) / 2
            : head.Transform.Position;
        var facing = avatar.Facing(Head, head);
        var forward = Vector3.Transform(Vector3.UnitZ, facing);
        var wanted = Position - eyes;
        var weight = MathUtil.Clamp01(Weight)
            * MathUtil.Clamp01((180 - MathUtil.Angle(forward, wanted)) / (180 - LettingGoAngle));
        var turn = Limited(
            facing * TurnInHead(facing, wanted) * Quaternion.Conjugate(facing), 180 * (1 - MathUtil.Clamp01(Clamp)));

        var byBody = weight * MathUtil.Clamp01(BodyWeight);
        Spread(turn, byBody, bones, [Spine, Chest, UpperChest]);
        Spread(turn, (weight - byBody) * MathUtil.Clamp01(HeadWeight), bones, [Neck, Head]);

        // The eyes take over from wherever the clip has them glance.
        var gaze = Limited(TurnInHead(avatar.Facing(Head, head), wanted), EyeLimit);
        var byEyes = weight * MathUtil.Clamp01(EyesWeight);
        leftEye = Quaternion.Slerp(leftEye, gaze, byEyes);
        rightEye = Quaternion.Slerp(rightEye, gaze, byEyes);
    }

    /// <summary>Turns sideways and then up or down, as a neck does; the shortest arc would tilt the head.</summary>
    private static Quaternion TurnInHead(Quaternion facing, Vector3 direction) =>
        MathUtil.LookRotation(Vector3.Transform(direction, Quaternion.Conjugate(facing)), Vector3.UnitY);

    private static Quaternion Limited(Quaternion turn, float degrees) =>
        MathUtil.Angle(Quaternion.Identity, turn) is var angle && angle > degrees
            ? Quaternion.Slerp(Quaternion.Identity, turn, degrees / angle)
            : turn;

    /// <summary>Gives each bone of a chain an equal part of a share of a turn in the world.</summary>
    private static void Spread(Quaternion turn, float share, SceneObject?[] bones, ReadOnlySpan<HumanBone> chain)
    {
        var count = 0;
        foreach (var bone in chain)
            count += bones[(int)bone].Exists() ? 1 : 0;

        foreach (var bone in chain)
        {
            if (share > 0 && bones[(int)bone] is { IsAlive: true } played)
                played.Transform.Rotation =
                    Quaternion.Slerp(Quaternion.Identity, turn, share / count) * played.Transform.Rotation;
        }
    }
}
