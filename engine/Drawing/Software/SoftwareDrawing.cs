using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Software;

/// <summary>
/// How a <see cref="DrawList"/> hands its triangles to a software rasteriser, which takes them one by one on the main thread.
/// Toon characters lose those that cannot show: details far below a pixel, and the faces that a pass would cull.
/// Only the cameras of a running frame come this way; photos and thumbnails keep every triangle.
/// </summary>
internal sealed class SoftwareDrawing
{
    private const float TolerancePixels = 0.3f;

    /// <summary>The rasteriser's other threads begin only at a flush; until then they would idle.</summary>
    private const int IndicesBetweenFlushes = 3 * 6000;

    private readonly PosedPart posed = new();
    private readonly CoveredBands covered = new();
    private GlObject? picked;
    private Vector3 eye;
    private float toleranceAMetre;
    private int unflushed;

    /// <summary>Lets tests and measures go a graphics card's way on a software rasteriser.</summary>
    public static bool IsOff { get; set; }

    /// <summary>Holds all pixels that the renderers added so far can touch.</summary>
    public ReadOnlySpan<Rect> CoveredAreas => covered.Areas;

    /// <summary>False for a drawing that goes the plain way.</summary>
    public bool TryBegin(Camera camera, Rect pixels)
    {
        if (IsOff || Frame.DrawingCamera != camera || camera.IsOrthographic || !Gpu.IsSoftware)
            return false;

        eye = camera.Transform.Position;
        toleranceAMetre = 2 * TolerancePixels / (MathF.Abs(camera.Projection.M22) * pixels.Height);
        covered.Begin(camera, pixels);
        unflushed = 0;
        return true;
    }

    /// <summary>What stands in for a submesh; null for one that is drawn as it is.</summary>
    /// <param name="parts">What <see cref="Add"/> gave for the renderer.</param>
    /// <remarks>What has no outline is mostly a layer that lies closely on another, such as an iris, and would sink in.</remarks>
    public static MeshPart? PartFor(MeshPart[]? parts, int submesh, RenderMaterial material) =>
        parts is not null && material.Shader.Name == Shader.ToonName && material.GetFloat("_OutlineWidthMode") != 0
            ? parts[submesh]
            : null;

    /// <summary>Returns the submeshes as finely as this camera needs them; null for a renderer that is drawn as it is.</summary>
    public MeshPart[]? Add(Renderer renderer, GpuMesh mesh)
    {
        var skinned = renderer as SkinnedRenderer;
        var box = skinned is null ? renderer.Bounds : mesh.BoneBoxes.Around(skinned);
        covered.Add(box);
        if (skinned is null || mesh.BoneWeights.Length == 0 || mesh.Normals.Length == 0 || !mesh.Detail.IsReadyToDraw())
            return null;

        var distance = Vector3.Distance(eye, Vector3.Clamp(eye, box.Min, box.Max));
        var (bone, bindPose) = mesh.Buffers.UsedBones[0];
        return mesh.Detail.Within(toleranceAMetre * distance / skinned.MeshToWorld(bone, bindPose).Y.Length());
    }

    /// <summary>Comes before the passes of a part.</summary>
    public void Pose(SkinnedRenderer renderer, MeshPart part, ReadOnlySpan<Vector4> rows, bool isMirrored) =>
        posed.Pose(renderer, part, rows, eye, isMirrored);

    /// <param name="part">What is drawn in place of <paramref name="range"/>, if anything.</param>
    public void Draw(GL gl, in IndexRange range, MeshPart? part, CullMode cull)
    {
        if (part is null)
        {
            range.Draw(gl);
            Count(gl, range.Count);
            return;
        }

        var indices = cull switch { CullMode.Back => posed.Front, CullMode.Front => posed.Back, _ => part.Indices };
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
        if (unflushed < IndicesBetweenFlushes)
            return;

        gl.Flush();
        unflushed = 0;
    }
}
