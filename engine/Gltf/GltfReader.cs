using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Kelvo.Engine.Gltf;

/// <summary>
/// Reads binary glTF files into plain arrays, in bounded time and memory whoever made them. It touches no engine object,
/// so it may run on any thread.
/// </summary>
public static class GltfReader
{
    /// <summary>The scene is walked by recursion; the longest hair stays far below this.</summary>
    private const int MostLevels = 256;

    /// <exception cref="InvalidDataException">The file is damaged, too large, or no GLB.</exception>
    public static GltfModel Read(byte[] glb, GltfSpace space) => Read(Open(glb), space);

    /// <summary>Reads the file's structure and none of its data yet.</summary>
    internal static ModelRoot Open(byte[] glb) => Guarded(() =>
    {
        var json = GlbCheck.Run(glb);

        // The library's own checks refuse many files that every viewer shows; what we rely on is checked as it is read.
        return ModelRoot.ParseGLB(glb, new ReadSettings { Validation = ValidationMode.Skip, JsonPreprocessor = _ => json });
    });

    internal static GltfModel Read(ModelRoot root, GltfSpace space) => Guarded(() =>
    {
        var (parents, treeOrder) = ReadTree(root.LogicalNodes);
        var data = new AccessorReader();
        var model = new GltfModel(
            [.. root.LogicalNodes.Select(node => ReadNode(node, parents[node.LogicalIndex], space))],
            [.. root.LogicalMeshes.Select(mesh => new GltfMeshReader(mesh, space, data).Read())],
            [.. root.LogicalSkins.Select(skin => ReadSkin(skin, space, data))])
        {
            Materials = [.. root.LogicalMaterials.Select(GltfMaterials.Read)],
            Textures = [.. root.LogicalTextures.Select(GltfMaterials.Read)],
            Images = [.. root.LogicalImages.Select(GltfMaterials.Read)],
            TreeOrder = treeOrder,
        };
        CheckJoints(model);
        return model;
    });

    /// <summary>Whatever a damaged file makes a step throw comes out as one kind of error.</summary>
    internal static T Guarded<T>(Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"The GLB file cannot be read: {error.Message}", error);
        }
    }

    private static (int[] Parents, int[] TreeOrder) ReadTree(IReadOnlyList<Node> nodes)
    {
        int[] parents = [.. nodes.Select(_ => -1)];
        foreach (var node in nodes)
        {
            foreach (var child in node.VisualChildren)
            {
                if (parents[child.LogicalIndex] >= 0)
                    throw new InvalidDataException($"Node \"{child.Name}\" has two parents.");

                parents[child.LogicalIndex] = node.LogicalIndex;
            }
        }

        var order = new List<int>();
        Visit(nodes.Where(node => parents[node.LogicalIndex] < 0), 1);
        return order.Count == nodes.Count
            ? (parents, [.. order])
            : throw new InvalidDataException("The model's nodes form a loop.");

        void Visit(IEnumerable<Node> siblings, int level)
        {
            foreach (var node in siblings)
            {
                Allowance.Check(level, MostLevels, "levels of nodes");
                order.Add(node.LogicalIndex);
                Visit(node.VisualChildren, level + 1);
            }
        }
    }

    private static GltfNode ReadNode(Node node, int parent, GltfSpace space)
    {
        var local = node.LocalTransform.GetDecomposed();
        if (!MathUtil.IsFinite(local.Translation) || !MathUtil.IsFinite(local.Rotation) || !MathUtil.IsFinite(local.Scale))
            throw new InvalidDataException($"The pose of node \"{node.Name}\" is not made of finite numbers.");

        return new GltfNode(
            node.Name ?? "", parent, space.Mirror(local.Translation), space.Mirror(local.Rotation), local.Scale,
            node.Mesh?.LogicalIndex ?? -1, node.Skin?.LogicalIndex ?? -1);
    }

    private static GltfSkin ReadSkin(Skin skin, GltfSpace space, AccessorReader data)
    {
        int[] joints = [.. skin.Joints.Select(joint => joint.LogicalIndex)];
        var bindposes = skin.GetInverseBindMatricesAccessor() is { } accessor
            ? data.Read(accessor, static accessor => accessor.AsMatrix4x4Array())
            : Array.ConvertAll(joints, _ => Matrix4x4.Identity);
        if (bindposes.Length < joints.Length)
            throw new InvalidDataException($"A skin has {joints.Length} joints, but only {bindposes.Length} bind poses.");

        return new GltfSkin(joints, [.. bindposes.Take(joints.Length).Select(space.Mirror)]);
    }

    private static void CheckJoints(GltfModel model)
    {
        // Exporters leave any number in the slots that have no weight.
        static long Highest(BoneWeight skin)
        {
            var highest = 0L;
            for (var slot = 0; slot < BoneWeight.Slots; slot++)
                highest = skin[slot].Weight > 0 ? Math.Max(highest, (uint)skin[slot].Bone) : highest;

            return highest;
        }

        var highest = Array.ConvertAll(model.Meshes, mesh => mesh.BoneWeights.Select(Highest).DefaultIfEmpty(-1).Max());
        foreach (var node in model.Nodes.Where(node => node is { Mesh: >= 0, Skin: >= 0 }))
        {
            var name = model.Meshes[node.Mesh].Name;
            var count = model.Skins[node.Skin].Joints.Length;
            if (highest[node.Mesh] >= count)
                throw new InvalidDataException($"Mesh \"{name}\" follows a joint beyond the {count} of its skin.");
        }
    }
}
