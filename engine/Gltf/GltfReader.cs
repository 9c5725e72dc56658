using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Kelvo.Engine.Gltf;

/// <summary>Reads binary glTF files into plain arrays. It touches no engine object, so it may run on any thread.</summary>
public static class GltfReader
{
    /// <exception cref="InvalidDataException">The file is damaged, or is no GLB.</exception>
    public static GltfModel Read(byte[] glb, GltfSpace space)
    {
        try
        {
            // The library's own checks refuse many files that every viewer shows; what we rely on is checked as it is read.
            var root = ModelRoot.ParseGLB(glb, new ReadSettings { Validation = ValidationMode.Skip });
            return new GltfModel(
                [.. root.LogicalNodes.Select(node => ReadNode(node, space))],
                [.. root.LogicalMeshes.Select(mesh => new GltfMeshReader(mesh, space).Read())],
                [.. root.LogicalSkins.Select(skin => ReadSkin(skin, space))]);
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"The GLB file cannot be read: {error.Message}", error);
        }
    }

    private static GltfNode ReadNode(Node node, GltfSpace space)
    {
        var local = node.LocalTransform.GetDecomposed();
        if (node.Skin is { } skin && node.Mesh is { } mesh)
            CheckJoints(mesh, skin.JointsCount);

        return new GltfNode(
            node.Name ?? "", node.VisualParent?.LogicalIndex ?? -1,
            space.Mirror(local.Translation), space.Mirror(local.Rotation), local.Scale,
            node.Mesh?.LogicalIndex ?? -1, node.Skin?.LogicalIndex ?? -1);
    }

    private static void CheckJoints(Mesh mesh, int jointCount)
    {
        var accessors = mesh.Primitives.Select(primitive => primitive.GetVertexAccessor("JOINTS_0")).OfType<Accessor>().Distinct();
        var joints = accessors.SelectMany(accessor => accessor.AsVector4Array());
        if (joints.Any(four => Vector4.GreaterThanOrEqualAny(four, new Vector4(jointCount))))
            throw new InvalidDataException($"Mesh \"{mesh.Name}\" follows a joint beyond the {jointCount} of its skin.");
    }

    private static GltfSkin ReadSkin(Skin skin, GltfSpace space)
    {
        var joints = Enumerable.Range(0, skin.JointsCount).Select(skin.GetJoint).ToArray();
        return new GltfSkin(
            [.. joints.Select(joint => joint.Joint.LogicalIndex)],
            [.. joints.Select(joint => space.Mirror(joint.InverseBindMatrix))]);
    }
}
