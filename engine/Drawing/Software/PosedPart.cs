using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// Poses one toon submesh at a time as <c>Mesh.inc</c> does, and its outline's hull as <c>MToon.glsl</c> does, to pick the
/// triangles that a pass can show.
/// </summary>
internal sealed class PosedPart
{
    /// <summary>The cosine between a normal and the line of sight.</summary>
    private const float NearlyEdgeOn = 0.2f;

    /// <summary>For each vertex the way from it to the eye, and in W the cosine between that and its normal.</summary>
    private Vector4[] toEye = [];

    /// <summary>For each vertex its place on the grid, and in Z and W that of the hull at its full width.</summary>
    private Vector4[] places = [];
    private Vector3[] shapedPositions = [];
    private Vector3[] shapedNormals = [];
    private bool[] facesEye = [];
    private int[] indices = [];
    private SampleGrid grid;
    private bool hasEvenHull;

    /// <summary>Makes room for submeshes up to this size.</summary>
    public void Reserve(int vertexCount, int indexCount)
    {
        Grow(ref toEye, vertexCount);
        Grow(ref places, vertexCount);
        Grow(ref shapedPositions, vertexCount);
        Grow(ref shapedNormals, vertexCount);
        Grow(ref facesEye, indexCount / 3);
    }

    /// <param name="rows">The renderer's matrices in a <see cref="PoseBuffer"/>.</param>
    public void Pose(in ToonSubmesh submesh, ReadOnlySpan<Vector4> rows, in SoftwareView view)
    {
        var renderer = submesh.Renderer;
        var part = submesh.Part;
        var material = submesh.Material;
        var mesh = renderer.Mesh!;
        indices = part.Indices;
        grid = view.Grid;
        hasEvenHull = material.GetTexture("_OutlineWidthTexture") is null;
        var positions = Shaped(renderer, part, mesh.Vertices, static frame => frame.DeltaVertices, shapedPositions);
        var normals = Shaped(renderer, part, mesh.Normals, static frame => frame.DeltaNormals, shapedNormals);

        // A hull that is measured on the screen is not followed; NaN keeps its triangles.
        var hullWidth = material.HasKeyword("MTOON_OUTLINE_WIDTH_SCREEN") ? float.NaN : material.GetFloat("_OutlineWidth") / 100;
        Skin(mesh, positions, normals, part, rows, view, hullWidth);
        FindFacing(submesh.IsMirrored ? -1 : 1);
    }

    /// <summary>Writes the indices that the surface needs, and returns how many they are.</summary>
    public int PickSurface(in DrawState state, Span<int> picked)
    {
        if (state is not { Cull: CullMode.Off, Destination: BlendFactor.Zero, WritesDepth: true })
            return PickSide(state.Cull, picked);

        // The outside goes first, so that what it hides of the inside is not shaded.
        var outside = PickSide(CullMode.Back, picked);
        return outside + PickSide(CullMode.Front, picked[outside..]);
    }

    /// <summary>The same for the outline's hull.</summary>
    /// <remarks>Keeping only those along the silhouette would save little more, and breaks the lines of hems and hair.</remarks>
    public int PickHull(CullMode cull, Span<int> picked)
    {
        var count = 0;
        for (var first = 0; first < indices.Length; first += 3)
        {
            var (a, b, c) = (indices[first], indices[first + 1], indices[first + 2]);
            if (IsCulled(first, cull) && !(cull == CullMode.Front && MayTurnAway(a, b, c)))
                continue;

            if (hasEvenHull ? grid.MayCover(HullAt(a), HullAt(b), HullAt(c)) : grid.MayCover(places[a], places[b], places[c]))
                Append(picked, ref count, a, b, c);
        }

        return count;
    }

    private static void Grow<T>(ref T[] scratch, int length)
    {
        if (scratch.Length < length)
            scratch = new T[length];
    }

    private static void Append(Span<int> picked, ref int count, int a, int b, int c)
    {
        picked[count++] = a;
        picked[count++] = b;
        picked[count++] = c;
    }

    private static Vector3[] Shaped(
        SkinnedRenderer renderer, MeshPart part, Vector3[] rest, Func<BlendShapeFrame, Vector3[]> deltasOf, Vector3[] shaped)
    {
        var mesh = renderer.Mesh!;
        var weights = renderer.BlendShapeWeights;
        if (!weights.AsSpan().ContainsAnyExcept(0))
            return rest;

        foreach (var vertex in part.Vertices)
            shaped[vertex] = rest[vertex];

        for (var index = 0; index < Math.Min(weights.Length, mesh.BlendShapes.Count); index++)
        {
            var shape = mesh.BlendShapes[index];
            for (var frame = 0; weights[index] != 0 && frame < shape.Frames.Count; frame++)
            {
                var deltas = deltasOf(shape.Frames[frame]);
                var share = shape.ShareOf(frame, weights[index]);
                foreach (var vertex in deltas.Length > 0 ? part.Vertices : [])
                    shaped[vertex] += deltas[vertex] * share;
            }
        }

        return shaped;
    }

    /// <summary>By the cofactors of the matrix with these rows; NaN for a vertex without a normal.</summary>
    private static Vector3 Turned(Vector3 normal, Vector3 x, Vector3 y, Vector3 z)
    {
        var yz = Vector3.Cross(y, z);
        var turned = new Vector3(
            Vector3.Dot(yz, normal), Vector3.Dot(Vector3.Cross(z, x), normal), Vector3.Dot(Vector3.Cross(x, y), normal));
        return turned / MathF.CopySign(turned.Length(), Vector3.Dot(x, yz));
    }

    private void Skin(
        GpuMesh mesh, Vector3[] positions, Vector3[] normals, MeshPart part, ReadOnlySpan<Vector4> rows, in SoftwareView view,
        float hullWidth)
    {
        var (weights, boneRows, _) = mesh.Detail.Skin;
        foreach (var vertex in part.Vertices)
        {
            Vector4 x = default, y = default, z = default;
            for (var slot = 0; slot < BoneWeight.Slots; slot++)
            {
                var weight = weights[vertex][slot];
                if (weight == 0)
                    continue;

                var matrix = rows.Slice(boneRows[4 * vertex + slot], PoseBuffer.RowsOfAMatrix);
                x += matrix[0] * weight;
                y += matrix[1] * weight;
                z += matrix[2] * weight;
            }

            var rest = new Vector4(positions[vertex], 1);
            var position = new Vector3(Vector4.Dot(x, rest), Vector4.Dot(y, rest), Vector4.Dot(z, rest));
            var normal = Turned(normals[vertex], x.AsVector3(), y.AsVector3(), z.AsVector3());
            var way = view.Eye - position;
            var distance = way.Length();
            var cosine = Vector3.Dot(way, normal) / distance;
            toEye[vertex] = new Vector4(way, cosine);

            var width = MathF.Min(MathF.Max(view.PixelAMetre * grid.DepthOf(position), hullWidth), 4 * hullWidth);
            var along = way * (cosine / distance);
            var across = normal - along;
            var outwards = cosine < 0 ? along + across / MathF.Max(across.Length(), 0.25f) : normal;
            var hull = grid.PlaceOf(position + outwards * width);
            places[vertex] = new Vector4(grid.PlaceOf(position), hull.X, hull.Y);
        }
    }

    private void FindFacing(float handedness)
    {
        for (var first = 0; first < indices.Length; first += 3)
        {
            var a = toEye[indices[first]].AsVector3();
            var across = Vector3.Cross(toEye[indices[first + 1]].AsVector3() - a, toEye[indices[first + 2]].AsVector3() - a);
            facesEye[first / 3] = handedness * Vector3.Dot(across, a) > 0;
        }
    }

    private int PickSide(CullMode cull, Span<int> picked)
    {
        var count = 0;
        for (var first = 0; first < indices.Length; first += 3)
        {
            var (a, b, c) = (indices[first], indices[first + 1], indices[first + 2]);
            if (!IsCulled(first, cull) && grid.MayCover(places[a].AsVector2(), places[b].AsVector2(), places[c].AsVector2()))
                Append(picked, ref count, a, b, c);
        }

        return count;
    }

    private bool IsCulled(int first, CullMode cull) => cull == (facesEye[first / 3] ? CullMode.Front : CullMode.Back);

    /// <summary>Whether a triangle may face away once the outline has pushed its vertices outwards.</summary>
    private bool MayTurnAway(int a, int b, int c) =>
        !(toEye[a].W >= NearlyEdgeOn && toEye[b].W >= NearlyEdgeOn && toEye[c].W >= NearlyEdgeOn);

    private Vector2 HullAt(int vertex) => new(places[vertex].Z, places[vertex].W);
}
