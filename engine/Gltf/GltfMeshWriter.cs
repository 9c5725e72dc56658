/*
 * Turns a plain mesh into glTF accessors and one primitive for each submesh. Write makes the
 * vertex and morph accessors once, and the primitives all refer to them; only the indices are
 * their own. Materials must already be in the root, because submeshes name them by index. Values
 * are converted into new arrays on the way out, so the source mesh stays as it was.
 */
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Kelvo.Engine.Gltf;

/// <summary>Writes a mesh as primitives that share one set of vertices. Tangents are left to whoever reads it.</summary>
internal sealed class GltfMeshWriter(ModelRoot root, GltfMesh source, GltfSpace space)
{
    public void Write()
    {
        // Accessors come before the mesh, so positions that are refused throw before a mesh has
        // been created.
        var attributes = Attributes();
        var targets = Array.ConvertAll(source.MorphTargets, Target);
        var mesh = root.CreateMesh(source.Name);
        mesh.Extras = TargetNames();
        foreach (var submesh in source.Submeshes)
        {
            var primitive = mesh.CreatePrimitive();
            primitive.Material = submesh.Material >= 0 ? root.LogicalMaterials[submesh.Material] : null;
            // Made anew for each owner, because a JSON node can have only one parent.
            primitive.Extras = TargetNames();
            // Turn gets a copy, so the source's indices cannot change.
            primitive.SetIndexAccessor(Indices(GltfSpace.Turn([.. submesh.Indices])));
            foreach (var (name, accessor) in attributes)
                primitive.SetVertexAccessor(name, accessor);

            foreach (var (index, target) in targets.Index())
                primitive.SetMorphTargetAccessors(index, target);
        }

        // Weights that are all 0 are left out, as 0 is what glTF assumes without them.
        if (source.MorphTargets.Any(target => target.Weight != 0))
            mesh.SetMorphWeights([.. source.MorphTargets.Select(target => target.Weight)]);
    }

    private Dictionary<string, Accessor> Attributes()
    {
        var attributes = new Dictionary<string, Accessor> { ["POSITION"] = Positions(source.Positions) };
        if (source.Normals.Length > 0)
            attributes["NORMAL"] = Data(Array.ConvertAll(source.Normals, UnitNormal), DimensionType.VEC3);

        if (source.UV.Length > 0)
            attributes["TEXCOORD_0"] = Data(Array.ConvertAll(source.UV, GltfSpace.FlipUV), DimensionType.VEC2);

        if (source.Colors.Length > 0)
            attributes["COLOR_0"] = Data(Array.ConvertAll(source.Colors, GltfColor.ToLinear), DimensionType.VEC4);

        if (source.BoneWeights.Length > 0)
        {
            // Four slots a vertex, laid out flat: vertex 2 has elements 8 to 11. Both arrays start
            // as zeros, which Tidy relies on.
            var joints = new ushort[4 * source.BoneWeights.Length];
            var weights = new float[4 * source.BoneWeights.Length];
            for (var i = 0; i < source.BoneWeights.Length; i++)
                Tidy(source.BoneWeights[i], joints.AsSpan(4 * i, 4), weights.AsSpan(4 * i, 4));

            attributes["JOINTS_0"] = Data(joints, DimensionType.VEC4, EncodingType.UNSIGNED_SHORT);
            attributes["WEIGHTS_0"] = Data(weights, DimensionType.VEC4);
        }

        return attributes;
    }

    private Dictionary<string, Accessor> Target(GltfMorphTarget target)
    {
        var attributes = new Dictionary<string, Accessor> { ["POSITION"] = Positions(target.Positions) };

        // Readers expect all targets of a mesh to have the same channels.
        if (source.Normals.Length > 0 && source.MorphTargets.Any(any => any.Normals.Length > 0))
        {
            // A target without normals gets zeros as soon as another target has some. These are
            // differences, so unlike the mesh's normals they are not brought to unit length.
            var deltas = target.Normals.Length > 0
                ? Array.ConvertAll(target.Normals, space.Mirror)
                : new Vector3[source.Normals.Length];
            attributes["NORMAL"] = Data(deltas, DimensionType.VEC3);
        }

        return attributes;
    }

    /// <summary>Some readers look for the names on the mesh, others on its primitives.</summary>
    private JsonObject? TargetNames() => source.MorphTargets.Length > 0
        ? new JsonObject
        {
            ["targetNames"] = new JsonArray([.. source.MorphTargets.Select(target => JsonValue.Create(target.Name))]),
        }
        : null;

    /// <summary>
    /// glTF wants normals of length 1: (0, 0, 2) becomes (0, 0, 1) before it is mirrored. One
    /// without a direction is replaced by straight up.
    /// </summary>
    private Vector3 UnitNormal(Vector3 normal) =>
        MathUtil.Normalize(normal) is var unit && unit != Vector3.Zero ? space.Mirror(unit) : Vector3.UnitY;

    private Accessor Positions(Vector3[] positions)
    {
        if (!Array.TrueForAll(positions, MathUtil.IsFinite))
            throw new InvalidOperationException($"Mesh \"{source.Name}\" has positions that are not finite numbers.");

        // The standard requires bounds for positions. They are taken after mirroring, since they
        // must describe the values in the file.
        var accessor = Data(Array.ConvertAll(positions, space.Mirror), DimensionType.VEC3);
        accessor.UpdateBounds();
        return accessor;
    }

    /// <summary>
    /// With 65535 vertices the highest index is 65534, which fits 16 bits and keeps clear of 65535,
    /// the value glTF reserves for restarting a primitive. One vertex more needs 32 bits.
    /// </summary>
    private Accessor Indices(int[] indices) => source.Positions.Length <= ushort.MaxValue
        ? Data(Array.ConvertAll(indices, index => (ushort)index), DimensionType.SCALAR, EncodingType.UNSIGNED_SHORT)
        : Data(indices, DimensionType.SCALAR, EncodingType.UNSIGNED_INT);

    private Accessor Data<T>(T[] values, DimensionType dimensions, EncodingType encoding = EncodingType.FLOAT) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values.AsSpan()).ToArray();
        var format = new AttributeFormat(dimensions, encoding);
        var use = dimensions == DimensionType.SCALAR ? BufferMode.ELEMENT_ARRAY_BUFFER : BufferMode.ARRAY_BUFFER;
        var accessor = root.CreateAccessor();
        // The element type must match the format, because the count comes from the bytes: joints
        // for 10 vertices are 80 bytes at 8 each, so 10 elements. Scalars are used for indices
        // alone, which is how the buffer's use was chosen above.
        accessor.SetData(root.UseBufferView(bytes, target: use), 0, bytes.Length / format.ByteSize, format);
        return accessor;
    }

    /// <summary>The standard wants each joint once, joint 0 in the unused slots, and weights that add up to 1.</summary>
    private static void Tidy(BoneWeight skin, Span<ushort> joints, Span<float> weights)
    {
        var used = 0;
        var sum = 0f;
        for (var i = 0; i < BoneWeight.Slots; i++)
        {
            var (joint, weight) = skin[i];
            // Written this way round, the test skips NaN as well as zero and negative weights.
            if (!(weight > 0))
                continue;

            // A joint met before gets its weight added to its slot. Joint 3 at 0.5, 7 at 0.25 and
            // 3 again at 0.5 fill two slots with 1 and 0.25; divided by the sum of 1.25 they end
            // as 0.8 and 0.2.
            var slot = joints[..used].IndexOf((ushort)joint) is >= 0 and var known ? known : used++;
            (joints[slot], weights[slot], sum) = ((ushort)joint, weights[slot] + weight, sum + weight);
        }

        foreach (ref var weight in weights[..used])
            weight /= sum;

        // Without any weight the division above never ran. The vertex then follows joint 0 fully,
        // so that its weights still add up to 1.
        if (used == 0)
            weights[0] = 1;
    }
}
