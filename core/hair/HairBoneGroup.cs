/*
 * Describes a bone chain for swinging hair: which strands it moves, the spring values, and the
 * joint positions used for skin weights. Strands and skeleton are referred to by id only, so the
 * objects themselves live elsewhere and no id is looked up here. The type clones itself and
 * converts to and from protobuf.
 */
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A chain of spring bones and the strands that it moves.</summary>
public sealed class HairBoneGroup : IIdentified, IProtobufConvertibleObject<Pb.Specifics.HairBoneGroup>
{
    public string Id { get; set; } = null!;
    public Pb.LocalizedString? Name { get; set; }

    /// <summary>A skeleton of the same collection; the chain runs from its root through each first child.</summary>
    public string AdditionalSkeletonId { get; set; } = null!;

    /// <summary>
    /// This list and the other two have no default, so they need a value before cloning or saving;
    /// empty lists are accepted.
    /// </summary>
    public List<string> HairIds { get; set; } = null!;
    public List<string> AxisHintHairIds { get; set; } = null!;
    /// <summary>
    /// Taken as stored, and not computed from WeightAnchorPoints.
    /// </summary>
    public int BoneCount { get; set; }
    public float SpringRootRate { get; set; }
    public float VRMSpringBoneStiffness { get; set; }
    public float VRMSpringBoneGravity { get; set; }
    public float VRMSpringBoneColliderRadius { get; set; }

    /// <summary>The joint positions of the chain, from which the strands' skin weights are computed.</summary>
    public List<Vector3> WeightAnchorPoints { get; set; } = null!;

    public HairBoneGroup CloneSpecificDeep()
    {
        // The memberwise copy takes over strings, numbers and the Name reference, but would share
        // the lists, so each list is replaced below. Their elements are strings and Vector3
        // values, which need no cloning of their own. A new list property needs its own line here.
        // The Name message stays shared by both objects.
        var copy = (HairBoneGroup)MemberwiseClone();
        copy.HairIds = [.. HairIds];
        copy.AxisHintHairIds = [.. AxisHintHairIds];
        copy.WeightAnchorPoints = [.. WeightAnchorPoints];
        return copy;
    }

    public Pb.Specifics.HairBoneGroup ToProtobuf() => new()
    {
        Id = Id,
        Name = Name,
        AdditionalSkeletonId = AdditionalSkeletonId,
        HairIds = { HairIds },
        AxisHintHairIds = { AxisHintHairIds },
        BoneCount = BoneCount,
        SpringRootRate = SpringRootRate,
        VrmSpringBoneStiffness = VRMSpringBoneStiffness,
        VrmSpringBoneGravity = VRMSpringBoneGravity,
        VrmSpringBoneColliderRadius = VRMSpringBoneColliderRadius,
        WeightAnchorPoints = { WeightAnchorPoints.ToKelvo() },
    };

    public void FromProtobuf(Pb.Specifics.HairBoneGroup serialized)
    {
        Id = serialized.Id;
        Name = serialized.Name;
        AdditionalSkeletonId = serialized.AdditionalSkeletonId;
        HairIds = [.. serialized.HairIds];
        AxisHintHairIds = [.. serialized.AxisHintHairIds];
        BoneCount = serialized.BoneCount;
        SpringRootRate = serialized.SpringRootRate;
        VRMSpringBoneStiffness = serialized.VrmSpringBoneStiffness;
        VRMSpringBoneGravity = serialized.VrmSpringBoneGravity;
        VRMSpringBoneColliderRadius = serialized.VrmSpringBoneColliderRadius;
        WeightAnchorPoints = [.. serialized.WeightAnchorPoints.ToEngine()];
    }
}
