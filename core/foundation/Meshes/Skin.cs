/*
 * Blends each vertex's position or direction over four bones, reading the weights and matrices
 * that the constructor was given. The three Skin methods return new arrays and leave their input
 * alone; an empty channel gives an empty result. ProcessBlendShapeFrame compares against an
 * already skinned mesh, so the vertices, normals and tangents must be skinned before the frames.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>Linear blend skinning with one mesh's bone weights and one pose's skinning matrices.</summary>
internal sealed class Skin(BoneWeight[] boneWeights, Matrix4x4[] matrices)
{
    public Vector3[] SkinVertices(Vector3[] vertices)
    {
        var skinned = new Vector3[vertices.Length];
        for (var i = 0; i < skinned.Length; i++)
            skinned[i] = Point(i, vertices[i]);

        return skinned;
    }

    public Vector3[] SkinNormals(Vector3[] normals)
    {
        var skinned = new Vector3[normals.Length];
        for (var i = 0; i < skinned.Length; i++)
            skinned[i] = Direction(i, normals[i]);

        return skinned;
    }

    public Vector4[] SkinTangents(Vector4[] tangents)
    {
        var skinned = new Vector4[tangents.Length];
        // Only the direction turns; W is carried over as it was.
        for (var i = 0; i < skinned.Length; i++)
            skinned[i] = new Vector4(Direction(i, tangents[i].AsVector3()), tangents[i].W);

        return skinned;
    }

    /// <summary>
    /// The frame as the posed mesh needs it: the fully shaped mesh, skinned, less the plain one, skinned.
    /// A channel that the mesh or the frame does not have gets deltas of zero.
    /// </summary>
    public BlendShapeFrame ProcessBlendShapeFrame(Mesh rest, Mesh posed, BlendShapeFrame frame)
    {
        // The posed mesh must come from this same skin, or the differences would include a change
        // of pose. A bone's translation cancels out: with a shift of 5, rest 1 and delta 2 give (1
        // + 2 + 5) - (1 + 5) = 2.
        var count = rest.Vertices.Length;
        var (vertices, normals, tangents) = (new Vector3[count], new Vector3[count], new Vector3[count]);
        var hasVertices = frame.DeltaVertices.Length > 0;
        // Both sides must have the channel, because the loop indexes both; otherwise the new array
        // keeps its zeros.
        var hasNormals = frame.DeltaNormals.Length > 0 && rest.Normals.Length > 0;
        var hasTangents = frame.DeltaTangents.Length > 0 && rest.Tangents.Length > 0;
        for (var i = 0; i < count; i++)
        {
            if (hasVertices)
                vertices[i] = Point(i, rest.Vertices[i] + frame.DeltaVertices[i]) - posed.Vertices[i];
            if (hasNormals)
                normals[i] = Direction(i, rest.Normals[i] + frame.DeltaNormals[i]) - posed.Normals[i];
            if (hasTangents)
                tangents[i] = Direction(i, rest.Tangents[i].AsVector3() + frame.DeltaTangents[i]) - posed.Tangents[i].AsVector3();
        }

        return new() { Weight = frame.Weight, DeltaVertices = vertices, DeltaNormals = normals, DeltaTangents = tangents };
    }

    /// <summary>
    /// Weights of 0.75 and 0.25 on bones that shift by 4 and 0 move the point by 3. The sum isn't
    /// divided by the total weight, so weights that add up to less than 1 pull the point towards
    /// the origin. All four indices are looked up even at weight 0, so each must lie within the
    /// matrices.
    /// </summary>
    private Vector3 Point(int vertex, Vector3 point)
    {
        ref readonly var bones = ref boneWeights[vertex];
        return bones.Weight0 * MathUtil.ProjectPoint(point, matrices[bones.BoneIndex0])
            + bones.Weight1 * MathUtil.ProjectPoint(point, matrices[bones.BoneIndex1])
            + bones.Weight2 * MathUtil.ProjectPoint(point, matrices[bones.BoneIndex2])
            + bones.Weight3 * MathUtil.ProjectPoint(point, matrices[bones.BoneIndex3]);
    }

    /// <summary>
    /// TransformNormal leaves out translation, which must not turn a direction. Normalising at the
    /// end takes away the effect of bone scale and of the weights' total on the length.
    /// </summary>
    private Vector3 Direction(int vertex, Vector3 direction)
    {
        ref readonly var bones = ref boneWeights[vertex];
        return MathUtil.Normalize(
            bones.Weight0 * Vector3.TransformNormal(direction, matrices[bones.BoneIndex0])
            + bones.Weight1 * Vector3.TransformNormal(direction, matrices[bones.BoneIndex1])
            + bones.Weight2 * Vector3.TransformNormal(direction, matrices[bones.BoneIndex2])
            + bones.Weight3 * Vector3.TransformNormal(direction, matrices[bones.BoneIndex3]));
    }
}
