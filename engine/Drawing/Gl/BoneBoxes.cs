namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// Where a skinned mesh can be at most: a box around the vertices of each bone. A vertex ends up between the places to
/// which its bones take it, so whatever holds all boxes holds the mesh, in any pose.
/// </summary>
internal sealed class BoneBoxes
{
    /// <summary>Room for outlines, which shaders draw beyond the vertices.</summary>
    private const float Margin = 0.03f;

    private readonly GpuMesh mesh;
    private readonly (int Bone, Bounds Box)[] boxes;
    private readonly float[][] longestDeltas;

    public BoneBoxes(GpuMesh mesh)
    {
        this.mesh = mesh;
        boxes = Measure(mesh);
        longestDeltas = [.. mesh.BlendShapes.Select(shape => shape.Frames.Select(LongestDelta).ToArray())];
    }

    /// <summary>Nearly always the first box is in sight, and no other is looked at.</summary>
    public bool IsOutOfSight(SkinnedRenderer renderer, in Frustum frustum)
    {
        var reach = ReachOfShapes(renderer);
        var sides = Frustum.AllSides;
        for (var i = 0; i < boxes.Length && sides != 0; i++)
            sides &= frustum.SidesBeyond(Placed(renderer, i, reach));

        return sides != 0;
    }

    /// <summary>A box in the world around the mesh as it stands now.</summary>
    public Bounds Around(SkinnedRenderer renderer)
    {
        var reach = ReachOfShapes(renderer);
        Bounds? all = null;
        for (var i = 0; i < boxes.Length; i++)
        {
            var box = Placed(renderer, i, reach);
            all = all?.Including(box) ?? box;
        }

        return all ?? default;
    }

    private static (int, Bounds)[] Measure(GpuMesh mesh)
    {
        // The last stands for the vertices that follow no bone.
        var loose = mesh.BindPoses.Length;
        var corners = new (Vector3 Min, Vector3 Max)[loose + 1];
        Array.Fill(corners, (Vector3.PositiveInfinity, Vector3.NegativeInfinity));
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            var skin = mesh.BoneWeights.Length > 0 ? mesh.BoneWeights[i] : default;
            var isHeld = false;
            for (var slot = 0; slot < BoneWeight.Slots; slot++)
            {
                if (!(skin[slot].Weight > 0))
                    continue;

                isHeld = true;
                Include((uint)skin[slot].Bone < loose ? skin[slot].Bone : loose, mesh.Vertices[i]);
            }

            if (!isHeld)
                Include(loose, mesh.Vertices[i]);
        }

        return [.. corners.Index().Where(bone => bone.Item.Min.X <= bone.Item.Max.X)
            .Select(bone => (bone.Index, Bounds.FromMinMax(bone.Item.Min, bone.Item.Max)))];

        void Include(int bone, Vector3 vertex) =>
            corners[bone] = (Vector3.Min(corners[bone].Min, vertex), Vector3.Max(corners[bone].Max, vertex));
    }

    private static float LongestDelta(BlendShapeFrame frame) =>
        MathF.Sqrt(frame.DeltaVertices.Aggregate(0f, (longest, delta) => MathF.Max(longest, delta.LengthSquared())));

    private float ReachOfShapes(SkinnedRenderer renderer)
    {
        var weights = renderer.BlendShapeWeights;
        var reach = 0f;
        for (var shape = 0; shape < Math.Min(weights.Length, longestDeltas.Length); shape++)
        {
            for (var frame = 0; weights[shape] != 0 && frame < longestDeltas[shape].Length; frame++)
                reach += MathF.Abs(mesh.BlendShapes[shape].ShareOf(frame, weights[shape])) * longestDeltas[shape][frame];
        }

        return reach;
    }

    private Bounds Placed(SkinnedRenderer renderer, int index, float reach)
    {
        var (bone, box) = boxes[index];
        box.Extents += new Vector3(reach + Margin);
        return box.Transformed(
            bone < mesh.BindPoses.Length ? renderer.MeshToWorld(bone, mesh.BindPoses[bone]) : renderer.Transform.LocalToWorld);
    }
}
