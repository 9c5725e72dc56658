/*
 * Turns the parsed extension into components on the model's root and nodes: animator, view and
 * eyes, faces, then springs. File indices are resolved through lookups that give null when out of
 * range, and the entries concerned are then dropped or left without a bone. Quantities that a file
 * could inflate are counted against allowances before the costly work. The nodes, renderers and
 * materials must already be in place, since the steps read their poses, paths and current values.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Gives a loaded model what its extension describes. Only the hips are indispensable: any other entry that points at
/// nothing is passed over, as files from many exporters have such entries.
/// </summary>
/// <param name="renderers">For each mesh of the file, the first renderer that shows it.</param>
internal sealed class AvatarComponents(
    VrmExtension extension, SceneObject root, SceneObject[] nodes, SkinnedRenderer?[] renderers)
{
    /// <summary>
    /// The animator comes first because the view and the eyes ask it for bones. A model without
    /// hips fails while the avatar is being created, before any component has been added.
    /// </summary>
    public void Add(ModelResources resources)
    {
        var animator = root.AddComponent(new Animator { Avatar = resources.Own(CreateAvatar()) });
        AddFirstPerson(animator);
        AddFaces();
        AddSprings();
    }

    /// <summary>
    /// Both −1, the file's sign for none, and an index past the end give null.
    /// </summary>
    private SceneObject? Node(int index) => nodes.ElementAtOrDefault(index);

    private HumanoidAvatar CreateAvatar()
    {
        var names = new Dictionary<HumanBone, string>();
        foreach (var entry in extension.Humanoid.HumanBones)
        {
            // TryAdd keeps the first usable entry where a file names the same bone twice.
            if (HumanBones.TryParse(entry.Bone, out var bone) && Node(entry.Node) is { } node)
                names.TryAdd(bone, node.Name);
        }

        return names.ContainsKey(HumanBone.Hips)
            ? new HumanoidAvatar(root, new HumanDescription(names, []))
            : throw new InvalidDataException("The model is no humanoid: none of its nodes is named as the hips.");
    }

    private void AddFirstPerson(Animator animator)
    {
        var source = extension.FirstPerson;
        var view = root.AddComponent(
            new FirstPerson { Bone = Node(source.FirstPersonBone), Offset = source.FirstPersonBoneOffset });
        // SetDefaults replaces the offset as well as the bone, because the file's offset only has
        // meaning in the space of the bone it named.
        if (view.Bone is null)
            view.SetDefaults();

        root.AddComponent<LookAtHead>();
        // EyeBone.Of records the present local rotation as looking straight ahead, so the model
        // must still be in its rest pose here. A missing eye bone gives an EyeBone whose turns do
        // nothing.
        var eyes = root.AddComponent<LookAtApplier>(source.LookAtTypeName == "BlendShape"
            ? new LookAtBlendShapeApplier()
            : new LookAtBoneApplier
            {
                LeftEye = EyeBone.Of(animator.GetBone(HumanBone.LeftEye)),
                RightEye = EyeBone.Of(animator.GetBone(HumanBone.RightEye)),
            });

        // A YRange of 120 becomes 90, while a negative one keeps its sign. XRange passes
        // unchanged, as DegreeMap.Map gives 0 for a range that is not positive.
        static DegreeMap Map(VrmDegreeMap map) => new(map.XRange, Math.Clamp(map.YRange, -90, 90));
        eyes.HorizontalInner = Map(source.LookAtHorizontalInner);
        eyes.HorizontalOuter = Map(source.LookAtHorizontalOuter);
        eyes.VerticalDown = Map(source.LookAtVerticalDown);
        eyes.VerticalUp = Map(source.LookAtVerticalUp);
    }

    private void AddFaces()
    {
        var groups = extension.BlendShapeMaster.BlendShapeGroups;
        Allowance.Check(groups.Length, 512, "expressions");
        Allowance.Check(groups.Sum(group => group.Binds.Length + group.MaterialValues.Length), 8192, "parts in its expressions");
        var paths = Array.ConvertAll(renderers, renderer => renderer?.Owner.PathFrom(root));
        // The proxy has to be on the root before CreateExpressions runs, which searches its
        // owner's tree for materials and for the renderers at the paths.
        var proxy = root.AddComponent(new BlendShapeProxy { Clips = Array.ConvertAll(groups, Clip) });
        root.AddComponent(new ExpressionSet { Expressions = proxy.CreateExpressions() });

        // An unmatched preset name gives Unknown, the enum's zero value, and the clip then goes by
        // its own name. A bind to a mesh without a renderer compares its index with null, which is
        // false, so it is dropped before its null path could be used.
        BlendShapeClip Clip(VrmBlendShapeGroup group) => new(
            group.Name,
            Array.Find(Enum.GetValues<BlendShapePreset>(), preset =>
                BlendShapeProxy.NameInFiles(preset).Equals(group.PresetName, StringComparison.OrdinalIgnoreCase)),
            [.. group.Binds
                .Where(bind => bind.Index >= 0 && bind.Index < renderers.ElementAtOrDefault(bind.Mesh)?.Mesh?.BlendShapes.Count)
                .Select(bind => new BlendShapeBinding(paths[bind.Mesh]!, bind.Index, Math.Clamp(bind.Weight, 0, 100)))])
        {
            MaterialValues = [.. group.MaterialValues
                .Where(value => value.TargetValue?.Length == 4)
                .Select(value =>
                    new MaterialValueBinding(value.MaterialName, value.PropertyName, new Vector4(value.TargetValue)))],
            IsBinary = group.IsBinary,
        };
    }

    private void AddSprings()
    {
        var source = extension.SecondaryAnimation;
        Allowance.Check(source.BoneGroups.Length + source.ColliderGroups.Length, 4096, "springs and groups of colliders");
        // Groups whose node is missing stay as nulls in the array, so the indices by which springs
        // refer to the others still fit.
        var groups = Array.ConvertAll(source.ColliderGroups, AddColliders);

        // Every joint meets every sphere of its spring in every frame.
        var meetings = new Allowance(200_000, "pairs of swinging bones and colliders");
        var joints = new Allowance(10_000, "swinging bones");
        foreach (var spring in source.BoneGroups)
        {
            SceneObject[] roots = [.. spring.Bones.Distinct().Select(Node).OfType<SceneObject>()];
            SpringColliderGroup[] colliders =
                [.. spring.ColliderGroups.Distinct().Select(groups.ElementAtOrDefault).OfType<SpringColliderGroup>()];
            // Each group counts one more than its spheres, so empty groups cost something too.
            // With groups of 3 and 0 spheres this is 5, and a root with 10 objects in its subtree
            // spends 5 + 10 × 5 = 55 meetings. The long keeps the product from overflowing.
            var spheres = colliders.Sum(group => 1L + group.Colliders.Length);
            meetings.Spend(spheres);
            foreach (var count in roots.Select(bone => bone.SelfAndDescendants().Count))
            {
                // Each root counts its whole subtree, so bones below two listed roots are counted
                // twice.
                joints.Spend(count);
                meetings.Spend(count * spheres);
            }

            root.AddComponent(new SpringBone
            {
                Comment = spring.Comment,
                Stiffness = spring.Stiffiness,
                GravityPower = spring.GravityPower,
                GravityDirection = spring.GravityDir,
                Drag = spring.DragForce,
                HitRadius = spring.HitRadius,
                Center = Node(spring.Center),
                RootBones = roots,
                ColliderGroups = colliders,
            });
        }
    }

    private SpringColliderGroup? AddColliders(VrmColliderGroup group)
    {
        if (Node(group.Node) is not { } bone)
            return null;

        // The file measures in the node's space, our colliders in metres; they differ where a file is not normalised.
        var scale = bone.Transform.WorldScale;
        // A sphere has one radius, so it grows by the geometric mean of the axes: scales of 1, 2
        // and 4 give 2. Abs keeps the radius from changing sign under a mirrored node, while the
        // offset follows each axis with its sign.
        var size = MathF.Cbrt(MathF.Abs(scale.X * scale.Y * scale.Z));
        return bone.AddComponent(new SpringColliderGroup
        {
            Colliders = Array.ConvertAll(
                group.Colliders, sphere => new SpringCollider { Offset = sphere.Offset * scale, Radius = sphere.Radius * size }),
        });
    }
}
