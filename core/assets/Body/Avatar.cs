using KelvoCore.Common.Types;

namespace KelvoCore.Common.AssetTypes;

/// <summary>The humanoid description of a base model.</summary>
public sealed class Avatar : IProtobufConvertibleAsset<Pb.Avatar>
{
    public string ResourceName { get; set; } = "";

    /// <summary>For each humanoid bone, the skeleton bone that plays it.</summary>
    public OrderedDictionary<string, string> HumanBoneMap { get; set; } = [];

    /// <summary>The rest transform of each skeleton bone.</summary>
    public OrderedDictionary<string, Transform> SkeletonBoneMap { get; set; } = [];

    /// <summary>The humanoid bones that keep their own rotation in place of the rest rotation.</summary>
    public HashSet<string> HumanBoneTPoseResetMask { get; set; } = [];

    public void FromProtobuf(Pb.Avatar serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "Avatar.asset_header").ResourceName;
        HumanBoneMap = new(serialized.HumanBoneMap);
        ReadInto(SkeletonBoneMap, serialized.SkeletonBoneMap);
        HumanBoneTPoseResetMask = [.. serialized.HumanBoneTPoseResetMask];
    }
}
