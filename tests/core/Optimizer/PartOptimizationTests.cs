/*
 * Merges small parts into one with Optimize and checks the resulting mesh, skeleton and materials.
 * Merge wraps the call with defaults: it keeps all bones of the chain Root, B, A and lists the
 * given parts as sources of a single destination part. The tests vary the parts, the bones to
 * keep, the pose or the blend shape keys, and read the merged mesh through MeshOf.
 */
using Kelvo.Engine;
using Kelvo.Engine.Hosting;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;
using static Kelvo.Testing.SmallParts;
using static KelvoCore.ModelIR.Optimizer.Utils.PartOptimizationUtil;
using static KelvoCore.Tests.Foundation.Geometry;

namespace KelvoCore.Tests.Optimizer;

public class PartOptimizationTests
{
    /// <summary>
    /// Source bone indices 1 and 2 stand for B and A. In the first row A is dropped and its 0.5
    /// joins the 0.5 of its parent B. In the second, 0.6 and 0.2 are divided by their sum 0.8,
    /// giving 0.75 and 0.25. Bones are listed as they are met, and an entry with weight 0 adds no
    /// bone.
    /// </summary>
    public static TheoryData<string, BoneWeight, string, BoneWeight> Weights => new()
    {
        { "A", new(0.5f, 0.5f, 0, 0, 2, 1, 2, 2), "B", new(1, 0, 0, 0, 0, 0, 0, 0) },
        { "", new(0.6f, 0.2f, 0, 0, 2, 1, 2, 2), "A B", new(0.75f, 0.25f, 0, 0, 0, 1, 0, 0) },
        { "", new(0, 0.5f, 0, 0, 0, 2, 0, 1), "A", new(1, 0, 0, 0, 0, 0, 0, 0) },
        { "", default, "", default },
    };

    [Theory]
    [MemberData(nameof(Weights), DisableDiscoveryEnumeration = true)]
    public void Weights_go_to_the_bones_that_stay_and_add_up_to_one(
        string dropped, BoneWeight given, string bones, BoneWeight expected)
    {
        var part = Part("Part");
        Array.Fill(part.MeshState.GetMesh().BoneWeights, given);

        var mesh = MeshOf(Merge([part], keep: bone => bone != dropped).Parts[0]);

        Assert.Equal(bones, string.Join(' ', mesh.BoneNames));
        Assert.Equal(
            (expected.BoneIndex0, expected.BoneIndex1),
            (mesh.BoneWeights[0].BoneIndex0, mesh.BoneWeights[0].BoneIndex1));
        AssertNear(new Vector4(expected.Weight0, expected.Weight1, 0, 0), Shares(mesh.BoneWeights[0]));

        static Vector4 Shares(BoneWeight skin) => new(skin.Weight0, skin.Weight1, skin.Weight2, skin.Weight3);
    }

    [Fact]
    public void Used_vertices_are_numbered_as_they_are_met_and_materials_stay_with_their_submeshes()
    {
        var (first, second) = (Part("First", "Skin", "Cloth"), Part("Second", "Hair"));
        MeshOf(first).Submeshes = [new() { Indices = [3, 1, 0] }, new() { Indices = [0, 1, 3] }];
        MeshOf(second).UV2 = [Vector2.One, Vector2.One, Vector2.One, Vector2.One];
        MeshOf(second).Tangents = [];

        var merged = Merge([first, Dummy(), second]).Parts[0];
        var mesh = MeshOf(merged);

        // Vertex 3 is met first and becomes 0, then 1 and 0 become 1 and 2; the second submesh
        // reuses them as 2, 1, 0. Vertex 2 is used by no triangle and is left out. The second part
        // continues at 3, and the dummy adds nothing.
        Assert.Equal([[0, 1, 2], [2, 1, 0], [3, 4, 5]], mesh.Submeshes.Select(submesh => submesh.Indices));
        Assert.Equal([3, 1, 0, 0, 1, 2], mesh.Vertices.Select(vertex => MathF.Round(vertex.X - 10)));
        // A channel that only one part has is filled with zeros for the other; one that neither
        // has stays empty.
        Assert.Equal([0, 0, 0, 1, 1, 1], mesh.UV2.Select(uv => uv.X));
        Assert.Equal([1, 1, 1, 0, 0, 0], mesh.Tangents.Select(tangent => tangent.W));
        Assert.Empty(mesh.UV3);
        Assert.Equal(Vector3.Zero, mesh.Bounds.Min);
        Assert.Equal(["Skin", "Cloth", "Hair"], merged.GetMaterialStates().Select(material => material.GetId()));
        Assert.DoesNotContain(first.MaterialStates[0], merged.GetMaterialStates());
    }

    [Fact]
    public void A_merged_mesh_moves_as_its_source_did_although_a_shaping_bone_is_gone()
    {
        static Skeleton Posed(float degrees) =>
            Tree("Root", Tree("B", At(1, 2, degrees), Tree("A", At(0, 1, 15, new(2, 1, 3))))).AsSkeleton();
        var source = Part("Part");
        MeshOf(source).BoneWeights = [new(0.3f, 0.7f, 0, 0, 1, 2, 0, 0), BoneWeight.Rigid(2), BoneWeight.Rigid(0), default];

        // Merging at 0 degrees folds A's offset, turn and scale into the vertices. Turning B to 70
        // afterwards must move them as the source moves with A still in place.
        var (parts, pruned) = Merge([source], keep: bone => bone != "A", skeleton: Posed(0));
        Assert.Equal("Root(B)", pruned.RootBone.Outline());
        pruned.RootBone.Children["B"].Transform = At(1, 2, 70);

        var (expected, actual) = (SkinningUtil.Bake(MeshOf(source), Posed(70)), SkinningUtil.Bake(MeshOf(parts[0]), pruned));
        // Vertex 3 has no weights and is not compared. Dividing by 10 makes the tolerance ten
        // times wider.
        Assert.All(Enumerable.Range(0, 3), i => AssertNear(expected.Vertices[i] / 10, actual.Vertices[i] / 10));
    }

    [Fact]
    public void A_blend_shape_leads_from_the_baked_defaults_to_its_own_keys_alone()
    {
        using var host = new TestHost();
        var part = Part("Part").Shaped("Wide", Vector3.UnitX).Shaped("Smile", Vector3.UnitY);

        var mesh = MeshOf(Merge(
            [part], defaults: [new(0, "Wide", 50)],
            shapes: new() { ["Smile"] = [new(0, "Smile", 100)], ["None"] = [] }).Parts[0]);

        // Half of Wide is baked in, 10 + 0.5. Smile starts from there, so its delta takes the 0.5
        // back and adds its own 1 in Y.
        AssertNear(new Vector3(10.5f, 1, 1), mesh.Vertices[0]);
        AssertNear(new Vector3(-0.5f, 1, 0), mesh.BlendShapes[0].Frames[0].DeltaVertices[0]);
        Assert.Equal(["Physical.Smile", "None"], mesh.BlendShapes.Select(shape => shape.PhysicalKey));
        Assert.Equal("No PhysicalKey candidates for blendShape", Assert.Single(host.Entries).Text);
    }

    /// <summary>
    /// Weights of a dropped bone pass to its parent, and the root has none.
    /// </summary>
    [Fact]
    public void The_root_bone_cannot_be_dropped() =>
        Assert.Throws<InvalidOperationException>(() => Merge([Part("Part")], keep: bone => bone != "Root"));

    private static (IPartState[] Parts, Skeleton Skeleton) Merge(
        IPartState[] parts, Func<string, bool>? keep = null, Skeleton? skeleton = null,
        BlendShapeKey[]? defaults = null, OrderedDictionary<string, BlendShapeKey[]>? shapes = null) => Optimize(new()
        {
            Parts = parts,
            Skeleton = skeleton ?? Tree("Root", Tree("B", Tree("A"))).AsSkeleton(),
            BonePreservePredicate = keep ?? (_ => true),
            DestinationParts =
                [new("Merged", [.. parts.Select((_, i) => new PartReferenceInfo(i))], defaults ?? [], shapes ?? [])],
        });
}
