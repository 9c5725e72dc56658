/*
 * Uploads a mesh and leaves index ranges that can be drawn without it. Refresh returns at once
 * while the mesh's version is unchanged; otherwise it binds the vertex array, then sends vertex
 * channels, indices and blend shapes. The vertex array must come first, because it records both
 * the attribute pointers and the index buffer. UsedBones and the bone rows come from the same
 * PackedSkin and have to be replaced together, as the rows count on the order of those bones.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>A mesh as the GPU holds it: a buffer for each channel, and one for the indices of all submeshes.</summary>
/// <remarks>
/// Channels in one buffer would lie at other offsets in each mesh, and Mesa compiles a shader anew for each layout.
/// </remarks>
internal sealed unsafe class MeshBuffers(GpuMesh mesh) : IDisposable
{
    /// <summary>
    /// Indexed by attribute location; a slot stays null until its channel first has values.
    /// </summary>
    private readonly GlObject?[] channels = new GlObject?[(int)Channel.Uv + GpuMesh.UvChannelCount];
    private GlObject? vertexArray;
    private GlObject? indices;
    private int version = -1;

    /// <summary>The locations of <c>Mesh.inc</c>.</summary>
    private enum Channel : uint
    {
        Position,
        Normal,
        Color,
        BoneWeights,
        BoneRows,
        Tangent,
        /// <summary>
        /// Must stay last, since further UV sets take the locations after it: the second lies at 7.
        /// </summary>
        Uv,
    }

    /// <summary>The bones that move any vertex, in the order of their matrices in a pose; empty without a skin.</summary>
    public (int Index, Matrix4x4 BindPose)[] UsedBones { get; private set; } = [];

    /// <summary>
    /// Replaced as a whole by each upload, so ranges taken before a Refresh may no longer fit the
    /// buffers.
    /// </summary>
    public IndexRange[] Submeshes { get; private set; } = [];

    public ShapeBuffer Shapes { get; } = new();

    /// <summary>Sets what shaders read in place of an absent channel.</summary>
    public static void SetDefaults(GL gl)
    {
        // These values belong to the context and not to a vertex array, so one call serves all
        // meshes.
        gl.VertexAttrib4((uint)Channel.Normal, 0f, 0, 0, 1);
        gl.VertexAttrib4((uint)Channel.Color, 1f, 1, 1, 1);
        gl.VertexAttrib4((uint)Channel.Uv, 0f, 0, 0, 1);
    }

    public void Refresh(GL gl)
    {
        if (version == mesh.Version)
            return;

        version = mesh.Version;
        var usage = mesh.IsDynamic ? BufferUsageARB.DynamicDraw : BufferUsageARB.StaticDraw;
        GlState.BindVertexArray(gl, (vertexArray ??= GlObject.VertexArray(gl)).Name);
        UploadVertices(gl, PackedSkin.Of(mesh), usage);
        UploadIndices(gl, usage);
        Shapes.Upload(gl, mesh);
    }

    public void Dispose()
    {
        vertexArray?.Dispose();
        indices?.Dispose();
        Shapes.Dispose();
        foreach (var channel in channels)
            channel?.Dispose();
    }

    private void UploadVertices(GL gl, PackedSkin skin, BufferUsageARB usage)
    {
        // The index -1, which stands for the renderer's own object, has no bind pose;
        // ElementAtOrDefault gives a zero matrix for it instead of throwing.
        UsedBones = Array.ConvertAll(skin.UsedBones, bone => (bone, mesh.BindPoses.ElementAtOrDefault(bone)));
        Add(Channel.Position, mesh.Vertices, 3);
        Add(Channel.Normal, mesh.Normals, 3);
        Add(Channel.Color, mesh.Colors, 4);
        Add(Channel.BoneWeights, skin.Weights, 4);
        Add(Channel.BoneRows, skin.Rows, 4);
        Add(Channel.Tangent, mesh.Tangents, 4);
        for (var i = 0; i < GpuMesh.UvChannelCount; i++)
            Add(Channel.Uv + (uint)i, mesh.GetUv(i), 2);

        void Add<T>(Channel channel, T[] values, int components) where T : unmanaged
        {
            if (values.Length == 0)
            {
                // An earlier upload may have enabled the channel. Once disabled, the shader reads
                // the context's current value; the buffer is kept in case the channel returns.
                gl.DisableVertexAttribArray((uint)channel);
                return;
            }

            // The pointer calls below take whichever array buffer is bound, so this has to precede
            // them.
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, (channels[(int)channel] ??= GlObject.Buffer(gl)).Name);
            gl.BufferData<T>(BufferTargetARB.ArrayBuffer, values, usage);
            gl.EnableVertexAttribArray((uint)channel);
            // Bone rows must reach the shader as integers; the other call would turn them into
            // floats.
            if (values is int[])
                gl.VertexAttribIPointer((uint)channel, components, VertexAttribIType.Int, 0, null);
            else
                gl.VertexAttribPointer((uint)channel, components, VertexAttribPointerType.Float, false, 0, null);
        }
    }

    private void UploadIndices(GL gl, BufferUsageARB usage)
    {
        // Only a starting capacity: quads grow from four indices to six.
        var all = new List<int>(mesh.Submeshes.Sum(submesh => submesh.Indices.Length));
        indices ??= GlObject.Buffer(gl);
        Submeshes = new IndexRange[mesh.SubmeshCount];
        foreach (var (index, (own, topology)) in mesh.Submeshes.Index())
        {
            var first = all.Count;
            if (topology != MeshTopology.Quads)
                all.AddRange(own);

            // Each quad a, b, c, d becomes the triangles a, b, c and a, c, d, so 8 indices turn
            // into 12. The length must be a multiple of four, or the reads run past the end and
            // throw.
            for (var i = 0; topology == MeshTopology.Quads && i < own.Length; i += 4)
                all.AddRange(own[i], own[i + 1], own[i + 2], own[i], own[i + 2], own[i + 3]);

            // The start is counted in indices; IndexRange.Draw turns it into bytes.
            Submeshes[index] = new IndexRange(vertexArray!.Name, indices.Name, PrimitiveOf(topology), first, all.Count - first);
        }

        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices.Name);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, CollectionsMarshal.AsSpan(all), usage);
    }

    /// <summary>
    /// Quads fall to the last case, as they have been split into triangles by then.
    /// </summary>
    private static PrimitiveType PrimitiveOf(MeshTopology topology) => topology switch
    {
        MeshTopology.Lines => PrimitiveType.Lines,
        MeshTopology.LineStrip => PrimitiveType.LineStrip,
        MeshTopology.Points => PrimitiveType.Points,
        _ => PrimitiveType.Triangles,
    };
}
