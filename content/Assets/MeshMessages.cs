using Kelvo.Engine.Gltf;
using KelvoCore.Unsafe;

namespace Kelvo.Content.Assets;

/// <summary>Makes mesh messages of the art's models, with only the vertices and bones that their triangles use.</summary>
internal static class MeshMessages
{
    /// <param name="blendShapeKeys">The compatibility key and the physical key for the name of a morph target.</param>
    public static Pb.Mesh Of(
        GltfModel model, GltfSubmesh[] submeshes, Func<string, (string Compat, string Physical)>? blendShapeKeys = null)
    {
        // Only the first mesh and skin are read, so the submeshes passed in must index the
        // vertices of that mesh.
        var mesh = model.Meshes[0];
        var skin = model.Skins[0];
        // Sorted and without duplicates, because Renumbered finds new indices by binary search: a
        // triangle 7, 3, 9 keeps [3, 7, 9] and becomes 1, 0, 2.
        int[] kept = [.. submeshes.SelectMany(submesh => submesh.Indices).Distinct().Order()];
        // A channel that the model lacks stays empty instead of being indexed.
        T[] Kept<T>(T[] channel) => channel.Length == 0 ? [] : Array.ConvertAll(kept, index => channel[index]);
        int[] Renumbered(GltfSubmesh submesh) => Array.ConvertAll(submesh.Indices, index => Array.BinarySearch(kept, index));

        // Renumber fills this list as it goes, so the weights must be converted before the
        // skinning bones are written from it.
        var bones = new List<int>();
        var weights = Array.ConvertAll(Kept(mesh.BoneWeights), weight => Renumber(weight, bones));
        // The joined triangles serve only the tangents, which are thus smoothed across submeshes
        // that share vertices.
        var message = Create(
            Kept(mesh.Positions), Kept(mesh.Normals), Kept(mesh.UV), weights, [.. submeshes.SelectMany(Renumbered)]);
        message.ObjectName = mesh.Name;
        message.RawSubmesh.Add(submeshes.Select(submesh => Submesh(submesh.MaterialName, Renumbered(submesh))));
        // The order of the list is the order of the new indices, so entry n is the bone that a
        // weight with index n means.
        message.SkinningBones.Add(bones.Select(bone => Bone(model.Nodes[skin.Joints[bone]].Name, skin.Bindposes[bone])));
        foreach (var target in mesh.MorphTargets)
        {
            var (compat, physical) = blendShapeKeys?.Invoke(target.Name) ?? (target.Name, target.Name);
            var frame = new Pb.RawBlendShapeFrame
            {
                Weight = 100,
                DeltaVertices = Kept(target.Positions).Pack(),
                DeltaNormals = Kept(target.Normals).Pack(),
                DeltaTangents = new Vector3[kept.Length].Pack(),
            };
            message.RawBlendShape.Add(new Pb.RawBlendShape { CompatKey = compat, PhysicalKey = physical, Frames = { frame } });
        }

        return message;
    }

    /// <summary>One triangle without area at a bone: what stands in for skin that a garment hides.</summary>
    public static Pb.Mesh Nothing(string bone, Vector3 position)
    {
        static T[] Thrice<T>(T value) => [value, value, value];

        // All corners lie on one point and hang on index 0, the only skinning bone of this mesh.
        var message = Create(
            Thrice(position), Thrice(Vector3.UnitY), Thrice(Vector2.Zero), Thrice(BoneWeight.Rigid(0)), [0, 1, 2]);
        message.RawSubmesh.Add(Submesh("Nothing", [0, 1, 2]));
        // Moving by the negated position brings the triangle to the bone's own origin.
        message.SkinningBones.Add(Bone(bone, Matrix4x4.CreateTranslation(-position)));
        return message;
    }

    private static Pb.Mesh Create(Vector3[] positions, Vector3[] normals, Vector2[] uv, BoneWeight[] weights, int[] triangles)
    {
        var bounds = Bounds.Around(positions);
        return new Pb.Mesh
        {
            Bounds = new Pb.Bounds { Center = bounds.Center.ToKelvo(), Size = bounds.Size.ToKelvo() },
            RawVertexAttributes = new Pb.RawVertexAttributes
            {
                NumVertices = positions.Length,
                Vertices = positions.Pack(),
                Normals = normals.Pack(),
                Tangents = Tangents(positions, normals, uv, triangles).Pack(),
                Uv = uv.Pack(),
                BoneWeights = weights.Pack(),
            },
        };
    }

    private static Pb.RawSubmesh Submesh(string key, int[] indices) =>
        new() { SubmeshKey = key, MeshTopology = Pb.MeshTopology.Triangles, Indices = indices.Pack() };

    private static Pb.SkinningBone Bone(string name, Matrix4x4 bindpose) =>
        new() { BoneName = name, Bindpose = bindpose.ToKelvo() };

    /// <summary>
    /// Gives bones new indices in the order of first use: with an empty list, joints 12 and 4
    /// become 0 and 1, and later vertices reuse these.
    /// </summary>
    private static BoneWeight Renumber(BoneWeight w, List<int> bones)
    {
        int Index(int bone, float weight)
        {
            // A slot without weight adds no bone and gets index 0, which has no effect at weight
            // zero.
            if (weight > 0 && !bones.Contains(bone))
                bones.Add(bone);

            return weight > 0 ? bones.IndexOf(bone) : 0;
        }

        return w with
        {
            BoneIndex0 = Index(w.BoneIndex0, w.Weight0),
            BoneIndex1 = Index(w.BoneIndex1, w.Weight1),
            BoneIndex2 = Index(w.BoneIndex2, w.Weight2),
            BoneIndex3 = Index(w.BoneIndex3, w.Weight3),
        };
    }

    /// <summary>The direction in which u grows, square to the normal; w says on which side v grows.</summary>
    private static Vector4[] Tangents(Vector3[] positions, Vector3[] normals, Vector2[] uv, int[] triangles)
    {
        var (alongU, alongV) = (new Vector3[positions.Length], new Vector3[positions.Length]);
        foreach (var corners in triangles.Chunk(3))
        {
            var (edge1, edge2) = (positions[corners[1]] - positions[corners[0]], positions[corners[2]] - positions[corners[0]]);
            var (step1, step2) = (uv[corners[1]] - uv[corners[0]], uv[corners[2]] - uv[corners[0]]);
            // The sign is -1 where the texture is mirrored and 0 where the triangle has no area in
            // UV, which then adds nothing. With edges along x and y and steps (-1, 0) and (0, 1),
            // it is -1 and alongU points to -x.
            var side = MathF.Sign(step1.X * step2.Y - step2.X * step1.Y);
            foreach (var corner in corners)
            {
                // Scaled up, since the products of millimetres and texels fall below what can be normalised.
                alongU[corner] += (edge1 * step2.Y - edge2 * step1.Y) * side * 1e6f;
                // Needs no scaling, since only the sign of its dot product is used.
                alongV[corner] += (edge2 * step1.X - edge1 * step2.X) * side;
            }
        }

        return [.. normals.Select((normal, i) =>
        {
            // Taking away the part along the normal leaves the tangent square to it.
            var tangent = MathUtil.Normalize(alongU[i] - normal * Vector3.Dot(normal, alongU[i]));
            // Without a usable UV direction, any tangent square to the normal will do. The axis is
            // switched near Y, where the cross product would vanish: normal (0, 1, 0) takes X and
            // gives (0, 0, -1).
            if (tangent == Vector3.Zero)
                tangent = MathUtil.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));

            return new Vector4(tangent, Vector3.Dot(Vector3.Cross(normal, tangent), alongV[i]) < 0 ? -1 : 1);
        })];
    }
}
