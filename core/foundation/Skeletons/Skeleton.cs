using System.Diagnostics.CodeAnalysis;

namespace KelvoCore.Common.Types;

/// <summary>A tree of bones: a base skeleton, or an additional one that hangs under a bone of another.</summary>
public sealed class Skeleton : IProtobufConvertibleObject<Pb.Skeleton>
{
    private Bone? rootBone;

    /// <summary>The bone under which an additional skeleton hangs; null for a base skeleton.</summary>
    public string? ParentBoneName { get; set; }

    /// <summary>False for a new skeleton, and for one whose root has been pruned away.</summary>
    public bool HasRootBone => rootBone is not null;

    [AllowNull]
    public Bone RootBone
    {
        get => rootBone ?? throw new InvalidOperationException("The skeleton has no root bone.");
        set => rootBone = value;
    }

    public Skeleton CloneDeep() => new() { ParentBoneName = ParentBoneName, RootBone = rootBone?.CloneDeep() };

    public Pb.Skeleton ToProtobuf() => new() { ParentBoneName = ParentBoneName, RootBone = RootBone.ToProtobuf() };

    public void FromProtobuf(Pb.Skeleton serialized)
    {
        ParentBoneName = serialized.ParentBoneName;
        RootBone = Read<Bone, Pb.Bone>(Required(serialized.RootBone, "Skeleton.root_bone"));
    }
}
