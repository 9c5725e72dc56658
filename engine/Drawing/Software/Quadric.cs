namespace Kelvo.Engine.Drawing.Software;

/// <summary>A weighted set of planes, which tells how far a point lies from them on average.</summary>
internal readonly record struct Quadric(
    double Xx, double Yy, double Zz, double Xy, double Xz, double Yz, double X, double Y, double Z, double One, double Weight)
{
    /// <param name="normal">A longer one than 1 makes distances from this plane count for so much more.</param>
    public static Quadric OfPlane(Vector3 point, Vector3 normal, double weight)
    {
        double x = normal.X, y = normal.Y, z = normal.Z;
        var d = -(x * point.X + y * point.Y + z * point.Z);
        return new Quadric(weight * x * x, weight * y * y, weight * z * z, weight * x * y, weight * x * z, weight * y * z,
            weight * x * d, weight * y * d, weight * z * d, weight * d * d, weight);
    }

    public static Quadric operator +(in Quadric a, in Quadric b) => new(
        a.Xx + b.Xx, a.Yy + b.Yy, a.Zz + b.Zz, a.Xy + b.Xy, a.Xz + b.Xz, a.Yz + b.Yz,
        a.X + b.X, a.Y + b.Y, a.Z + b.Z, a.One + b.One, a.Weight + b.Weight);

    public float DistanceTo(Vector3 point)
    {
        double x = point.X, y = point.Y, z = point.Z;
        var squares = Xx * x * x + Yy * y * y + Zz * z * z + 2 * (Xy * x * y + Xz * x * z + Yz * y * z + X * x + Y * y + Z * z);
        return Weight > 0 ? (float)Math.Sqrt(Math.Abs(squares + One) / Weight) : 0;
    }
}
