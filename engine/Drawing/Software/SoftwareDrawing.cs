using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// How a <see cref="DrawList"/> hands its triangles to a software rasteriser, which takes them one by one on the main thread.
/// Toon characters lose those that cannot show: details far below a pixel, the faces that a pass would cull, and those that
/// cover no sample.
/// Only the cameras of a running frame come this way; photos and thumbnails keep every triangle.
/// </summary>
internal sealed class SoftwareDrawing(PoseBuffer poses)
{
    private const float TolerancePixels = 0.3f;

    /// <summary>
    /// The rasteriser's other threads begin only at a flush; until then they would idle. Each has its price, though, and scenery
    /// keeps them busy for longer.
    /// </summary>
    private const int LeastBetweenFlushes = 3 * 6000, MostBetweenFlushes = 3 * 25_000;

    private readonly PickedTriangles triangles = new(poses);
    private readonly CoveredBands covered = new();
    private GlObject? picked;
    private SoftwareView view;
    private int unflushed;
    private int drawnScenery;

    /// <summary>Lets tests and measures go a graphics card's way on a software rasteriser.</summary>
    public static bool IsOff { get; set; }

    /// <summary>Holds all pixels that the renderers added so far can touch.</summary>
    public ReadOnlySpan<Rect> CoveredAreas => covered.Areas;

    /// <summary>
    /// Solid scenery comes before all else, so that the other threads shade its large surfaces while the main thread hands in the
    /// characters. A shadow that lies on it stays behind them, since it falls on their feet too.
    /// </summary>
    public static bool GoesFirst(Renderer renderer, int queue) =>
        renderer is not SkinnedRenderer && queue <= RenderQueues.Cutout;

    /// <summary>False for a drawing that goes the plain way.</summary>
    public bool TryBegin(Camera camera, Rect pixels, Sampling sampling)
    {
        if (IsOff || Frame.DrawingCamera != camera || camera.IsOrthographic || !Gpu.IsSoftware)
            return false;

        // The samples of multisampling lie where the driver likes.
        var grid = sampling.Samples > 0
            ? SampleGrid.Unknown
            : new SampleGrid(camera.View * camera.Projection, sampling.AreaOf(pixels).Size);
        view = new SoftwareView(camera.Transform.Position, 2 / (MathF.Abs(camera.Projection.M22) * pixels.Height), grid);
        covered.Begin(camera, pixels);
        unflushed = 0;
        drawnScenery = 0;
        return true;
    }

    /// <summary>Returns the submeshes as finely as this camera needs them; null for a renderer that is drawn as it is.</summary>
    public MeshPart[]? Add(Renderer renderer, GpuMesh mesh)
    {
        var skinned = renderer as SkinnedRenderer;
        var box = skinned is null ? renderer.Bounds : mesh.BoneBoxes.Around(skinned);
        covered.Add(box);
        if (skinned is null || mesh.BoneWeights.Length == 0 || mesh.Normals.Length == 0 || !mesh.Detail.IsReadyToDraw())
            return null;

        var distance = Vector3.Distance(view.Eye, Vector3.Clamp(view.Eye, box.Min, box.Max));
        var (bone, bindPose) = mesh.Buffers.UsedBones[0];
        var tolerance = TolerancePixels * view.PixelAMetre * distance;
        return mesh.Detail.Within(tolerance / skinned.MeshToWorld(bone, bindPose).Y.Length());
    }

    /// <summary>Returns a submesh's number for <see cref="Draw"/>; null for one that is drawn as it is.</summary>
    /// <param name="parts">What <see cref="Add"/> gave for the renderer.</param>
    public int? AddSubmesh(
        GL gl, SkinnedRenderer renderer, MeshPart[] parts, int submesh, RenderMaterial material, in PoseBuffer.Pose pose,
        bool isMirrored)
    {
        if (material.Shader.Name != Shader.ToonName)
            return null;

        // What has no outline keeps all detail: it is mostly a layer close on another, such as an iris, and would sink in.
        var binding = material.Binding;
        DrawState? hull = binding.Refresh(gl) > 1 ? binding.StateOf(1) : null;
        var part = (hull is null ? renderer.Mesh!.Detail.Within(0) : parts)[submesh];
        return triangles.Add(new ToonSubmesh(renderer, part, material, pose, isMirrored, binding.StateOf(0), hull));
    }

    /// <summary>Comes after all has been added, and before anything is drawn.</summary>
    public void PickTriangles() => triangles.Pick(view);

    /// <summary>Lets go of what was added.</summary>
    public void Clear() => triangles.Clear();

    /// <param name="number">What <see cref="AddSubmesh"/> gave for <paramref name="range"/>.</param>
    public void Draw(GL gl, in IndexRange range, int? number, int pass)
    {
        if (number is null)
        {
            range.Draw(gl);
            drawnScenery += range.Count;
            Count(gl, range.Count);
            return;
        }

        var indices = triangles.Of(number.Value, pass);
        if (indices.IsEmpty)
            return;

        GlState.BindVertexArray(gl, range.VertexArray);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, (picked ??= GlObject.Buffer(gl)).Name);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StreamDraw);
        (range with { First = 0, Count = indices.Length }).Draw(gl);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, range.IndexBuffer);
        Count(gl, indices.Length);
    }

    private void Count(GL gl, int indices)
    {
        unflushed += indices;
        if (unflushed < Math.Clamp(drawnScenery, LeastBetweenFlushes, MostBetweenFlushes))
            return;

        gl.Flush();
        unflushed = 0;
    }
}
