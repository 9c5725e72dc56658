namespace KelvoCore.Common.Algorithm;

/// <summary>Turns the logarithm of a rotation back into the rotation.</summary>
public static class QuaternionUtil
{
    /// <summary>Without an axis the result is the identity, whatever length W asks for.</summary>
    public static Quaternion Exp(Vector4 logQuat)
    {
        var axis = logQuat.AsVector3();
        var halfAngle = axis.Length();
        if (halfAngle < float.Epsilon)
            return Quaternion.Identity;

        var length = MathF.Exp(logQuat.W);
        return new Quaternion(length * axis / halfAngle * MathF.Sin(halfAngle), length * MathF.Cos(halfAngle));
    }
}
