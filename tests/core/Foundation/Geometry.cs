/*
 * Gives tests short helpers to build transforms, bone trees and skeletons, and to print a tree as
 * text for comparison.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Tests.Foundation;

/// <summary>Spells small skeletons briefly.</summary>
internal static class Geometry
{
    /// <summary>
    /// The angle is in degrees and the position has z = 0; a missing scale means one on each axis.
    /// </summary>
    public static Transform At(float x, float y, float degreesAboutZ = 0, Vector3? scale = null) =>
        new(new Vector3(x, y, 0), MathUtil.AngleAxis(degreesAboutZ, Vector3.UnitZ), scale ?? Vector3.One);

    public static Bone Tree(string id, params Bone[] children) => Tree(id, Transform.Identity, children);

    /// <summary>
    /// Children are keyed by their own id, so siblings need different ids.
    /// </summary>
    public static Bone Tree(string id, Transform transform, params Bone[] children) =>
        new() { Id = id, Transform = transform, Children = new(children.Select(child => KeyValuePair.Create(child.Id, child))) };

    public static Skeleton Under(this Bone root, string? parent) => new() { RootBone = root, ParentBoneName = parent };

    public static Skeleton AsSkeleton(this Bone root) => root.Under(null);

    /// <summary>The tree as "R(A(B) C)".</summary>
    public static string Outline(this Bone bone) =>
        bone.Children.Count == 0 ? bone.Id : $"{bone.Id}({string.Join(' ', bone.Children.Values.Select(Outline))})";
}
