using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>An eye turns by the output for a target at the end of the input range, and no further; both in degrees.</summary>
public readonly record struct DegreeMap(float InputRange, float Output)
{
    public float Map(float degrees) => InputRange > 0 ? MathUtil.Clamp01(degrees / InputRange) * Output : 0;
}

/// <summary>An eye's bone, and its local rotation when it looks straight ahead.</summary>
public sealed class EyeBone
{
    [Setting]
    public SceneObject? Bone { get => field.OrNull(); set; }

    [Setting]
    public Quaternion Rest { get; set; } = Quaternion.Identity;

    /// <summary>Takes the bone as it stands for its rest.</summary>
    public static EyeBone Of(SceneObject? bone) => new() { Bone = bone, Rest = bone?.Transform.LocalRotation ?? Quaternion.Identity };

    internal void Turn(float yaw, float pitch) => Bone?.Transform.LocalRotation = MathUtil.Euler(-pitch, yaw, 0) * Rest;
}

/// <summary>Turns the eye bones of a normalised avatar; drawn eyes move far less than real ones, and less towards the nose.</summary>
public sealed class LookAtBoneApplier : Component
{
    [Setting]
    public EyeBone LeftEye { get; set; } = new();

    [Setting]
    public EyeBone RightEye { get; set; } = new();

    [Setting]
    public DegreeMap HorizontalOuter { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap HorizontalInner { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap VerticalDown { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap VerticalUp { get; set; } = new(90, 10);

    /// <summary>Looks at what lies so many degrees to the right of the head, and above it.</summary>
    public void Apply(float yaw, float pitch)
    {
        var up = VerticalUp.Map(pitch) - VerticalDown.Map(-pitch);
        LeftEye.Turn(HorizontalInner.Map(yaw) - HorizontalOuter.Map(-yaw), up);
        RightEye.Turn(HorizontalOuter.Map(yaw) - HorizontalInner.Map(-yaw), up);
    }
}
