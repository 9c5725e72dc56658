/*
 * Collects the submeshes a camera sees and draws them in the order of packed 64-bit keys. Begin
 * takes the camera's layers, position and frustum and empties the list, Add tests each renderer
 * and stores one item and key per submesh, and Draw uploads the poses, sorts the keys, draws and
 * empties the list again. The items stay where they were added; only keys move, and their low bits
 * lead back to the item. Poses are shared with the software drawing, which may take over the
 * triangles.
 */
using Kelvo.Engine.Drawing.Software;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// The submeshes that one camera sees, drawn by queue. Within a queue solid renderers go from near to far, which spares
/// hidden pixels, and blended ones from far to near; the submeshes of one renderer keep their order.
/// </summary>
internal sealed class DrawList
{
    /// <summary>
    /// From the top, a key holds 14 bits of queue, 26 of distance and 24 of item index, so
    /// comparing keys as plain numbers compares queue first, then distance, then order of adding.
    /// </summary>
    private const int IndexBits = 24;
    private const ulong IndexMask = (1 << IndexBits) - 1;
    private const int DistanceBits = 26;
    private const ulong Farthest = (1 << DistanceBits) - 1;
    /// <summary>
    /// The 14 queue bits end at 16383; taking off FirstBlended leaves room for Add to raise a queue
    /// by that amount without overflowing the key.
    /// </summary>
    private const int HighestQueue = (1 << (64 - IndexBits - DistanceBits)) - 1 - RenderQueues.FirstBlended;

    private readonly PoseBuffer poses = new();
    private readonly SoftwareDrawing software;
    private Item[] items = new Item[256];
    private ulong[] keys = new ulong[256];
    private ulong[] order = new ulong[256];
    private int count;
    private int sortedCount;
    private uint layers;
    private Vector3 eye;
    private Frustum frustum;
    private bool isForSoftware;

    public DrawList() => software = new SoftwareDrawing(poses);

    /// <summary>The pixels that the list can touch, where it pays to know them; otherwise empty.</summary>
    public ReadOnlySpan<Rect> CoveredAreas => isForSoftware ? software.CoveredAreas : [];

    public void Begin(Camera camera, Rect pixels, Sampling sampling)
    {
        layers = camera.CullingMask;
        eye = camera.Transform.Position;
        frustum = new Frustum(camera);
        isForSoftware = software.TryBegin(camera, pixels, sampling);
        Clear();
    }

    public void Add(GL gl, Renderer renderer)
    {
        if ((layers & 1u << renderer.Owner.Layer) == 0 || renderer.Mesh is not { } mesh)
            return;

        if (IsOutOfSight(renderer, mesh))
            return;

        mesh.Buffers.Refresh(gl);
        var pose = poses.Add(renderer, mesh);
        ref readonly var placement = ref renderer.Transform.LocalToWorld;
        // The triple product of the axes turns negative when an odd number of them is flipped: a
        // scale of (-1, 1, 1) gives -1, while (-1, -1, 1) gives 1.
        var isMirrored =
            Vector3.Dot(Vector3.Cross(placement.X.AsVector3(), placement.Y.AsVector3()), placement.Z.AsVector3()) < 0;
        // Squared distance is enough, since only the order counts. DistanceOf drops the lowest 5
        // of the float's 31 bits to fit 26, so nearly equal distances can tie.
        var distance = DistanceOf(Vector3.Transform(mesh.Bounds.Center, placement));
        var materials = renderer.Materials;
        var submeshes = mesh.Buffers.Submeshes;
        var shapes = (pose.Deformation & Deformation.Shaped) != 0 ? mesh.Buffers.Shapes : null;
        var parts = isForSoftware ? software.Add(renderer, mesh) : null;
        for (int submesh = 0, end = Math.Min(materials.Length, submeshes.Length); submesh < end; submesh++)
        {
            if (submeshes[submesh].Count == 0 || materials[submesh] is not { IsAlive: true } material)
                continue;

            var queue = Math.Min(material.RenderQueue, HighestQueue);
            // Subtracting from Farthest reverses the order, so that a larger distance gives a
            // smaller key and blended submeshes come far to near.
            var turn = queue < RenderQueues.FirstBlended ? distance : Farthest - distance;
            // Raised after the turn is chosen, so a solid submesh that has to wait still sorts
            // near to far within its later queue.
            if (isForSoftware && !SoftwareDrawing.GoesFirst(renderer, queue))
                queue += RenderQueues.FirstBlended;

            // The cast relies on software.Add returning parts for skinned renderers only.
            var number = parts is null
                ? null
                : software.AddSubmesh(gl, (SkinnedRenderer)renderer, parts, submesh, material, pose, isMirrored);
            var item = new Item(submeshes[submesh], shapes, material.Binding, pose, isMirrored, number);
            Add(item, (ulong)queue << DistanceBits | turn);
        }
    }

    public void Draw(GL gl, bool isMultisampled)
    {
        software.PickTriangles();
        poses.Upload(gl);
        MeshBuffers.SetDefaults(gl);
        Sort();
        foreach (var key in order.AsSpan(0, count))
        {
            ref readonly var item = ref items[key & IndexMask];
            poses.Bind(gl, item.Pose);
            GlState.SetMirrored(gl, item.IsMirrored);
            item.Shapes?.Bind(gl);
            for (int pass = 0, passes = item.Material.Refresh(gl); pass < passes; pass++)
            {
                var state = item.Material.StateOf(pass);
                GlState.Apply(gl, isMultisampled ? state : state with { AlphaToCoverage = false });
                item.Material.Bind(gl, pass, item.Pose.Deformation);
                if (isForSoftware)
                    software.Draw(gl, item.Indices, item.SoftwareNumber, pass);
                else
                    item.Indices.Draw(gl);
            }
        }

        GlState.Apply(gl, GlState.Plain);
        Clear();
    }

    /// <summary>Tries the last drawing's order first: from one frame to the next it rarely changes.</summary>
    private void Sort()
    {
        // With an unchanged count, the old indices still name each slot once. If they were 2, 0,
        // 1, the new keys are read as keys[2], keys[0], keys[1], and no sort is needed when these
        // already rise. With another count the keys are taken as added.
        var isSorted = true;
        for (var i = 0; i < count; i++)
        {
            order[i] = keys[count == sortedCount ? (int)(order[i] & IndexMask) : i];
            isSorted &= i == 0 || order[i - 1] < order[i];
        }

        if (!isSorted)
            order.AsSpan(0, count).Sort();

        sortedCount = count;
    }

    private void Clear()
    {
        // Drops the references to materials and shapes, so the list keeps none alive between
        // drawings. The order and sortedCount stay, because the next Sort starts from them.
        items.AsSpan(0, count).Clear();
        poses.Clear();
        software.Clear();
        count = 0;
    }

    /// <summary>
    /// The index in the low bits makes every key unique, so submeshes of one renderer in the same
    /// queue keep their order even under an unstable sort.
    /// </summary>
    private void Add(in Item item, ulong turn)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, 2 * count);
            Array.Resize(ref keys, 2 * count);
            Array.Resize(ref order, 2 * count);
        }

        (items[count], keys[count]) = (item, turn << IndexBits | (uint)count);
        count++;
    }

    /// <summary>Positive floats sort like their bits.</summary>
    private ulong DistanceOf(Vector3 point) =>
        (BitConverter.SingleToUInt32Bits(Vector3.DistanceSquared(point, eye)) & int.MaxValue) >> (31 - DistanceBits);

    private bool IsOutOfSight(Renderer renderer, GpuMesh mesh) => renderer is SkinnedRenderer skinned
        ? mesh.BoneBoxes.IsOutOfSight(skinned, frustum)
        : frustum.SidesBeyond(renderer.Bounds) != 0;

    private readonly record struct Item(
        IndexRange Indices, ShapeBuffer? Shapes, MaterialBinding Material, PoseBuffer.Pose Pose, bool IsMirrored,
        int? SoftwareNumber);
}
