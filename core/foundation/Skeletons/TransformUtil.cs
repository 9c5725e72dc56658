using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>Weights, sums and applies transform differences.</summary>
public static class TransformUtil
{
    public static TransformDifference MultiplyDifference(TransformDifference diff, float k) =>
        new(diff.Position * k, diff.LogRotation * k, diff.Scale * k);

    public static TransformDifference MultiplyAddDifference(TransformDifference diff1, TransformDifference diff2, float k) =>
        new(diff1.Position + diff2.Position * k, diff1.LogRotation + diff2.LogRotation * k, diff1.Scale + diff2.Scale * k);

    /// <summary>The difference turns the bone in its own frame, before the bone's rotation.</summary>
    public static Transform ApplyDifference(Transform original, TransformDifference diff) =>
        new(original.Position + diff.Position,
            original.Rotation * QuaternionUtil.Exp(diff.LogRotation),
            original.Scale + diff.Scale);
}
