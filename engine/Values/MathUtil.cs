namespace Kelvo.Engine;

/// <summary>
/// The arithmetic that <c>System.Numerics</c> lacks or does otherwise than we need. Space is left-handed, +Y up,
/// +Z forward; <c>a * b</c> of two quaternions applies <c>b</c> first, of two matrices <c>a</c> first.
/// </summary>
public static class MathUtil
{
    public const float DegreesToRadians = MathF.PI / 180;
    public const float RadiansToDegrees = 180 / MathF.PI;

    private const float ShortestDirection = 1e-5f;

    public static float Clamp01(float value) => Math.Clamp(value, 0, 1);

    /// <summary>Interpolates with <paramref name="share"/> clamped to 0..1.</summary>
    public static float Lerp(float from, float to, float share) => from + (to - from) * Clamp01(share);

    /// <summary>A share, clamped to 0..1, as one that grows from 0 to 1 without speed at either end.</summary>
    public static float SmoothStep(float share)
    {
        share = Clamp01(share);
        return share * share * (3 - 2 * share);
    }

    /// <summary>Equal but for a millionth of the larger value.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    /// <summary>The same direction, no longer than <paramref name="longest"/>.</summary>
    public static Vector3 ClampLength(Vector3 vector, float longest) =>
        vector.Length() is var length && length > longest ? vector * (longest / length) : vector;

    public static bool IsFinite(Vector3 vector) => Vector3.AllWhereAllBitsSet(Vector3.IsFinite(vector));

    public static bool IsFinite(Quaternion rotation) => Vector4.AllWhereAllBitsSet(Vector4.IsFinite(rotation.AsVector4()));

    /// <summary>The unit vector, or zero where <paramref name="vector"/> is too short to have a direction.</summary>
    public static Vector3 Normalize(Vector3 vector)
    {
        var length = vector.Length();
        return length > ShortestDirection ? vector / length : Vector3.Zero;
    }

    /// <inheritdoc cref="Normalize(Vector3)"/>
    public static Vector2 Normalize(Vector2 vector)
    {
        var length = vector.Length();
        return length > ShortestDirection ? vector / length : Vector2.Zero;
    }

    /// <summary>Scales, then rotates, then moves. The rotation is used as given, not normalised.</summary>
    public static Matrix4x4 Trs(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(rotation);
        return Matrix4x4.Create(matrix.X * scale.X, matrix.Y * scale.Y, matrix.Z * scale.Z, new Vector4(position, 1));
    }

    /// <summary>The inverse; for a singular matrix, one that sends every point to the origin.</summary>
    public static Matrix4x4 Inverse(Matrix4x4 matrix) =>
        Matrix4x4.Invert(matrix, out var inverse) ? inverse : new Matrix4x4 { M44 = 1 };

    /// <summary>Transforms a point and divides by w.</summary>
    public static Vector3 ProjectPoint(Vector3 point, Matrix4x4 matrix)
    {
        var projected = Vector4.Transform(point, matrix);
        return projected.AsVector3() / projected.W;
    }

    /// <summary>The field of view, in degrees, that shows <paramref name="factor"/> times the height.</summary>
    public static float WidenView(float fieldOfView, float factor) =>
        2 * MathF.Atan(MathF.Tan(fieldOfView / 2 * DegreesToRadians) * factor) * RadiansToDegrees;

    /// <summary>Turns +Z to <paramref name="forward"/> and +Y as near to <paramref name="up"/> as it can.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        var z = Normalize(forward);
        if (z == Vector3.Zero)
            return Quaternion.Identity;

        var x = Normalize(Vector3.Cross(up, z));
        if (x == Vector3.Zero)
            return FromToRotation(Vector3.UnitZ, z);

        var axes = Matrix4x4.Create(x.AsVector4(), Vector3.Cross(z, x).AsVector4(), z.AsVector4(), Vector4.UnitW);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(axes));
    }

    /// <summary>The shortest turn that takes one direction to another.</summary>
    public static Quaternion FromToRotation(Vector3 from, Vector3 to)
    {
        from = Normalize(from);
        to = Normalize(to);
        var w = 1 + Vector3.Dot(from, to);
        if (w > 1e-6f)
            return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), w));

        var helper = MathF.Abs(from.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        return new Quaternion(Normalize(helper - from * Vector3.Dot(from, helper)), 0);
    }

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        axis = Normalize(axis);
        return axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, degrees * DegreesToRadians);
    }

    /// <summary>Rolls about z, then pitches about x (positive looks down), then yaws about y; all in degrees.</summary>
    public static Quaternion Euler(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * DegreesToRadians, x * DegreesToRadians, z * DegreesToRadians);

    /// <inheritdoc cref="Euler(float, float, float)"/>
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>The angles that <see cref="Euler(Vector3)"/> takes, each in 0..360.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var m = Matrix4x4.CreateFromQuaternion(Quaternion.Normalize(rotation));
        var level = MathF.Sqrt(m.M31 * m.M31 + m.M33 * m.M33);
        var pitch = MathF.Atan2(-m.M32, level);

        // Looking straight up or down, yaw and roll are the same turn: all of it is reported as yaw.
        var (yaw, roll) = level > 1e-4f
            ? (MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22))
            : (MathF.Atan2(-m.M13, m.M11), 0);
        return new Vector3(Wrap(pitch), Wrap(yaw), Wrap(roll));

        static float Wrap(float radians)
        {
            var degrees = radians * RadiansToDegrees;
            return degrees < -1e-4f ? degrees + 360 : MathF.Max(degrees, 0);
        }
    }

    /// <summary>The angle between two directions in degrees, 0 where one of them has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b) =>
        MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b)) * RadiansToDegrees;

    /// <summary>The angle between two unit rotations in degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        var between = (Quaternion.Conjugate(a) * b).AsVector4();
        return 2 * MathF.Atan2(between.AsVector3().Length(), MathF.Abs(between.W)) * RadiansToDegrees;
    }
}
