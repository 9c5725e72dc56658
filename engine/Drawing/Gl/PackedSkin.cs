namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// Bone weights as the vertex shader takes them: summing to 1, and naming rows of a pose that holds only the bones in
/// use. A strand of hair thus costs a few matrices a frame, however long its renderer's list of bones is.
/// </summary>
/// <param name="Rows">Four for each vertex.</param>
internal sealed record PackedSkin(Vector4[] Weights, int[] Rows, int[] UsedBones)
{
    /// <summary>Stands for the renderer's own object among <see cref="UsedBones"/>.</summary>
    private const int NoBone = -1;

    public static PackedSkin Of(GpuMesh mesh)
    {
        var weights = new Vector4[mesh.BoneWeights.Length];
        var rows = new int[4 * mesh.BoneWeights.Length];
        var used = new List<int>();
        var rowOfBone = new int?[mesh.BindPoses.Length + 1];
        int? strayBone = null;
        for (var i = 0; i < weights.Length; i++)
        {
            var skin = mesh.BoneWeights[i];
            var shares = Vector4.MaxNumber(new Vector4(skin.Weight0, skin.Weight1, skin.Weight2, skin.Weight3), Vector4.Zero);
            var sum = Vector4.Sum(shares);
            weights[i] = sum > 0 ? shares / sum : Vector4.UnitX;
            rows[4 * i] = sum > 0 ? RowOf(skin.BoneIndex0, shares.X) : RowOfKnown(NoBone);
            rows[4 * i + 1] = RowOf(skin.BoneIndex1, shares.Y);
            rows[4 * i + 2] = RowOf(skin.BoneIndex2, shares.Z);
            rows[4 * i + 3] = RowOf(skin.BoneIndex3, shares.W);
        }

        if (strayBone is not null && mesh.BindPoses.Length > 0)
            Log.Error(
                $"{mesh} names bone {strayBone}, but has {mesh.BindPoses.Length} bind poses; those vertices follow no bone.");

        return new PackedSkin(weights, rows, [.. used]);

        int RowOf(int bone, float share)
        {
            if (share == 0)
                return 0;

            if ((uint)bone < mesh.BindPoses.Length)
                return RowOfKnown(bone);

            strayBone = bone;
            return RowOfKnown(NoBone);
        }

        int RowOfKnown(int bone)
        {
            ref var row = ref rowOfBone[bone - NoBone];
            if (row is null)
            {
                row = PoseBuffer.RowsOfAMatrix * used.Count;
                used.Add(bone);
            }

            return row.Value;
        }
    }
}
