/*
 * Turns a scene tree into a VRM document over several steps. The constructor numbers the objects
 * below the root and lists the renderers that draw; these positions are the node and mesh indices
 * by which the rest of the document refers to them. Describe builds meshes, nodes and extension in
 * that order, filling the shared materials and skins on the way. Export then reads one texture per
 * step, adds a portrait if there is one, and hands the document to the callback.
 */
using System.Text.Json;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>
/// Takes a document from a model that <see cref="BoneNormalizer"/> has made; its root becomes the file's scene.
/// </summary>
public sealed class VrmExporter
{
    private readonly SceneObject root;
    /// <summary>
    /// Gives each object below the root its index in the file. The value equals the entry's
    /// position here, so GetAt can turn an index back into its object.
    /// </summary>
    private readonly OrderedDictionary<SceneObject, int> nodes;

    /// <summary>The renderers that draw anything, each with a mesh of its own in the file.</summary>
    private readonly List<SkinnedRenderer> renderers;

    private readonly MaterialExporter materials = new();
    private readonly List<GltfSkin> skins = [];

    private VrmExporter(SceneObject root)
    {
        this.root = root;
        // The root is left out, so IndexOf gives -1 for it and its direct children are written
        // without a parent.
        nodes = new(root.SelfAndDescendants().Skip(1).Select(KeyValuePair.Create));
        renderers = root.GetComponentsInTree<SkinnedRenderer>().FindAll(renderer => Drawn(renderer).Any());
    }

    /// <summary>
    /// Steps between which frames may pass: the model is taken in the first and is inactive from then on, and each further
    /// one reads a texture. The document has a portrait for its thumbnail; the rest of its meta data is the caller's to fill in.
    /// </summary>
    public static IEnumerable<object?> Export(SceneObject root, Action<VrmDocument> onTaken)
    {
        // As an iterator, this does nothing until the caller takes the first step, so the
        // exceptions from Describe surface there and not at the call.
        var exporter = new VrmExporter(root);
        var (model, extension) = exporter.Describe();
        var textures = new List<GltfTexture>();
        var pictures = new List<(string, Picture)>();
        root.IsActive = false;
        foreach (var (name, texture) in exporter.materials.Textures)
        {
            yield return null;
            // The count is read before the picture is added below, so it is that picture's index:
            // the first texture gets 0, the second 1.
            textures.Add(
                new GltfTexture(pictures.Count, texture.Filter, texture.Wrap, texture is Texture2D { HasMipmaps: true }));
            pictures.Add((name, texture.ReadBack()));

            // Otherwise the portrait would upload them all in one frame.
            _ = texture.GlName;
        }

        // A frame of its own, however the steps are sliced.
        yield return Wait.Seconds(0);
        if (Portrait.Take(root) is { } portrait)
        {
            // Also read before the addition: after three model textures the thumbnail is texture
            // 3. Without a portrait the field keeps its default.
            extension.Meta.Texture = textures.Count;
            textures.Add(new GltfTexture(pictures.Count));
            pictures.Add(("Thumbnail", portrait));
        }

        // Reached only if the caller runs the steps to their end; an abandoned enumeration
        // delivers no document.
        onTaken(new VrmDocument(model with { Textures = [.. textures] }, extension, pictures));
    }

    private (GltfModel, VrmExtension) Describe()
    {
        var animator = root.GetComponent<Animator>() ?? throw new ArgumentException($"{root} is no humanoid.");
        if (renderers.Exists(renderer => renderer.Owner == root))
            throw new ArgumentException($"{root} has a mesh of its own, but a file can only hold those below it.");

        // The order matters: Mesh registers the materials and Node adds the skins, and the
        // extension and the model below read both lists. The spreads run each query at once; left
        // lazy, they would leave those lists empty.
        GltfMesh[] meshes = [.. renderers.Select(Mesh)];
        GltfNode[] tree = [.. nodes.Keys.Select(Node)];
        var extension = new VrmExtension
        {
            Humanoid = { HumanBones = [.. HumanBonesOf(animator)] },
            FirstPerson = FirstPersonSettings(animator),
            BlendShapeMaster = { BlendShapeGroups = [.. root.GetComponent<BlendShapeProxy>() is { } proxy ? Groups(proxy) : []] },
            SecondaryAnimation = Springs(),
            MaterialProperties = [.. materials.Properties],
        };
        return (new GltfModel(tree, meshes, [.. skins]) { Materials = [.. materials.Materials] }, extension);
    }

    /// <summary>
    /// Gives -1 for null, for the root and for objects outside its tree. Callers either write that
    /// as "none", filter it out or throw.
    /// </summary>
    private int IndexOf(SceneObject? node) => node is null ? -1 : nodes.GetValueOrDefault(node, -1);

    /// <summary>
    /// Zip stops at the shorter list, so of three submeshes with two materials the third is
    /// dropped. Submeshes without indices or with a destroyed or missing material are skipped too.
    /// </summary>
    private static IEnumerable<(Submesh Submesh, RenderMaterial Material)> Drawn(Renderer renderer) =>
        (renderer.Mesh?.Submeshes ?? []).Zip(renderer.Materials)
            .Where(pair => pair.First.Indices.Length > 0 && pair.Second.Exists())!;

    /// <summary>
    /// Expects a renderer from the list, where having something drawn implies a mesh. Submeshes
    /// that are not drawn may have any topology, since they do not reach the file.
    /// </summary>
    private GltfMesh Mesh(SkinnedRenderer renderer)
    {
        var mesh = renderer.Mesh!;
        if (Drawn(renderer).Any(drawn => drawn.Submesh.Topology != MeshTopology.Triangles))
            throw new NotSupportedException($"{mesh} is not made of triangles.");

        var submeshes = Drawn(renderer)
            .Select(drawn => new GltfSubmesh(materials.Add(drawn.Material), drawn.Material.Name, drawn.Submesh.Indices));
        // Only the last frame of a blend shape is kept, so the in-between shapes of one with
        // several frames are lost.
        var targets = mesh.BlendShapes
            .Select(shape => new GltfMorphTarget(shape.Name, shape.Frames[^1].DeltaVertices, shape.Frames[^1].DeltaNormals));
        return new GltfMesh(mesh.Name, mesh.Vertices, mesh.Normals, [], mesh.Uv, mesh.BoneWeights, [.. submeshes], [.. targets])
        {
            Colors = mesh.Colors,
        };
    }

    private GltfNode Node(SceneObject node)
    {
        var mesh = renderers.FindIndex(renderer => renderer.Owner == node);
        var skin = -1;
        if (mesh >= 0 && renderers[mesh] is { Bones.Length: > 0 } skinned)
        {
            skin = skins.Count;
            // A bone that is null, the root or outside the tree becomes joint -1, which the check
            // below turns into an exception, as it does a mesh that hangs on one of its own bones.
            // A renderer without bones keeps skin -1.
            skins.Add(new GltfSkin(Array.ConvertAll(skinned.Bones, IndexOf), skinned.Mesh!.BindPoses));
            if (skins[skin].Joints.Any(joint => joint < 0 || nodes.GetAt(joint).Key == node))
                throw new InvalidOperationException($"{skinned.Mesh} follows a bone that the model does not have.");
        }

        var local = node.Transform;
        return new GltfNode(
            node.Name, IndexOf(node.Parent), local.LocalPosition, local.LocalRotation, local.LocalScale, mesh, skin);
    }

    /// <summary>
    /// Bones that the model lacks get node -1 and are left out. Names change from LeftUpperArm to
    /// leftUpperArm.
    /// </summary>
    private IEnumerable<VrmHumanBone> HumanBonesOf(Animator animator) => HumanBones.All.ToArray()
        .Select(bone => new VrmHumanBone(
            JsonNamingPolicy.CamelCase.ConvertName(bone.ToString()), IndexOf(animator.GetBone(bone))))
        .Where(bone => bone.Node >= 0);

    /// <summary>
    /// Both components are optional: without FirstPerson the head bone and a zero offset stand in,
    /// and without a LookAtApplier the type is "Bone" with default maps.
    /// </summary>
    private VrmFirstPerson FirstPersonSettings(Animator animator)
    {
        var view = root.GetComponent<FirstPerson>();
        var eyes = root.GetComponent<LookAtApplier>();
        static VrmDegreeMap Map(DegreeMap? map) => map is var (input, output) ? new(input, output) : new();
        return new VrmFirstPerson
        {
            FirstPersonBone = IndexOf(view?.Bone ?? animator.GetBone(HumanBone.Head)),
            FirstPersonBoneOffset = view?.Offset ?? Vector3.Zero,
            MeshAnnotations = [.. renderers.Select((_, mesh) => new VrmMeshAnnotation(mesh))],
            LookAtTypeName = eyes is LookAtBlendShapeApplier ? "BlendShape" : "Bone",
            LookAtHorizontalInner = Map(eyes?.HorizontalInner),
            LookAtHorizontalOuter = Map(eyes?.HorizontalOuter),
            LookAtVerticalDown = Map(eyes?.VerticalDown),
            LookAtVerticalUp = Map(eyes?.VerticalUp),
        };
    }

    /// <summary>
    /// A bind names its mesh by position in the renderers' list. One whose renderer is missing or
    /// draws nothing gets -1 and is dropped, so a group can end up with fewer binds than its clip,
    /// or none.
    /// </summary>
    private IEnumerable<VrmBlendShapeGroup> Groups(BlendShapeProxy proxy) => proxy.Clips.Select(clip => new VrmBlendShapeGroup
    {
        Name = clip.Name,
        PresetName = BlendShapeProxy.NameInFiles(clip.Preset),
        Binds = [.. clip.Bindings
            .Select(binding =>
                new VrmBlendShapeBind(renderers.IndexOf(proxy.RendererOf(binding)!), binding.Index, binding.Weight))
            .Where(bind => bind.Mesh >= 0)],
        MaterialValues = [.. clip.MaterialValues.Select(value => new VrmMaterialValue(
            value.MaterialName, value.PropertyName, [value.Target.X, value.Target.Y, value.Target.Z, value.Target.W]))],
        IsBinary = clip.IsBinary,
    });

    /// <summary>
    /// Add collects the collider groups while the array of springs is being built, so the springs
    /// must be complete before the groups are copied into the result.
    /// </summary>
    private VrmSecondaryAnimation Springs()
    {
        var groups = new List<VrmColliderGroup>();
        VrmSpring[] springs = [.. root.GetComponentsInTree<SpringBone>().Select(spring => new VrmSpring
        {
            Comment = spring.Comment,
            Stiffiness = spring.Stiffness,
            GravityPower = spring.GravityPower,
            GravityDir = spring.GravityDirection,
            DragForce = spring.Drag,
            Center = IndexOf(spring.Center),
            HitRadius = spring.HitRadius,
            Bones = [.. spring.RootBones.Select(IndexOf).Where(node => node >= 0)],
            ColliderGroups = [.. spring.ColliderGroups.Where(group => group.Exists() && IndexOf(group.Owner) >= 0).Select(Add!)],
        })];
        return new VrmSecondaryAnimation { BoneGroups = springs, ColliderGroups = [.. groups] };

        // Every lock of hair brings its own copy of the body's colliders; the file needs them once.
        int Add(SpringColliderGroup group)
        {
            var node = IndexOf(group.Owner);
            var spheres = Array.ConvertAll(group.Colliders, sphere => new VrmCollider(sphere.Offset, sphere.Radius));
            // Groups are shared only on the same node with equal spheres in the same order;
            // otherwise a new one is added, and its index is the last place in the list.
            if (groups.FindIndex(known => known.Node == node && known.Colliders.SequenceEqual(spheres)) is >= 0 and var index)
                return index;

            groups.Add(new VrmColliderGroup { Node = node, Colliders = spheres });
            return groups.Count - 1;
        }
    }
}
