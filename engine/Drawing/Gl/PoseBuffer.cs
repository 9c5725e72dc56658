using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>The matrices and blend-shape shares of all that one camera draws, sent in one piece; <c>Mesh.inc</c> reads them.</summary>
internal sealed unsafe class PoseBuffer(GL gl)
{
    public const int FirstMatrixRow = 1;
    public const int RowsOfAMatrix = 3;

    private const int RowBytes = 16;

    private readonly GlObject buffer = GlObject.Buffer(gl);
    private readonly int mostRows = ShaderProgram.MostPoseRows(gl);
    private readonly int alignment = Math.Max(gl.GetInteger(GLEnum.UniformBufferOffsetAlignment) / RowBytes, 1);
    private Vector4[] rows = new Vector4[4096];
    private int count;
    private int boundRow;

    public int MostBones => (mostRows - FirstMatrixRow) / RowsOfAMatrix;

    public void Clear() => count = 0;

    /// <summary>Adds how a renderer stands now, and returns its first row.</summary>
    public int Add(Renderer renderer, GpuMesh mesh, out Deformation deformation)
    {
        var start = (count + alignment - 1) / alignment * alignment;
        if (rows.Length < start + mostRows)
            Array.Resize(ref rows, 2 * (start + mostRows));

        count = start + FirstMatrixRow;
        deformation = Deformation.None;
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

        var firstShape = count;
        if (skinned is { BlendShapeWeights.Length: > 0 })
            AddShapes(skinned.BlendShapeWeights, mesh, start + mostRows);

        if (count > firstShape)
            deformation |= Deformation.Shaped;

        rows[start] = new Vector4(firstShape - start, count - start, 0, 0);
        return start;
    }

    public void Upload(GL gl)
    {
        // A bound range must be as long as the shader's block, so the buffer reaches that far beyond the last pose.
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer.Name);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)(count + mostRows) * RowBytes, null, BufferUsageARB.StreamDraw);
        gl.BufferSubData<Vector4>(BufferTargetARB.UniformBuffer, 0, rows.AsSpan(0, count));
        boundRow = -1;
    }

    public void Bind(GL gl, int row)
    {
        if (row != boundRow)
            gl.BindBufferRange(GLEnum.UniformBuffer, (uint)UniformBlock.Pose, buffer.Name, row * RowBytes, (nuint)mostRows * RowBytes);

        boundRow = row;
    }

    private void AddMatrix(in Matrix4x4 matrix)
    {
        var columns = Matrix4x4.Transpose(matrix);
        (rows[count], rows[count + 1], rows[count + 2]) = (columns.X, columns.Y, columns.Z);
        count += RowsOfAMatrix;
    }

    private void AddShapes(float[] weights, GpuMesh mesh, int end)
    {
        var stretches = mesh.Buffers.Shapes.Stretches;
        for (var shape = 0; shape < Math.Min(weights.Length, stretches.Length); shape++)
        {
            for (var frame = 0; weights[shape] != 0 && frame < stretches[shape].Length && count < end; frame++)
            {
                var (stretch, share) = (stretches[shape][frame], mesh.BlendShapes[shape].ShareOf(frame, weights[shape]));
                if (share != 0 && stretch.Z > 0)
                    rows[count++] = new Vector4(stretch, share);
            }
        }
    }
}
