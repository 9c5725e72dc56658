using Kelvo.Engine.Animation;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Builder.Scene;

namespace Kelvo;

/// <summary>
/// Where the watched bones were last seen: world position, world rotation and local scale. Both are live views.
/// </summary>
public sealed record SkeletonUpdateEventArgs(
    IReadOnlyDictionary<HumanBone, Transform> HumanoidSkeleton, IReadOnlyDictionary<string, Transform> Skeleton);

/// <summary>Notices when the bones of a built avatar move, come or go, without allocating anything.</summary>
internal sealed class SkeletonWatcher
{
    private readonly Dictionary<HumanBone, Transform> humanoidSkeleton = [];
    private readonly Dictionary<string, Transform> skeleton = [];

    public SkeletonWatcher() => LastSeen = new SkeletonUpdateEventArgs(humanoidSkeleton, skeleton);

    public SkeletonUpdateEventArgs LastSeen { get; }

    /// <summary>
    /// Looks at all human bones and those of <paramref name="boneIds"/>, and tells whether anything is different.
    /// </summary>
    public bool Check(SceneAvatarBuilder builder, HashSet<string> boneIds)
    {
        var changed = false;
        foreach (var bone in HumanBones.All)
            changed |= Note(humanoidSkeleton, bone, builder.GetHumanoidBoneTransform(bone));

        foreach (var id in boneIds)
            changed |= Note(skeleton, id, builder.GetBoneTransform(id));

        foreach (var (id, _) in skeleton)
            changed |= !boneIds.Contains(id) && skeleton.Remove(id);

        return changed;
    }

    private static bool Note<TKey>(Dictionary<TKey, Transform> seen, TKey bone, Transform? placement) where TKey : notnull
    {
        if (placement is not { } now)
            return seen.Remove(bone);

        var isSame = seen.TryGetValue(bone, out var before) && before.Equals(now);
        seen[bone] = now;
        return !isSame;
    }
}
