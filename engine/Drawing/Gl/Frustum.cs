namespace Kelvo.Engine.Drawing.Gl;

/// <summary>The four planes through the edges of a camera's picture.</summary>
internal readonly struct Frustum(Camera camera)
{
    public const int AllSides = 0b1111;

    private readonly Matrix4x4 clip = Matrix4x4.Transpose(camera.View * camera.Projection);

    /// <summary>A bit for each plane that the box lies wholly beyond.</summary>
    public int SidesBeyond(in Bounds box)
    {
        ReadOnlySpan<Vector4> planes = [clip.W + clip.X, clip.W - clip.X, clip.W + clip.Y, clip.W - clip.Y];
        var sides = 0;
        for (var i = 0; i < planes.Length; i++)
        {
            var radius = Vector3.Dot(Vector3.Abs(planes[i].AsVector3()), box.Extents);
            if (Vector4.Dot(planes[i], new Vector4(box.Center, 1)) + radius < 0)
                sides |= 1 << i;
        }

        return sides;
    }
}
