using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Engine.Animation;

/// <summary>The 55 bones of the VRM 0.x humanoid, each after the one it hangs on.</summary>
public enum HumanBone
{
    Hips, Spine, Chest, UpperChest, Neck, Head, LeftEye, RightEye, Jaw,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, LeftToes,
    RightUpperLeg, RightLowerLeg, RightFoot, RightToes,

    LeftShoulder, LeftUpperArm, LeftLowerArm, LeftHand,
    LeftThumbProximal, LeftThumbIntermediate, LeftThumbDistal,
    LeftIndexProximal, LeftIndexIntermediate, LeftIndexDistal,
    LeftMiddleProximal, LeftMiddleIntermediate, LeftMiddleDistal,
    LeftRingProximal, LeftRingIntermediate, LeftRingDistal,
    LeftLittleProximal, LeftLittleIntermediate, LeftLittleDistal,

    RightShoulder, RightUpperArm, RightLowerArm, RightHand,
    RightThumbProximal, RightThumbIntermediate, RightThumbDistal,
    RightIndexProximal, RightIndexIntermediate, RightIndexDistal,
    RightMiddleProximal, RightMiddleIntermediate, RightMiddleDistal,
    RightRingProximal, RightRingIntermediate, RightRingDistal,
    RightLittleProximal, RightLittleIntermediate, RightLittleDistal,
}

/// <summary>The names of the human bones and how they hang together.</summary>
public static class HumanBones
{
    public const int Count = (int)RightLittleDistal + 1;

    private static readonly HumanBone[] Bones = Enum.GetValues<HumanBone>();
    private static readonly Dictionary<string, HumanBone> ByName =
        Bones.ToDictionary(bone => bone.ToString(), StringComparer.OrdinalIgnoreCase);

    public static ReadOnlySpan<HumanBone> All => Bones;

    /// <summary>Reads a name in any case, with or without spaces: "leftIndexDistal", "Left Index Distal".</summary>
    public static bool TryParse(string name, out HumanBone bone) => ByName.TryGetValue(name.Replace(" ", ""), out bone);

    /// <summary>The bone above in a complete skeleton; none for the hips.</summary>
    public static HumanBone? Parent(this HumanBone bone) => bone switch
    {
        Hips => null,
        LeftUpperLeg or RightUpperLeg => Hips,
        LeftShoulder or RightShoulder => UpperChest,
        LeftEye or RightEye or Jaw => Head,
        LeftThumbProximal or LeftIndexProximal or LeftMiddleProximal or LeftRingProximal or LeftLittleProximal => LeftHand,
        RightThumbProximal or RightIndexProximal or RightMiddleProximal or RightRingProximal or RightLittleProximal => RightHand,
        _ => bone - 1,
    };
}
