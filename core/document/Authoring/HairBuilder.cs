using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using Bone = KelvoCore.Common.Types.Bone;
using Skeleton = KelvoCore.Common.Types.Skeleton;
using Transform = KelvoCore.Common.Types.Transform;

namespace KelvoCore.Authoring;

/// <summary>Adds hair to a preset. All points are in the space of the head bone.</summary>
public sealed class HairBuilder
{
    public const string HeadBone = "J_Bip_C_Head";

    private readonly SpecificCollection collection;
    private readonly ReproductiveRandomIdGenerator ids;

    internal HairBuilder(SpecificCollection collection, ReproductiveRandomIdGenerator ids)
    {
        this.collection = collection;
        this.ids = ids;
    }

    /// <param name="points">Each a position along the strand (0 to 1) and the factor on its width there.</param>
    /// <returns>The id for a shape's <c>HairWidthCurveId</c>.</returns>
    public string AddWidthCurve(IEnumerable<Vector2> points, int maxDivision = 100, float minDistance = 0.01f)
    {
        var curve = new Curve
        {
            Id = ids.GetNext(),
            Value = new() { RawControlPoints = [.. points], MaxDivision = maxDivision, MinDistance = minDistance },
        };
        collection.Common.Add(curve);
        return curve.Id;
    }

    /// <param name="texture">Left out, the texture lies once across each strand.</param>
    public BrushHairGroup AddGroup(
        Material material, BrushHairGroupHairParameterSet shape, HairGroupTextureParameterSet? texture = null)
    {
        var group = new BrushHairGroup
        {
            Id = ids.GetNext(),
            TransformId = "",
            Guide = new Guide(),
            Children = [],
            ParameterSet = new()
            {
                MaterialId = material.Id,
                HairParameterSet = shape,
                TextureParameterSet = texture ?? new() { TextureWidthScale = 1 },
                GuideParameterSet = new(),
            },
        };
        collection.Addition.Hair.BrushHairGroups.AddById(group);
        return group;
    }

    /// <summary>Adds a strand, root first, with its overrides of the group's settings.</summary>
    public BrushHair AddStrand(
        BrushHairGroup group, IEnumerable<ControlPoint> points,
        BrushHairHairParameterSet? shape = null, HairTextureParameterSet? texture = null)
    {
        var strand = new BrushHair
        {
            Id = ids.GetNext(),
            ControlPoints = [.. points],
            ParameterSet = new()
            {
                MaterialId = group.MaterialId,
                HairParameterSet = shape ?? new(),
                TextureParameterSet = texture ?? new(),
            },
        };
        group.Children.AddById(BrushHairGrouplet.CreateUnpaired(ids.GetNext(), strand));
        return strand;
    }

    /// <summary>Hangs a chain of spring bones under the head and lets it move these strands.</summary>
    /// <param name="name">Begins the names of the bones, which are made unique.</param>
    /// <param name="joints">
    /// An anchor, then the place of each bone down to the tip. Hair before the first bone follows the head.
    /// </param>
    public HairBoneGroup AddChain(
        string name, IReadOnlyList<Vector3> joints, IEnumerable<HairStrand> strands, float stiffness, float gravity, float radius)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(joints.Count, 2);
        var skeletonId = ids.GetNext();
        var bones = joints.Index().Skip(1).Select(joint => new Bone
        {
            Id = $"{name}_{skeletonId[..6]}_{joint.Index}",
            Transform = Transform.Identity with
            {
                Position = joint.Index == 1 ? joint.Item : joint.Item - joints[joint.Index - 1],
            },
        }).ToList();
        foreach (var (parent, child) in bones.Zip(bones.Skip(1)))
            parent.AddChild(child);

        collection.Addition.Skeleton.Skeletons.Add(skeletonId, new Skeleton { ParentBoneName = HeadBone, RootBone = bones[0] });
        var chain = new HairBoneGroup
        {
            Id = ids.GetNext(),
            AdditionalSkeletonId = skeletonId,
            HairIds = [.. strands.Select(strand => strand.Id)],
            AxisHintHairIds = [],
            BoneCount = bones.Count,
            VRMSpringBoneStiffness = stiffness,
            VRMSpringBoneGravity = gravity,
            VRMSpringBoneColliderRadius = radius,
            WeightAnchorPoints = [.. joints],
        };
        collection.Addition.Hair.HairBoneGroups.AddById(chain);
        return chain;
    }
}
