using Kelvo.Engine.Gltf;

namespace Kelvo.Content.Assets;

/// <summary>Finds the skin that lies deep under a garment. Left out, it cannot come through the cloth in any pose.</summary>
internal sealed class SkinTrimmer
{
    /// <summary>Cloth further from the skin than this is not what covers it.</summary>
    private const float Reach = 0.11f;

    /// <summary>So much skin stays behind every opening, for those who look into a sleeve or a neckline.</summary>
    private const float Margin = 0.025f;

    private readonly bool[] isBuried;

    public SkinTrimmer(GltfMesh body, GltfMesh garment)
    {
        var cloth = garment.Submeshes.SelectMany(submesh => submesh.Indices).Select(index => garment.Positions[index]).ToArray();
        var bare = body.Positions.AsParallel().Where((position, i) => !Hits(position, body.Normals[i], cloth)).ToArray();
        isBuried = [.. body.Positions.AsParallel().AsOrdered().Select(position => !IsNear(position, bare))];
    }

    /// <summary>The region without its buried triangles.</summary>
    public GltfSubmesh Trim(GltfSubmesh region) => region with
    {
        Indices = [.. region.Indices.Chunk(3).Where(corners => !corners.All(i => isBuried[i])).SelectMany(corners => corners)],
    };

    private static bool IsNear(Vector3 position, Vector3[] points)
    {
        foreach (var point in points)
        {
            if (Vector3.DistanceSquared(position, point) < Margin * Margin)
                return true;
        }

        return false;
    }

    private static bool Hits(Vector3 origin, Vector3 direction, Vector3[] corners)
    {
        for (var i = 0; i < corners.Length; i += 3)
        {
            var offset = origin - corners[i];
            if (offset.LengthSquared() > 4 * Reach * Reach)
                continue;

            // Cramer's rule for origin + distance * direction = corner + u * edge1 + v * edge2.
            var (edge1, edge2) = (corners[i + 1] - corners[i], corners[i + 2] - corners[i]);
            var (p, q) = (Vector3.Cross(direction, edge2), Vector3.Cross(offset, edge1));
            var solution = new Vector3(
                Vector3.Dot(offset, p), Vector3.Dot(direction, q), Vector3.Dot(edge2, q)) / Vector3.Dot(edge1, p);
            if (solution is { X: >= 0, Y: >= 0, Z: > 0 and < Reach } && solution.X + solution.Y <= 1)
                return true;
        }

        return false;
    }
}
