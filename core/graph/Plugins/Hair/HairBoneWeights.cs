/*
 * Finds for a vertex the bone, or the two neighbouring bones, that move it. The constructor
 * derives segment directions and one separating plane per joint from the chain, and these arrays
 * are then only read. CalculateBoneWeight picks the nearest segment whose two planes enclose the
 * point, ShareOfSegment tells how far along it the point lies, and WeightInSegment turns that
 * share into weights. Points beyond the ends of the chain fall back to its first or last bone.
 */
using System.Runtime.CompilerServices;
using Kelvo.Engine;

namespace KelvoCore.Plugin;

/// <summary>
/// Weights the vertices of a strand to its bone chain. What lies between joints i and i + 1 follows bone i (bone 0 is
/// the head) and blends half into the neighbouring bone towards each joint.
/// </summary>
public sealed class HairBoneWeights
{
    // The middle of a segment, between these shares of its length, follows its own bone alone.
    private const float BlendShare = 0.475f;
    private const float RigidEnd = 0.525f;

    private readonly Vector3[] joints;
    private readonly Vector3[] directions;
    /// <summary>
    /// One plane normal per joint, so one more than there are directions. An inner joint takes the
    /// mean of its two directions, which tilts the plane halfway into the bend. The mean is not
    /// normalised; ShareOfSegment divides that length out again.
    /// </summary>
    private readonly Vector3[] separationPlaneDirs;

    public HairBoneWeights(IEnumerable<Vector3>? chain)
    {
        joints = [.. chain ?? []];
        directions = [.. joints.Zip(joints.Skip(1), static (from, to) => MathUtil.Normalize(to - from))];
        separationPlaneDirs = directions.Length == 0
            ? []
            : [directions[0], .. directions.Zip(directions.Skip(1), static (a, b) => (a + b) / 2), directions[^1]];
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public BoneWeight CalculateBoneWeight(Vector3 point)
    {
        // Bone 0 is also the answer for a chain of fewer than two joints, and for a point that no
        // case below claims.
        var result = BoneWeight.Rigid(0);
        if (directions.Length == 0)
            return result;

        // A point behind the first joint already has a candidate in bone 0, so a segment must be
        // at least as near to replace it. Otherwise any enclosing segment may win.
        var best = Vector3.Dot(point - joints[0], directions[0]) < 0 ? DistanceToSegment(point, 0) : float.PositiveInfinity;
        var last = directions.Length - 1;
        if (Vector3.Dot(point - joints[last], directions[last]) > 0
            && DistanceToSegment(point, last) is var toTip && toTip < best)
        {
            result = BoneWeight.Rigid(last);
            best = toTip;
        }

        for (var i = 0; i <= last; i++)
        {
            var pastStart = Vector3.Dot(point - joints[i], separationPlaneDirs[i]);
            var pastEnd = Vector3.Dot(point - joints[i + 1], separationPlaneDirs[i + 1]);
            // The start plane belongs to the segment and the end plane to the next one. The equal
            // sign matters: inside the last segment the rigid candidate above has this very
            // distance, and must give way to the blended weight.
            if (pastStart >= 0 && pastEnd < 0 && DistanceToSegment(point, i) is var distance && distance <= best)
            {
                result = WeightInSegment(i, ShareOfSegment(i, pastStart, pastEnd));
                best = distance;
            }
        }

        return result;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float DistanceToSegment(Vector3 point, int segment)
    {
        var relative = point - joints[segment];
        var span = joints[segment + 1] - joints[segment];
        var along = Vector3.Dot(relative, directions[segment]);
        // Beside the segment this is the perpendicular distance by Pythagoras, where Max keeps a
        // rounding error from giving the root of a negative number. Beyond either end it is the
        // distance to the nearer joint.
        return along >= 0 && along <= span.Length()
            ? MathF.Sqrt(MathF.Max(relative.LengthSquared() - along * along, 0))
            : MathF.Min(relative.Length(), (relative - span).Length());
    }

    /// <summary>
    /// Measures parallel to the bone from the point to each plane: 0.03 behind and 0.07 ahead give
    /// a share of 0.3. When both are 0 the division gives NaN, which becomes 0.
    /// </summary>
    private float ShareOfSegment(int segment, float pastStart, float pastEnd)
    {
        var behind = NotNegative(pastStart / Vector3.Dot(directions[segment], separationPlaneDirs[segment]));
        var ahead = NotNegative(-pastEnd / Vector3.Dot(directions[segment], separationPlaneDirs[segment + 1]));
        if (MathUtil.Approximately(behind + ahead, 0))
            Log.Warning("Degenerated separation plane found.");

        var share = behind / (behind + ahead);
        return float.IsNaN(share) ? 0 : share;
    }

    /// <summary>
    /// At share 0 the previous bone gets 0.5, at 0.2375 about 0.15, and from 0.475 on nothing; the
    /// far end mirrors this. Both sides of a joint thus arrive at half and half, so the skin does
    /// not tear there. The first segment has no bone to blend with towards the root, nor the last
    /// towards the tip.
    /// </summary>
    private BoneWeight WeightInSegment(int segment, float share)
    {
        if (share < BlendShare && segment > 0)
            return Blend(segment - 1, 0.5f - 0.5f * MathF.Sin(share / BlendShare * MathF.PI / 2));

        if (share > RigidEnd && segment < directions.Length - 1)
            return Blend(segment, 0.5f + 0.5f * MathF.Cos((share - RigidEnd) / BlendShare * MathF.PI / 2));

        return BoneWeight.Rigid(segment);
    }

    /// <summary>
    /// Relies on neighbouring segments having neighbouring bone indices.
    /// </summary>
    private static BoneWeight Blend(int bone, float weight) => new(weight, 1 - weight, 0, 0, bone, bone + 1, 0, 0);

    private static float NotNegative(float distance)
    {
        if (distance < 0)
            Log.Warning("Negative distance found. Clamped to 0.");

        return MathF.Max(distance, 0);
    }
}
