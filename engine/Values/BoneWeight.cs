namespace Kelvo.Engine;

/// <summary>The four bones that move a vertex: 32 bytes, the weights first, as stored meshes pack them.</summary>
public record struct BoneWeight(
    float Weight0, float Weight1, float Weight2, float Weight3,
    int BoneIndex0, int BoneIndex1, int BoneIndex2, int BoneIndex3)
{
    public const int Slots = 4;

    public readonly (int Bone, float Weight) this[int slot] => slot switch
    {
        0 => (BoneIndex0, Weight0),
        1 => (BoneIndex1, Weight1),
        2 => (BoneIndex2, Weight2),
        3 => (BoneIndex3, Weight3),
        _ => throw new ArgumentOutOfRangeException(nameof(slot)),
    };

    /// <summary>A vertex that follows one bone alone.</summary>
    public static BoneWeight Rigid(int boneIndex) => new(1, 0, 0, 0, boneIndex, 0, 0, 0);
}
