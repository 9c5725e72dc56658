using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// The triangles that can show of all toon submeshes in one drawing. All cores pick them, before the rasteriser needs any.
/// </summary>
/// <remarks>It queues itself on the thread pool, since <see cref="Parallel"/> would allocate in every frame.</remarks>
internal sealed class PickedTriangles(PoseBuffer poses) : IThreadPoolWorkItem
{
    [ThreadStatic]
    private static PosedPart? scratch;

    private readonly List<Entry> entries = [];

    /// <summary>Each entry has room here for all its indices twice: for its surface, and then for its hull.</summary>
    private int[] indices = [];
    private int reserved;
    private int mostVertices;
    private int mostIndices;
    private SoftwareView view;
    private int unclaimed;
    private int unfinished;
    private ExceptionDispatchInfo? failure;

    public void Clear()
    {
        entries.Clear();
        reserved = 0;
        failure = null;
    }

    /// <summary>Returns the number by which to ask for the submesh's triangles.</summary>
    public int Add(in ToonSubmesh submesh)
    {
        entries.Add(new Entry(submesh, reserved));
        reserved += 2 * submesh.Part.Indices.Length;
        mostVertices = Math.Max(mostVertices, submesh.Renderer.Mesh!.VertexCount);
        mostIndices = Math.Max(mostIndices, submesh.Part.Indices.Length);
        return entries.Count - 1;
    }

    public void Pick(in SoftwareView seen)
    {
        if (indices.Length < reserved)
            indices = new int[reserved + reserved / 4];

        view = seen;
        unfinished = entries.Count;
        Volatile.Write(ref unclaimed, entries.Count);
        for (var helper = 1; helper < Math.Min(Environment.ProcessorCount, entries.Count); helper++)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);

        // The main thread waits only for entries that a helper has begun, so a busy pool holds nothing up.
        Execute();
        for (SpinWait wait = default; Volatile.Read(ref unfinished) > 0;)
            wait.SpinOnce(sleep1Threshold: -1);

        failure?.Throw();
    }

    /// <summary>Picks for one entry after another, until all are taken.</summary>
    public void Execute()
    {
        while (Interlocked.Decrement(ref unclaimed) is >= 0 and var number)
        {
            try
            {
                PickFor(ref CollectionsMarshal.AsSpan(entries)[number]);
            }
            catch (Exception exception)
            {
                failure = ExceptionDispatchInfo.Capture(exception);
            }

            Interlocked.Decrement(ref unfinished);
        }
    }

    /// <param name="pass">The surface is the first, the outline the second.</param>
    public ReadOnlySpan<int> Of(int number, int pass)
    {
        var entry = entries[number];
        return pass == 0
            ? indices.AsSpan(entry.Start, entry.SurfaceCount)
            : indices.AsSpan(entry.Start + entry.SurfaceCount, entry.HullCount);
    }

    private void PickFor(ref Entry entry)
    {
        var submesh = entry.Submesh;
        var posed = scratch ??= new PosedPart();
        posed.Reserve(mostVertices, mostIndices);
        posed.Pose(submesh, poses.MatricesOf(submesh.Pose), view);
        entry.SurfaceCount = posed.PickSurface(submesh.Surface, indices.AsSpan(entry.Start));
        if (submesh.Hull is { } hull)
            entry.HullCount = posed.PickHull(hull.Cull, indices.AsSpan(entry.Start + entry.SurfaceCount));
    }

    private record struct Entry(ToonSubmesh Submesh, int Start, int SurfaceCount = 0, int HullCount = 0);
}
