/*
 * Maps single values between engine and message types without rounding, clamping or normalising
 * them. Matrices are the exception to copying by position: they are transposed both ways, so the
 * engine's M41 is the stored M03 and a round trip restores the matrix. Bounds and topologies can
 * be refused, with an exception. The sequence converters call these methods for each element;
 * unlike those, these don't accept a null message.
 */
using Kelvo.Engine;

namespace KelvoCore.Common.Types.Serializable;

/// <summary>Copies the engine's values to their messages (<c>ToKelvo</c>) and back (<c>ToEngine</c>), field by field.</summary>
public static class SerializableTypeConversionUtil
{
    public static Pb.Rect ToKelvo(this Rect rect) => new() { X = rect.X, Y = rect.Y, Width = rect.Width, Height = rect.Height };

    public static Rect ToEngine(this Pb.Rect rect) => new(rect.X, rect.Y, rect.Width, rect.Height);

    public static Pb.Vector2 ToKelvo(this Vector2 vector) => new() { X = vector.X, Y = vector.Y };

    public static Vector2 ToEngine(this Pb.Vector2 vector) => new(vector.X, vector.Y);

    public static Pb.Vector3 ToKelvo(this Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };

    public static Vector3 ToEngine(this Pb.Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    public static Pb.Vector4 ToKelvo(this Vector4 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z, W = vector.W };

    public static Vector4 ToEngine(this Pb.Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);

    public static Pb.Color ToKelvo(this Color color) => new() { R = color.R, G = color.G, B = color.B, A = color.A };

    public static Color ToEngine(this Pb.Color color) => new(color.R, color.G, color.B, color.A);

    public static Pb.Quaternion ToKelvo(this Quaternion q) => new() { X = q.X, Y = q.Y, Z = q.Z, W = q.W };

    public static Quaternion ToEngine(this Pb.Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    /// <summary>Stored matrices act on column vectors and the engine's on row vectors, so rows become columns.</summary>
    public static Pb.Matrix4x4 ToKelvo(this Matrix4x4 m) => new()
    {
        M00 = m.M11, M01 = m.M21, M02 = m.M31, M03 = m.M41,
        M10 = m.M12, M11 = m.M22, M12 = m.M32, M13 = m.M42,
        M20 = m.M13, M21 = m.M23, M22 = m.M33, M23 = m.M43,
        M30 = m.M14, M31 = m.M24, M32 = m.M34, M33 = m.M44,
    };

    /// <inheritdoc cref="ToKelvo(Matrix4x4)"/>
    public static Matrix4x4 ToEngine(this Pb.Matrix4x4 m) => new(
        m.M00, m.M10, m.M20, m.M30,
        m.M01, m.M11, m.M21, m.M31,
        m.M02, m.M12, m.M22, m.M32,
        m.M03, m.M13, m.M23, m.M33);

    /// <summary>
    /// The arguments go by position, the four weights first and then the four bone indices in the
    /// same order, so weight n belongs to index n. The weights' total is not checked.
    /// </summary>
    public static BoneWeight ToEngine(this Pb.BoneWeight w) =>
        new(w.Weight0, w.Weight1, w.Weight2, w.Weight3, w.BoneIndex0, w.BoneIndex1, w.BoneIndex2, w.BoneIndex3);

    /// <summary>
    /// The message holds the full size, while the constructor is given half of it: a size of (2, 4,
    /// 6) is passed as (1, 2, 3). An absent centre or size throws MissingMessageFieldException
    /// instead of counting as zero.
    /// </summary>
    public static Bounds ToEngine(this Pb.Bounds bounds) =>
        new(Required(bounds.Center, "Bounds.center").ToEngine(), Required(bounds.Size, "Bounds.size").ToEngine() / 2);

    public static Pb.MeshTopology ToKelvo(this MeshTopology topology) =>
        topology == MeshTopology.Triangles ? Pb.MeshTopology.Triangles : throw CannotCast(topology);

    /// <summary>
    /// A message can carry an enum number that has no name, and that is refused here as well.
    /// </summary>
    public static MeshTopology ToEngine(this Pb.MeshTopology topology) =>
        topology == Pb.MeshTopology.Triangles ? MeshTopology.Triangles : throw CannotCast(topology);

    /// <summary>
    /// Returns the exception so that the callers can throw it inside a conditional expression; the
    /// Enum parameter takes both topology types.
    /// </summary>
    private static InvalidCastException CannotCast(Enum topology) => new($"Cannot cast meshTopology: {topology}");
}
