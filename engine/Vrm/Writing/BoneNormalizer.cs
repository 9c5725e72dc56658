using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>A model as VRM 0.x wants it, and the counterpart of each original object. Destroying the root frees all.</summary>
public sealed record NormalizedModel(SceneObject Root, IReadOnlyDictionary<SceneObject, SceneObject> BoneMap);

/// <summary>Copies a model so that no object is turned or scaled, and its meshes are at rest as it stands now.</summary>
public static class BoneNormalizer
{
    /// <summary>Lets the springs of a humanoid fall back to their rest, and stands it in the T-pose.</summary>
    public static void TransferTPose(HumanoidAvatar avatar, SceneObject root)
    {
        // Where two springs share a chain, the later has taken what the earlier made of it for the rest.
        foreach (var spring in Enumerable.Reverse(root.GetComponentsInTree<SpringBone>(includeInactive: true)))
            spring.Setup(force: false);

        avatar.Pose(avatar.FindBones(root), [.. Enumerable.Repeat(Quaternion.Identity, HumanBones.Count)], Vector3.Zero);
    }

    /// <summary>The copy stands at the origin and has the model's renderers, their materials and a humanoid animator.</summary>
    /// <exception cref="ArgumentException">The model is no humanoid.</exception>
    public static NormalizedModel Execute(SceneObject source)
    {
        var avatar = source.GetComponent<Animator>()?.Avatar
            ?? throw new ArgumentException($"{source} is no humanoid.", nameof(source));
        var worldToModel = MathUtil.Inverse(MathUtil.Trs(source.Transform.Position, source.Transform.Rotation, Vector3.One));
        var root = new SceneObject(source.Name) { Layer = source.Layer };
        try
        {
            var resources = root.AddComponent<ModelResources>();
            var copies = new OrderedDictionary<SceneObject, SceneObject> { [source] = root };
            foreach (var original in source.SelfAndDescendants().Skip(1))
            {
                var copy = new SceneObject(original.Name, copies[original.Parent!], original.IsActive) { Layer = original.Layer };
                copy.Transform.Position = Vector3.Transform(original.Transform.Position, worldToModel);
                copies[original] = copy;
            }

            var renderers = source.GetComponentsInTree<Renderer>().Where(renderer => renderer.Mesh is { VertexCount: > 0 });
            foreach (var renderer in renderers)
                resources.Own(AddRenderer(renderer, copies, worldToModel));

            var description = avatar.Description with { RestPose = [] };
            root.AddComponent(new Animator { Avatar = resources.Own(new HumanoidAvatar(root, description)) });
            return new NormalizedModel(root, copies);
        }
        catch
        {
            root.DestroyNow();
            throw;
        }
    }

    /// <summary>Gives the copy the spring bones and colliders of the original.</summary>
    public static void CopyVrmComponents(SceneObject source, NormalizedModel copy)
    {
        var worldToModel = Quaternion.Conjugate(source.Transform.Rotation);
        var groups = source.GetComponentsInTree<SpringColliderGroup>().ToDictionary(group => group, CopyGroup);
        foreach (var spring in source.GetComponentsInTree<SpringBone>())
        {
            copy.BoneMap[spring.Owner].AddComponent(new SpringBone
            {
                Comment = spring.Comment,
                Stiffness = spring.Stiffness,
                GravityPower = spring.GravityPower,
                GravityDirection = spring.GravityDirection,
                Drag = spring.Drag,
                HitRadius = spring.HitRadius,
                Center = Counterpart(spring.Center),
                RootBones = Array.ConvertAll(spring.RootBones, Counterpart),
                ColliderGroups = Array.ConvertAll(
                    spring.ColliderGroups, group => group is null ? null : groups.GetValueOrDefault(group)),
            });
        }

        SceneObject? Counterpart(SceneObject? original) => original is null ? null : copy.BoneMap.GetValueOrDefault(original);

        SpringColliderGroup CopyGroup(SpringColliderGroup group) => copy.BoneMap[group.Owner].AddComponent(new SpringColliderGroup
        {
            Colliders = Array.ConvertAll(group.Colliders, sphere => new SpringCollider
            {
                Offset = Vector3.Transform(sphere.Offset, worldToModel * group.Transform.Rotation),
                Radius = sphere.Radius,
            }),
        });
    }

    /// <returns>The mesh that was made for it.</returns>
    private static GpuMesh AddRenderer(
        Renderer original, IReadOnlyDictionary<SceneObject, SceneObject> copies, Matrix4x4 worldToModel)
    {
        var owner = copies[original.Owner];
        var isSkinned = original is SkinnedRenderer { Bones.Length: > 0, Mesh.BoneWeights.Length: > 0 };
        var mesh = new MeshBaker(original, isSkinned ? worldToModel : worldToModel * owner.Transform.WorldToLocal).Bake();
        SceneObject[] bones = [];
        if (isSkinned)
        {
            bones = Array.ConvertAll(
                ((SkinnedRenderer)original).Bones, bone => copies.GetValueOrDefault(bone ?? original.Owner, owner));
            mesh.BoneWeights = original.Mesh!.BoneWeights;
            mesh.BindPoses = Array.ConvertAll(bones, bone => Matrix4x4.CreateTranslation(-bone.Transform.Position));
        }

        owner.AddComponent(new SkinnedRenderer { Mesh = mesh, Bones = bones, Materials = [.. original.Materials] });
        return mesh;
    }
}
