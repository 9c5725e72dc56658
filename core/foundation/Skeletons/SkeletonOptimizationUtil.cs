using KelvoCore.Common.Types;
using KelvoCore.Plugin;

namespace KelvoCore.Common.Algorithm;

/// <summary>Removes unwanted bones from a skeleton; their children move up into their place and stay where they were.</summary>
public static class SkeletonOptimizationUtil
{
    /// <summary>A pruned copy. Rejecting the root removes the whole tree.</summary>
    /// <exception cref="ArgumentException">A bone would get two children of one id.</exception>
    public static Skeleton Optimize(Skeleton skeleton, Func<string, bool> preservePredicate)
    {
        var copy = skeleton.CloneDeep();
        OptimizeSkeletonAux(copy, preservePredicate);
        return copy;
    }

    public static void OptimizeSkeletonAux(Skeleton skeleton, Func<string, bool> preservePredicate)
    {
        if (skeleton.HasRootBone && preservePredicate(skeleton.RootBone.Id))
            PruneBone(skeleton.RootBone, preservePredicate);
        else
            skeleton.RootBone = null;
    }

    /// <summary>Prunes below <paramref name="bone"/>, in place.</summary>
    public static void PruneBone(Bone bone, Func<string, bool> preservePredicate)
    {
        // A chain collapses one level a pass, each with a decomposition of its own.
        bool grandchildRemounted;
        do
            grandchildRemounted = ReplaceRejectedChildren(bone, preservePredicate);
        while (grandchildRemounted);

        foreach (var child in bone.Children.Values)
            PruneBone(child, preservePredicate);
    }

    private static bool ReplaceRejectedChildren(Bone bone, Func<string, bool> preservePredicate)
    {
        var grandchildRemounted = false;
        var children = new OrderedDictionary<string, Bone>();
        foreach (var child in bone.Children.Values)
        {
            if (preservePredicate(child.Id))
            {
                children.Add(child.Id, child);
                continue;
            }

            foreach (var grandchild in child.Children.Values)
            {
                var combined = grandchild.Transform.GetLocalToWorld() * child.Transform.GetLocalToWorld();
                MatrixUtil.DecomposeTRS(combined, out var position, out var rotation, out var scale);
                grandchild.Transform = new Transform(position, rotation, scale);
                children.Add(grandchild.Id, grandchild);
                grandchildRemounted = true;
            }
        }

        bone.Children = children;
        return grandchildRemounted;
    }
}
