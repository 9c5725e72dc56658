using Kelvo.Engine.Scenes;

namespace KelvoCore.ModelIR.Builder.Scene;

/// <summary>The objects that one build has made or found for the bones of a skeleton.</summary>
public sealed class SkeletonStructure
{
    private readonly List<BoneInfo> boneInfos = [];
    private readonly Dictionary<string, BoneInfo> firstByName = [];

    /// <summary>Depth first, each parent before its children.</summary>
    public IReadOnlyList<BoneInfo> BoneInfos => boneInfos;

    public BoneInfo RootBoneInfo => boneInfos[0];

    public void AddBone(string name, SceneObject bone)
    {
        boneInfos.Add(new BoneInfo(name, bone));
        firstByName.TryAdd(name, boneInfos[^1]);
    }

    /// <summary>The first bone of that name.</summary>
    public BoneInfo? GetBoneInfo(string name) => firstByName.GetValueOrDefault(name);

    /// <summary>One for each name; null where the skeleton lacks it.</summary>
    public SceneObject?[] GetBoneTransforms(IEnumerable<string> boneNames) =>
        [.. boneNames.Select(name => GetBoneInfo(name)?.Object)];

    public sealed record BoneInfo(string Name, SceneObject Object);
}
