using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Editing;

/// <summary>The bones that swing a group of strands: a skeleton's root, and from there always the first child.</summary>
internal sealed class HairChain
{
    public HairChain(Skeleton skeleton, IReadOnlyList<Vector3> joints)
    {
        Joints = joints;
        var localToWorld = Matrix4x4.Identity;
        for (var bone = skeleton.RootBone; bone is not null; bone = bone.Children.Values.FirstOrDefault())
        {
            localToWorld = bone.Transform.GetLocalToWorld() * localToWorld;
            BoneIds.Add(bone.Id);
            Bindposes.Add(MathUtil.Inverse(localToWorld));
        }
    }

    public IReadOnlyList<Vector3> Joints { get; }
    public List<string> BoneIds { get; } = [];
    public List<Matrix4x4> Bindposes { get; } = [];
}
