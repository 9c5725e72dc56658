using Kelvo.Content.Sources;

namespace Kelvo.Content.Assets;

/// <summary>
/// Makes the messages that describe a set of the art's bones: their trees, the humanoid and the sliders' poses.
/// </summary>
internal sealed class SkeletonMessages(IReadOnlyList<BoneArt> bones)
{
    public Vector3 PositionOf(string bone) => Find(bone).Position;

    /// <summary>The tree from a bone on, to be hung under that bone's parent.</summary>
    public Pb.SkeletonAsset Tree(string root) =>
        new() { Skeleton = new Pb.Skeleton { ParentBoneName = Find(root).Parent, RootBone = Branch(Find(root)) } };

    public Pb.Avatar Avatar(SkeletonArt skeleton, SlidersArt sliders)
    {
        var avatar = new Pb.Avatar();
        foreach (var bone in bones)
            avatar.SkeletonBoneMap[bone.Name] = Rest(bone);

        foreach (var (role, bone) in skeleton.Humanoid)
        {
            var human = char.ToUpperInvariant(role[0]) + role[1..];
            avatar.HumanBoneMap[human] = bone;

            // A bone that a slider turns must rest as the slider left it, or the animator would turn it back.
            if (sliders.Sliders.Values.Any(changes => changes.TryGetValue(bone, out var change) && change.LogRotation != default))
                avatar.HumanBoneTPoseResetMask.Add(human);
        }

        return avatar;
    }

    public Pb.BoneTransformPoseSet PoseSet(SlidersArt sliders)
    {
        var set = new Pb.BoneTransformPoseSet { InitialPose = new Pb.BoneTransformPose() };
        foreach (var bone in bones)
            set.InitialPose.BoneTransforms[bone.Name] = Rest(bone);

        foreach (var (key, changes) in sliders.Sliders)
        {
            var difference = set.BoneTransformPoseDifferences[key] = new Pb.BoneTransformPoseDifference();
            foreach (var (bone, change) in changes)
            {
                difference.BoneTransformDifferences[Find(bone).Name] = new Pb.TransformDifference
                {
                    Position = change.Position.ToKelvo(),
                    LogRotation = change.LogRotation.AsVector4().ToKelvo(),
                    Scale = new Vector3(change.Scale).ToKelvo(),
                };
            }
        }

        return set;
    }

    private Pb.Bone Branch(BoneArt bone) => new()
    {
        Name = bone.Name,
        Transform = Rest(bone),
        Children = { bones.Where(child => child.Parent == bone.Name).Select(Branch) },
    };

    private Pb.Transform Rest(BoneArt bone) => new()
    {
        Position = (bone.Position - (bone.Parent is null ? Vector3.Zero : PositionOf(bone.Parent))).ToKelvo(),
        Rotation = Quaternion.Identity.ToKelvo(),
        Scale = Vector3.One.ToKelvo(),
    };

    private BoneArt Find(string name) =>
        bones.FirstOrDefault(bone => bone.Name == name)
            ?? throw new InvalidDataException($"The skeleton has no bone \"{name}\".");
}
