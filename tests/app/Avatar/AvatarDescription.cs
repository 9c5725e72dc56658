/*
 * Turns a built avatar into sorted lines of text and a list of radii, so that two builds can be
 * compared. The constructor sets up the springs, then describes the rest pose, the bones below
 * "Root", the springs and the direct children. Large arrays and texture pixels go in as hashes,
 * which keeps the lines short but shows only that something differs, not where.
 */
using System.IO.Hashing;
using System.Runtime.InteropServices;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

/// <summary>
/// A built avatar in names, values and pixels; not its ids, the order of its objects or the swing of its springs.
/// </summary>
internal sealed class AvatarDescription
{
    /// <summary>
    /// Reading pixels back and hashing them is done once for a texture, even when several materials
    /// share it.
    /// </summary>
    private readonly Dictionary<GpuTexture, string> textures = [];

    public AvatarDescription(SceneObject origin)
    {
        var springs = origin.GetComponents<SpringBone>();
        springs.ForEach(spring => spring.Setup());
        IEnumerable<string> lines =
        [
            .. origin.GetComponent<Animator>()!.Avatar!.Description.RestPose.Select(bone => $"rest {bone}"),
            .. origin.FindChild("Root")!.SelfAndDescendants().Select(bone =>
                $"bone {bone.PathFrom(origin)} {bone.Transform.LocalToWorld} {bone.GetComponents<SpringColliderGroup>().Count}"),
            .. springs.Select(Describe),
            .. origin.Children.Select(DescribePart),
        ];
        // Sorting takes out the order of the objects, and ordinal comparison makes the result
        // independent of the culture. Equal lines are kept, so their number counts.
        Lines = [.. lines.Order(StringComparer.Ordinal)];
        var spheres = origin.GetComponentsInTree<SpringColliderGroup>().SelectMany(group => group.Colliders);
        // The radii stay numbers, apart from the lines, so that they can be compared with a
        // tolerance.
        ColliderRadii = [.. spheres.Select(sphere => sphere.Radius).Order()];
    }

    public string[] Lines { get; }

    /// <summary>They follow their bones' scale in the world, whose last digits depend on the pose.</summary>
    public float[] ColliderRadii { get; }

    private static string Describe(SpringBone spring) =>
        $"spring {Names(spring.RootBones)} {spring.Enabled} {spring.Stiffness} {spring.GravityPower} "
        + $"{spring.Drag} {spring.HitRadius} " + Names([.. spring.ColliderGroups.Select(group => group!.Owner)]);

    private string DescribePart(SceneObject part)
    {
        // A strand of hair is named by its id.
        var name = Guid.TryParse(part.Name, out _) ? "" : part.Name;
        // A child without a skinned renderer, or whose renderer has no mesh, is described by its
        // name alone.
        return part.GetComponent<SkinnedRenderer>() is not { Mesh: { } mesh } renderer
            ? $"object {name}"
            : $"part {name} {Hash(mesh.Vertices)} {Hash(mesh.Normals)} {Hash(mesh.Uv)} {Hash(mesh.BoneWeights)} "
                + $"{Hash(mesh.BindPoses)} {Join(mesh.Submeshes.Select(submesh => Hash(submesh.Indices)))} "
                + $"{Names(renderer.Bones)} {Join(renderer.BlendShapeWeights)} "
                + $"{Join(renderer.Materials.Select(material => Describe(material!)))}";
    }

    private string Describe(RenderMaterial material) =>
        $"{material.Name} {material.Shader.Name} {material.RenderQueue} {Sorted(material.Keywords)} {Sorted(material.Floats)} "
        + $"{Sorted(material.Vectors)} {Sorted(material.Matrices)} "
        + Sorted(material.Textures.Select(slot => (slot.Key, slot.Value.Offset, slot.Value.Scale, Describe(slot.Value.Texture))));

    private string Describe(GpuTexture? texture) => texture is null
        ? "none"
        : textures.GetValueOrDefault(texture)
            ?? (textures[texture] = $"{texture.Width}x{texture.Height} {texture.Wrap} {Hash(texture.ReadBack().Pixels)}");

    /// <summary>
    /// The order is kept, because skin weights refer to bones by index. A missing bone leaves an
    /// empty place: A, null, B gives "A,,B".
    /// </summary>
    private static string Names(SceneObject?[] bones) => Join(bones.Select(bone => bone.OrNull()?.Name));

    /// <summary>
    /// Values become text before they are sorted, so T needs no order of its own.
    /// </summary>
    private static string Sorted<T>(IEnumerable<T> values) => Join(values.Select(value => $"{value}").Order());

    private static string Join<T>(IEnumerable<T> values) => string.Join(',', values);

    /// <summary>
    /// The raw bytes are hashed, so the comparison is exact: even 0 and -0 differ as floats. T must
    /// hold no references, or AsBytes throws.
    /// </summary>
    private static ulong Hash<T>(T[] values) where T : struct => XxHash3.HashToUInt64(MemoryMarshal.AsBytes(values.AsSpan()));
}
