using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Tests.Foundation;

/// <summary>Spells small skeletons briefly, and compares geometry within rounding.</summary>
internal static class Geometry
{
    public static Transform At(float x, float y, float degreesAboutZ = 0, Vector3? scale = null) =>
        new(new Vector3(x, y, 0), MathUtil.AngleAxis(degreesAboutZ, Vector3.UnitZ), scale ?? Vector3.One);

    public static Bone Tree(string id, params Bone[] children) => Tree(id, Transform.Identity, children);

    public static Bone Tree(string id, Transform transform, params Bone[] children) =>
        new() { Id = id, Transform = transform, Children = new(children.Select(child => KeyValuePair.Create(child.Id, child))) };

    public static Skeleton Under(this Bone root, string? parent) => new() { RootBone = root, ParentBoneName = parent };

    public static Skeleton AsSkeleton(this Bone root) => root.Under(null);

    /// <summary>The tree as "R(A(B) C)".</summary>
    public static string Outline(this Bone bone) =>
        bone.Children.Count == 0 ? bone.Id : $"{bone.Id}({string.Join(' ', bone.Children.Values.Select(Outline))})";

    public static void AssertNear(Vector3 expected, Vector3 actual) => AssertNear(expected.AsVector4(), actual.AsVector4());

    public static void AssertNear(Quaternion expected, Quaternion actual) => AssertNear(expected.AsVector4(), actual.AsVector4());

    public static void AssertNear(Vector4 expected, Vector4 actual) =>
        Assert.True(Vector4.Distance(expected, actual) < 1e-5f, $"Expected {expected}, but got {actual}.");
}
