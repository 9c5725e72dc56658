using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>An eye's bone, and its local rotation when it looks straight ahead.</summary>
public sealed class EyeBone
{
    [Setting]
    public SceneObject? Bone { get => field.OrNull(); set; }

    [Setting]
    public Quaternion Rest { get; set; } = Quaternion.Identity;

    /// <summary>Takes the bone as it stands for its rest.</summary>
    public static EyeBone Of(SceneObject? bone) =>
        new() { Bone = bone, Rest = bone?.Transform.LocalRotation ?? Quaternion.Identity };

    internal void Turn(float yaw, float pitch) => Bone?.Transform.LocalRotation = MathUtil.Euler(-pitch, yaw, 0) * Rest;
}

/// <summary>Turns the eye bones of a normalised avatar; its maps give degrees.</summary>
public sealed class LookAtBoneApplier : LookAtApplier
{
    [Setting]
    public EyeBone LeftEye { get; set; } = new();

    [Setting]
    public EyeBone RightEye { get; set; } = new();

    public override void Apply(float yaw, float pitch)
    {
        var up = VerticalUp.Map(pitch) - VerticalDown.Map(-pitch);
        LeftEye.Turn(HorizontalInner.Map(yaw) - HorizontalOuter.Map(-yaw), up);
        RightEye.Turn(HorizontalOuter.Map(yaw) - HorizontalInner.Map(-yaw), up);
    }

    /// <summary>An animator's turn stands as far as the maps reach: beyond, an iris would leave its eye.</summary>
    public override void Follow(ref Quaternion left, ref Quaternion right)
    {
        left = Limited(left, HorizontalOuter, HorizontalInner);
        right = Limited(right, HorizontalInner, HorizontalOuter);
    }

    private Quaternion Limited(Quaternion turn, DegreeMap leftwards, DegreeMap rightwards)
    {
        static float Within(float degrees, DegreeMap below, DegreeMap above) =>
            Math.Clamp(degrees, -MathF.Abs(below.Output), MathF.Abs(above.Output));

        var (yaw, pitch) = AnglesOf(turn);
        return MathUtil.Euler(-Within(pitch, VerticalDown, VerticalUp), Within(yaw, leftwards, rightwards), 0);
    }
}
