using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// A mesh's blend shapes on the GPU. Of each frame it holds the stretch from the first moved vertex to the last.
/// </summary>
internal sealed class ShapeBuffer : IDisposable
{
    private readonly BufferTexture texels = new(GlState.ShapeUnit, GLEnum.Rgb32f, BufferUsageARB.StaticDraw);

    /// <summary>For each shape and frame: where it begins in the buffer, its first vertex and how many it has.</summary>
    public Vector3[][] Stretches { get; private set; } = [];

    public void Upload(GL gl, GpuMesh mesh)
    {
        var deltas = new List<Vector3>();
        Stretches = [.. mesh.BlendShapes.Select(shape =>
            shape.Frames.Select(frame => Append(frame, mesh.VertexCount, deltas)).ToArray())];
        texels.Upload<Vector3>(gl, CollectionsMarshal.AsSpan(deltas));
    }

    public void Bind(GL gl) => texels.Bind(gl);

    public void Dispose() => texels.Dispose();

    private static Vector3 Append(BlendShapeFrame frame, int vertexCount, List<Vector3> deltas)
    {
        var (first, end) = (0, vertexCount);
        while (first < end && IsStill(first))
            first++;

        while (first < end && IsStill(end - 1))
            end--;

        var start = deltas.Count / 2;
        for (var i = first; i < end; i++)
            deltas.AddRange(At(frame.DeltaVertices, i), At(frame.DeltaNormals, i));

        return new Vector3(start, first, end - first);

        bool IsStill(int vertex) =>
            At(frame.DeltaVertices, vertex) == Vector3.Zero && At(frame.DeltaNormals, vertex) == Vector3.Zero;

        static Vector3 At(Vector3[] channel, int vertex) => channel.Length > 0 ? channel[vertex] : Vector3.Zero;
    }
}
