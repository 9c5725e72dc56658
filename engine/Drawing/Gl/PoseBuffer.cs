using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// The matrices and blend-shape shares of all that one camera draws, sent in one piece; <c>Mesh.inc</c> reads them.
/// </summary>
/// <remarks>
/// A texture, not a uniform block: that would limit a mesh's bones, and software rasterisers compile it slowly.
/// </remarks>
internal sealed class PoseBuffer
{
    public const int RowsOfAMatrix = 3;

    private const uint PoseLocation = 14;

    private readonly BufferTexture texels = new(GlState.PoseUnit, GLEnum.Rgba32f, BufferUsageARB.StreamDraw);
    private readonly List<Vector4> rows = [];
    private int boundRow;

    public void Clear() => rows.Clear();

    /// <summary>Adds how a renderer stands now.</summary>
    public Pose Add(Renderer renderer, GpuMesh mesh)
    {
        var start = rows.Count;
        var deformation = Deformation.None;
        var skinned = renderer as SkinnedRenderer;
        if (skinned is not null && mesh.Buffers.UsedBones is { Length: > 0 } bones)
        {
            deformation = Deformation.Skinned;
            foreach (ref readonly var bone in bones.AsSpan())
                AddMatrix(skinned.MeshToWorld(bone.Index, bone.BindPose));
        }
        else
        {
            AddMatrix(renderer.Transform.LocalToWorld);
        }

        var firstShape = rows.Count;
        if (skinned is { BlendShapeWeights.Length: > 0 })
            AddShapes(skinned.BlendShapeWeights, mesh);

        return new Pose(start, firstShape, rows.Count, rows.Count > firstShape ? deformation | Deformation.Shaped : deformation);
    }

    public ReadOnlySpan<Vector4> MatricesOf(in Pose pose) => CollectionsMarshal.AsSpan(rows)[pose.FirstMatrix..pose.FirstShape];

    public void Upload(GL gl)
    {
        texels.Upload<Vector4>(gl, CollectionsMarshal.AsSpan(rows));
        texels.Bind(gl);
        boundRow = -1;
    }

    public void Bind(GL gl, in Pose pose)
    {
        if (pose.FirstMatrix != boundRow)
            gl.VertexAttrib3(PoseLocation, (float)(boundRow = pose.FirstMatrix), pose.FirstShape, pose.End);
    }

    private void AddMatrix(in Matrix4x4 matrix)
    {
        var columns = Matrix4x4.Transpose(matrix);
        rows.Add(columns.X);
        rows.Add(columns.Y);
        rows.Add(columns.Z);
    }

    private void AddShapes(float[] weights, GpuMesh mesh)
    {
        var stretches = mesh.Buffers.Shapes.Stretches;
        for (var shape = 0; shape < Math.Min(weights.Length, stretches.Length); shape++)
        {
            for (var frame = 0; weights[shape] != 0 && frame < stretches[shape].Length; frame++)
            {
                var stretch = stretches[shape][frame];
                var share = mesh.BlendShapes[shape].ShareOf(frame, weights[shape]);
                if (share != 0 && stretch.Z > 0)
                    rows.Add(new Vector4(stretch, share));
            }
        }
    }

    /// <summary>The rows of one renderer: three for each matrix, then one for each blend shape that shows.</summary>
    public readonly record struct Pose(int FirstMatrix, int FirstShape, int End, Deformation Deformation);
}
