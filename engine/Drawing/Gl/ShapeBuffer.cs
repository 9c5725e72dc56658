using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>A mesh's blend shapes on the GPU. Of each frame it holds the stretch from the first moved vertex to the last.</summary>
internal sealed class ShapeBuffer : IDisposable
{
    private GlObject? buffer;
    private GlObject? texture;

    /// <summary>For each shape and frame: where it begins in the buffer, its first vertex and how many it has.</summary>
    public Vector3[][] Stretches { get; private set; } = [];

    public void Upload(GL gl, GpuMesh mesh)
    {
        var deltas = new List<Vector3>();
        Stretches = [.. mesh.BlendShapes.Select(shape =>
            shape.Frames.Select(frame => Append(frame, mesh.VertexCount, deltas)).ToArray())];
        if (deltas.Count == 0)
            return;

        gl.BindBuffer(BufferTargetARB.TextureBuffer, (buffer ??= GlObject.Buffer(gl)).Name);
        gl.BufferData<Vector3>(BufferTargetARB.TextureBuffer, CollectionsMarshal.AsSpan(deltas), BufferUsageARB.StaticDraw);
        GlState.BindForTransfer(gl, TextureTarget.TextureBuffer, (texture ??= GlObject.Texture(gl)).Name);
        gl.TexBuffer(GLEnum.TextureBuffer, GLEnum.Rgb32f, buffer.Name);
    }

    public void Bind(GL gl) => GlState.BindTexture(gl, GlState.ShapeUnit, TextureTarget.TextureBuffer, texture!.Name, 0);

    public void Dispose()
    {
        buffer?.Dispose();
        texture?.Dispose();
    }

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

        bool IsStill(int vertex) => At(frame.DeltaVertices, vertex) == Vector3.Zero && At(frame.DeltaNormals, vertex) == Vector3.Zero;

        static Vector3 At(Vector3[] channel, int vertex) => channel.Length > 0 ? channel[vertex] : Vector3.Zero;
    }
}
