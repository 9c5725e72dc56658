using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>Bakes blend-shape weights, by compat key, into copies of a mesh's arrays. Weights add up, unclamped.</summary>
public static class BlendShapeUtil
{
    public static BlendShape? FindBlendShape(Mesh mesh, string compatKey) =>
        Array.Find(mesh.BlendShapes, shape => shape.CompatKey == compatKey);

    /// <summary>The last frame whose weight lies above <paramref name="weight"/>, else the last one.</summary>
    public static BlendShapeFrame? FindBlendShapeFrame(BlendShape blendShape, float weight) =>
        Array.FindLast(blendShape.Frames, frame => frame.Weight > weight) ?? blendShape.Frames.LastOrDefault();

    public static BlendShapeFrame? FindBlendShapeFrame(Mesh mesh, string compatKey, float weight) =>
        FindBlendShape(mesh, compatKey) is { } shape ? FindBlendShapeFrame(shape, weight) : null;

    public static Vector3[] BakeVertices(Mesh mesh, IEnumerable<KeyValuePair<string, float>> blendShapeKeys) =>
        AddDeltas([.. mesh.Vertices], mesh, blendShapeKeys, frame => frame.DeltaVertices);

    public static Vector3[] BakeNormals(Mesh mesh, IEnumerable<KeyValuePair<string, float>> blendShapeKeys) =>
        Array.ConvertAll(AddDeltas([.. mesh.Normals], mesh, blendShapeKeys, frame => frame.DeltaNormals), MathUtil.Normalize);

    public static Vector4[] BakeTangents(Mesh mesh, IEnumerable<KeyValuePair<string, float>> blendShapeKeys)
    {
        var directions = Array.ConvertAll(mesh.Tangents, tangent => tangent.AsVector3());
        AddDeltas(directions, mesh, blendShapeKeys, frame => frame.DeltaTangents);
        return [.. directions.Select((direction, i) => new Vector4(MathUtil.Normalize(direction), mesh.Tangents[i].W))];
    }

    private static Vector3[] AddDeltas(
        Vector3[] values, Mesh mesh, IEnumerable<KeyValuePair<string, float>> weights, Func<BlendShapeFrame, Vector3[]> channel)
    {
        foreach (var (key, weight) in weights)
        {
            // A frame of weight 0 has no scale to apply, and an absent channel has no offsets.
            if (FindBlendShapeFrame(mesh, key, weight) is not { Weight: not 0 } frame || channel(frame) is not [_, ..] deltas)
                continue;

            var factor = weight / frame.Weight;
            for (var i = 0; i < values.Length; i++)
                values[i] += factor * deltas[i];
        }

        return values;
    }
}
