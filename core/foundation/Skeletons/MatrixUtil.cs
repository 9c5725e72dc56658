using Kelvo.Engine;

namespace KelvoCore.Plugin;

/// <summary>Takes a matrix apart into a transform.</summary>
public static class MatrixUtil
{
    /// <summary>Keeps the direction of the Z axis exactly; shear and mirroring are lost.</summary>
    public static void DecomposeTRS(Matrix4x4 m, out Vector3 translate, out Quaternion rotation, out Vector3 scale)
    {
        translate = m.Translation;
        rotation = MathUtil.LookRotation(m.Z.AsVector3(), m.Y.AsVector3());
        scale = new Vector3(m.X.Length(), m.Y.Length(), m.Z.Length());
    }
}
