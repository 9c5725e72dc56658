namespace Kelvo.Engine.Gltf;

/// <summary>
/// Turns the values of a right-handed file into ours by mirroring one axis. Each conversion is its own inverse.
/// </summary>
public sealed class GltfSpace
{
    private readonly Vector3 signs;

    private GltfSpace(Vector3 signs) => this.signs = signs;

    /// <summary>A model that faces +Z with its left at +X, as plain glTF and our own art do.</summary>
    public static GltfSpace FacingPlusZ { get; } = new(new Vector3(-1, 1, 1));

    /// <summary>A model that faces −Z, as VRM 0.x does.</summary>
    public static GltfSpace FacingMinusZ { get; } = new(new Vector3(1, 1, -1));

    /// <summary>A position, an offset or a direction.</summary>
    public Vector3 Mirror(Vector3 vector) => vector * signs;

    /// <summary>A rotation, or the logarithm of one.</summary>
    public Quaternion Mirror(Quaternion rotation) => new(new Vector3(rotation.X, rotation.Y, rotation.Z) * -signs, rotation.W);

    public Matrix4x4 Mirror(Matrix4x4 matrix) => Matrix4x4.CreateScale(signs) * matrix * Matrix4x4.CreateScale(signs);

    /// <summary>The side of the bitangent changes with the handedness.</summary>
    public Vector4 MirrorTangent(Vector4 tangent) => tangent * new Vector4(signs, -1);

    /// <summary>Files count v from the top of a picture, we count it from the bottom.</summary>
    public static Vector2 FlipUV(Vector2 uv) => new(uv.X, 1 - uv.Y);

    /// <summary>The offset that places a scaled texture alike when v is counted from the other end.</summary>
    public static Vector2 FlipOffset(Vector2 offset, Vector2 scale) => new(offset.X, 1 - offset.Y - scale.Y);

    /// <summary>Reorders the corners of each triangle, in place, so that it keeps its front after mirroring.</summary>
    public static int[] Turn(int[] triangles)
    {
        for (var i = 0; i + 2 < triangles.Length; i += 3)
            (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);

        return triangles;
    }
}
