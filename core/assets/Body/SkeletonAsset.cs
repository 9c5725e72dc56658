/*
 * Loads a named skeleton from its protobuf message; both the header and the skeleton are nested
 * messages, so each passes through Required.
 */
using KelvoCore.Common.Types;

namespace KelvoCore.Common.AssetTypes;

/// <summary>A base skeleton, or an additional one that a part brings.</summary>
public sealed class SkeletonAsset : IProtobufConvertibleAsset<Pb.SkeletonAsset>
{
    public string ResourceName { get; set; } = "";
    public Skeleton Skeleton { get; set; } = new();

    public void FromProtobuf(Pb.SkeletonAsset serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "SkeletonAsset.asset_header").ResourceName;
        // Builds a new Skeleton, so the instance held before is replaced, not altered.
        Skeleton = Read<Skeleton, Pb.Skeleton>(Required(serialized.Skeleton, "SkeletonAsset.skeleton"));
    }
}
