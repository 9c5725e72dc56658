using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>An eye moves by the output for a target so many degrees aside as the input range says, and no further.</summary>
public readonly record struct DegreeMap(float InputRange, float Output)
{
    public float Map(float degrees) => InputRange > 0 ? MathUtil.Clamp01(degrees / InputRange) * Output : 0;
}

/// <summary>Moves an avatar's eyes as its maker has set it up: drawn eyes move far less than real ones.</summary>
public abstract class LookAtApplier : Component, IEyeRig
{
    [Setting]
    public DegreeMap HorizontalOuter { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap HorizontalInner { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap VerticalDown { get; set; } = new(90, 10);

    [Setting]
    public DegreeMap VerticalUp { get; set; } = new(90, 10);

    /// <summary>Looks at what lies so many degrees to the right of the head, and above it.</summary>
    public abstract void Apply(float yaw, float pitch);

    public abstract void Follow(ref Quaternion left, ref Quaternion right);

    /// <summary>The degrees by which a direction points to the right of +Z, and above it.</summary>
    internal static (float Yaw, float Pitch) AnglesOf(Vector3 towards) => (
        MathF.Atan2(towards.X, towards.Z) * MathUtil.RadiansToDegrees,
        MathF.Atan2(towards.Y, float.Hypot(towards.X, towards.Z)) * MathUtil.RadiansToDegrees);

    private protected static (float Yaw, float Pitch) AnglesOf(Quaternion turn) =>
        AnglesOf(Vector3.Transform(Vector3.UnitZ, turn));
}
