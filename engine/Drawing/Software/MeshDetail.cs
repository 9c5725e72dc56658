using Kelvo.Engine.Drawing.Gl;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// A skinned mesh at several levels of detail. They are made on another thread, once the mesh has stayed as it is for a while.
/// </summary>
internal sealed class MeshDetail(GpuMesh mesh)
{
    /// <summary>A mesh that changes with a slider never gets this far.</summary>
    public const int CalmDrawings = 20;

    private const int MostIndices = 3 * 200_000;

    /// <summary>
    /// In metres. Beyond the last, skin would show through clothes, however small the picture is. They lie close together,
    /// since a mesh is drawn at the last one that its distance allows.
    /// </summary>
    private static readonly float[] Tolerances = [0, 0.0005f, 0.00075f, 0.001f, 0.0015f, 0.002f, 0.003f];

    /// <summary>One mesh at a time, since the rasteriser needs the other cores.</summary>
    private static Task simplifying = Task.CompletedTask;

    private readonly Lazy<PackedSkin> skin = new(() => PackedSkin.Of(mesh));
    private volatile MeshPart[][]? levels;
    private int drawings;

    public PackedSkin Skin => skin.Value;

    /// <summary>For measures and tests, which want to see the outcome.</summary>
    public static void WaitForAll() => simplifying.Wait();

    /// <summary>Counts one drawing; false while the mesh must be drawn as it is.</summary>
    public bool IsReadyToDraw()
    {
        if (drawings < CalmDrawings && ++drawings == CalmDrawings
            && mesh.Submeshes.All(submesh => submesh.Topology == MeshTopology.Triangles)
            && mesh.Submeshes.Sum(submesh => (long)submesh.Indices.Length) <= MostIndices)
            Begin(new MeshShape(mesh));

        return levels is not null;
    }

    /// <summary>The coarsest submeshes that are off by no more than so many metres.</summary>
    public MeshPart[] Within(float tolerance)
    {
        var level = Tolerances.Length - 1;
        while (level > 0 && !(Tolerances[level] <= tolerance))
            level--;

        return levels![level];
    }

    private void Begin(MeshShape shape) =>
        simplifying = simplifying.ContinueWith(_ => Callback.Run(shape, Simplify), TaskScheduler.Default);

    private void Simplify(MeshShape shape) => levels = Array.ConvertAll(Tolerances, new MeshSimplifier(shape).Simplify);
}
