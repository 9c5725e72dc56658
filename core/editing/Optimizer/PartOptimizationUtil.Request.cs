using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.ModelIR.Optimizer.Utils;

// What a caller says about a merge.
public static partial class PartOptimizationUtil
{
    /// <summary>The whole request; every source index in it is a place in <see cref="Parts"/>.</summary>
    public sealed class PartOptimizationInfo
    {
        public required IPartState[] Parts { get; init; }

        /// <summary>The skeleton in the pose into which the meshes are baked.</summary>
        public required Skeleton Skeleton { get; init; }

        /// <summary>True for the id of a bone that stays; the weights of any other go to its nearest such ancestor.</summary>
        public required Func<string, bool> BonePreservePredicate { get; init; }

        public required DestinationPartInfo[] DestinationParts { get; init; }
    }

    /// <summary>One part to be made.</summary>
    /// <param name="DefaultBlendShapeKeys">Baked into the vertices for good.</param>
    /// <param name="BlendShapeKeys">By compatibility key, what each blend shape shows in place of the default keys.</param>
    public sealed record DestinationPartInfo(
        string MeshName,
        PartReferenceInfo[] SubmeshReferenceInfos,
        BlendShapeKey[] DefaultBlendShapeKeys,
        OrderedDictionary<string, BlendShapeKey[]> BlendShapeKeys);

    /// <summary>A source part whose submeshes all go into a destination.</summary>
    public readonly record struct PartReferenceInfo(int SourcePartIndex);

    /// <summary>A blend shape of one source part at a weight.</summary>
    public readonly record struct BlendShapeKey(int SourceMeshIndex, string BlendShapeCompatKey, float BlendShapeWeight);

    /// <summary>One vertex of one source mesh.</summary>
    internal readonly record struct GlobalVertexIndex(int MeshIndex, int VertexIndex);
}
