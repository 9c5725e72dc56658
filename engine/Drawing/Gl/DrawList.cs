using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// The submeshes that one camera sees, drawn by queue. Within a queue solid renderers go from near to far, which spares
/// hidden pixels, and blended ones from far to near; the submeshes of one renderer keep their order.
/// </summary>
internal sealed class DrawList(GL gl)
{
    private const int IndexBits = 24;
    private const int DistanceBits = 26;
    private const ulong Farthest = (1 << DistanceBits) - 1;
    private const int HighestQueue = (1 << (64 - IndexBits - DistanceBits)) - 1;

    private readonly PoseBuffer poses = new(gl);
    private Item[] items = new Item[256];
    private ulong[] order = new ulong[256];
    private int count;
    private uint layers;
    private Vector3 eye;
    private Matrix4x4 worldToClip;

    public void Begin(Camera camera)
    {
        (layers, eye, worldToClip) = (camera.CullingMask, camera.Transform.Position, camera.View * camera.Projection);
        Clear();
    }

    public void Add(GL gl, Renderer renderer)
    {
        if ((layers & 1u << renderer.Owner.Layer) == 0 || renderer.Mesh is not { VertexCount: > 0 } mesh)
            return;

        if (renderer is MeshRenderer && IsOutOfSight(renderer.Bounds))
            return;

        mesh.Buffers.Refresh(gl, poses.MostBones);
        var row = poses.Add(renderer, mesh, out var deformation);
        ref readonly var placement = ref renderer.Transform.LocalToWorld;
        var isMirrored = Vector3.Dot(Vector3.Cross(placement.X.AsVector3(), placement.Y.AsVector3()), placement.Z.AsVector3()) < 0;
        var distance = DistanceOf(Vector3.Transform(mesh.Bounds.Center, placement));
        var materials = renderer.Materials;
        for (int submesh = 0, end = Math.Min(materials.Length, mesh.SubmeshCount); submesh < end; submesh++)
        {
            if (materials[submesh] is not { IsAlive: true } material)
                continue;

            var queue = Math.Min(material.RenderQueue, HighestQueue);
            var turn = queue < RenderQueues.FirstBlended ? distance : Farthest - distance;
            Add(new Item(mesh.Buffers, material.Binding, submesh, row, deformation, isMirrored), (ulong)queue << DistanceBits | turn);
        }
    }

    public void Draw(GL gl, bool isMultisampled)
    {
        poses.Upload(gl);
        MeshBuffers.SetDefaults(gl);
        order.AsSpan(0, count).Sort();
        foreach (var key in order.AsSpan(0, count))
        {
            ref readonly var item = ref items[key & (1 << IndexBits) - 1];
            poses.Bind(gl, item.PoseRow);
            GlState.SetMirrored(gl, item.IsMirrored);
            if ((item.Deformation & Deformation.Shaped) != 0)
                item.Mesh.Shapes.Bind(gl);

            for (int pass = 0, passes = item.Material.Refresh(gl); pass < passes; pass++)
            {
                var state = item.Material.StateOf(pass);
                GlState.Apply(gl, isMultisampled ? state : state with { AlphaToCoverage = false });
                item.Material.Bind(gl, pass, item.Deformation);
                item.Mesh.Draw(gl, item.Submesh);
            }
        }

        GlState.Apply(gl, GlState.Plain);
        Clear();
    }

    private void Clear()
    {
        items.AsSpan(0, count).Clear();
        poses.Clear();
        count = 0;
    }

    private void Add(in Item item, ulong turn)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, 2 * count);
            Array.Resize(ref order, 2 * count);
        }

        (items[count], order[count]) = (item, turn << IndexBits | (uint)count);
        count++;
    }

    /// <summary>Positive floats sort like their bits.</summary>
    private ulong DistanceOf(Vector3 point) =>
        (BitConverter.SingleToUInt32Bits(Vector3.DistanceSquared(point, eye)) & int.MaxValue) >> (31 - DistanceBits);

    private bool IsOutOfSight(Bounds box)
    {
        var columns = Matrix4x4.Transpose(worldToClip);
        foreach (var plane in (ReadOnlySpan<Vector4>)[columns.W + columns.X, columns.W - columns.X, columns.W + columns.Y, columns.W - columns.Y])
        {
            if (Vector4.Dot(plane, new Vector4(box.Center, 1)) + Vector3.Dot(Vector3.Abs(plane.AsVector3()), box.Extents) < 0)
                return true;
        }

        return false;
    }

    private readonly record struct Item(
        MeshBuffers Mesh, MaterialBinding Material, int Submesh, int PoseRow, Deformation Deformation, bool IsMirrored);
}
