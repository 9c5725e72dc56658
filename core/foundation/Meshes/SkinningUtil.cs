using System.Runtime.CompilerServices;
using Kelvo.Engine;
using KelvoCore.Common.Types;

namespace KelvoCore.Common.Algorithm;

/// <summary>
/// Moves skinned meshes into the pose of a skeleton, on the CPU. Bone weights are used as stored, not normalised.
/// </summary>
public static class SkinningUtil
{
    /// <summary>Bounds are asked for at every move of a slider; a mesh's missing bones are logged the first time only.</summary>
    private static readonly ConditionalWeakTable<Mesh, object?> ReportedMeshes = [];

    /// <summary>
    /// A new mesh whose rest pose is the skeleton's; it shares with the given one the arrays that no pose changes.
    /// </summary>
    public static Mesh Bake(Mesh mesh, Skeleton newPoseSkeleton)
    {
        var localToWorld = GetLocalToWorldMatrices(mesh.BoneNames, newPoseSkeleton);
        if (localToWorld.Length < mesh.Bindposes.Length)
            throw new IndexOutOfRangeException(DescribeMissingBones(mesh, newPoseSkeleton));

        var skin = new Skin(mesh.BoneWeights, [.. mesh.Bindposes.Select((bindpose, i) => bindpose * localToWorld[i])]);
        var baked = mesh.CloneShallow();
        baked.Vertices = skin.SkinVertices(mesh.Vertices);
        baked.Normals = skin.SkinNormals(mesh.Normals);
        baked.Tangents = skin.SkinTangents(mesh.Tangents);
        baked.BlendShapes = Array.ConvertAll(mesh.BlendShapes, shape => new BlendShape
        {
            CompatKey = shape.CompatKey,
            PhysicalKey = shape.PhysicalKey,
            Frames = Array.ConvertAll(shape.Frames, frame => skin.ProcessBlendShapeFrame(mesh, baked, frame)),
        });
        baked.Bindposes = Array.ConvertAll(localToWorld, MathUtil.Inverse);
        baked.Bounds = Bounds.Around(baked.Vertices);
        return baked;
    }

    /// <summary>The bounds of the posed vertices. What hangs on a bone that the skeleton lacks stays where it is.</summary>
    public static Bounds CalcBoundsAfterBake(Mesh mesh, Skeleton newPoseSkeleton)
    {
        if (mesh.Vertices.Length == 0)
            throw new IndexOutOfRangeException("A mesh without vertices has no bounds.");

        var localToWorld = LocalToWorldById(newPoseSkeleton);
        if (!mesh.BoneNames.All(localToWorld.ContainsKey) && ReportedMeshes.TryAdd(mesh, null))
            Log.Warning(DescribeMissingBones(mesh, newPoseSkeleton));

        var matrices = mesh.BoneNames.Select(
            (name, i) => localToWorld.TryGetValue(name, out var bone) ? mesh.Bindposes[i] * bone : Matrix4x4.Identity);
        return Bounds.Around(new Skin(mesh.BoneWeights, [.. matrices]).SkinVertices(mesh.Vertices));
    }

    /// <inheritdoc cref="GetLocalToWorldMatrices"/>
    public static Matrix4x4[] GetWorldToLocalMatrices(IEnumerable<string> boneNames, Skeleton poseSkeleton) =>
        Array.ConvertAll(GetLocalToWorldMatrices(boneNames, poseSkeleton), MathUtil.Inverse);

    /// <summary>One matrix for each name that the skeleton has; a name that it lacks is skipped.</summary>
    public static Matrix4x4[] GetLocalToWorldMatrices(IEnumerable<string> boneNames, Skeleton poseSkeleton)
    {
        var localToWorld = LocalToWorldById(poseSkeleton);
        return [.. boneNames.Where(localToWorld.ContainsKey).Select(name => localToWorld[name])];
    }

    /// <summary>Of two bones with one id, the later counts.</summary>
    private static Dictionary<string, Matrix4x4> LocalToWorldById(Skeleton skeleton)
    {
        var matrices = new Dictionary<string, Matrix4x4>();
        Visit(skeleton.RootBone, Matrix4x4.Identity);
        return matrices;

        void Visit(Bone bone, Matrix4x4 parent)
        {
            var localToWorld = matrices[bone.Id] = bone.Transform.GetLocalToWorld() * parent;
            foreach (var child in bone.Children.Values)
                Visit(child, localToWorld);
        }
    }

    private static string DescribeMissingBones(Mesh mesh, Skeleton skeleton) =>
        $"The skeleton lacks bones of the mesh: {string.Join(", ", mesh.BoneNames.Except(LocalToWorldById(skeleton).Keys))}";
}
