/*
 * Tests how an avatar's state is reduced for export: parts are merged, blend shapes other than
 * expressions are applied to the vertices, and spare bones are dropped. Optimize wraps the given
 * parts in a small avatar with a fixed skeleton, runs the optimizer and returns the new state.
 */
using Kelvo.Main.Character.Model;
using KelvoCore.Common.Types;
using KelvoCore.ModelIR.Context.State;
using static Kelvo.Testing.SmallParts;

namespace Kelvo.Tests;

public class VrmStateOptimizerTests
{
    [Fact]
    public void Parts_without_blend_shapes_become_one_with_a_submesh_for_each_material()
    {
        // The Joy shape is an expression, which keeps this part out of the merge.
        var face = Part("Face", "A", "A").Shaped("BlendShape.M00_Face.Joy", Vector3.One);

        var state = Optimize(Part("Body", "A", "B"), face, Dummy(), Part("Hair", "A"));
        var (merged, kept) = (state.GetPartEntry("0").PartState, state.GetPartEntry("1").PartState);

        Assert.Equal(["0", "1"], state.GetPartIds());
        Assert.Equal(["A", "B"], merged.GetMaterialStates().Select(material => material.GetId()));
        // Material A gets two triangles, one from Body and one from Hair; B has only the one from
        // Body.
        Assert.Equal([[0, 1, 2, 3, 4, 5], [0, 1, 2]], MeshOf(merged).Submeshes.Select(submesh => submesh.Indices));
        // The kept part still has two submeshes, though both use material A.
        Assert.Equal(("Face", 2), (kept.GetId(), MeshOf(kept).Submeshes.Length));
    }

    [Fact]
    public void Only_expressions_stay_blend_shapes_and_every_member_keeps_its_own_figure()
    {
        // Wide moves the vertices along X and Joy along Y, so the X values checked below show the
        // effect of Wide alone.
        static DefaultPartState Member(string id, float? width)
        {
            var part = Part(id)
                .Shaped("BlendShape.F00_Body.Wide", Vector3.UnitX)
                .Shaped("BlendShape.F00_Face.Joy", Vector3.UnitY);
            part.ObjectNameOverride = "Face";
            part.BlendShapeValues = width is { } value ? new() { ["BlendShape.F00_Body.Wide"] = value } : null;
            return part;
        }

        var optimized = Optimize(Member("First", 50), Member("Second", 25), Member("Third", null));
        var part = Assert.Single(optimized.GetPartEntries()).PartState;

        Assert.Equal("Face", part.GetId());
        // The figures are percentages of a shift by 1, added to an X of 10: 50 gives 10.5, 25
        // gives 10.25, and no figure leaves 10.
        Assert.Equal([10.5f, 10.25f, 10], MeshOf(part).Vertices.Chunk(3).Select(triangle => triangle[0].X));
        Assert.Equal("BlendShape.F00_Face.Joy", Assert.Single(MeshOf(part).BlendShapes).CompatKey);
    }

    /// <summary>
    /// J_Sec_L_UpperArm and J_Adj_L_Cheek go. J_Adj_L_FaceEye stays because the avatar maps LeftEye
    /// to it, and J_Sec_L_Bust1 stays without being in that map.
    /// </summary>
    [Fact]
    public void Shaping_bones_go_unless_they_are_human_ones() => Assert.Equal(
        ["B", "A", "J_Sec_L_Bust1", "J_Adj_L_FaceEye"], Optimize(Part("Body")).GetSkeleton().RootBone.Children.Keys);

    /// <summary>
    /// The parts need different ids, since ToDictionary throws on a repeated key.
    /// </summary>
    private static AvatarState Optimize(params IPartState[] parts)
    {
        var root = new Bone { Id = "Root", Transform = Transform.Identity };
        foreach (var name in "B A J_Sec_L_UpperArm J_Sec_L_Bust1 J_Adj_L_Cheek J_Adj_L_FaceEye".Split())
            root.AddChild(new Bone { Id = name, Transform = Transform.Identity });

        var avatar = new KelvoCore.Common.AssetTypes.Avatar { HumanBoneMap = { ["LeftEye"] = "J_Adj_L_FaceEye" } };
        return VrmStateOptimizer.Optimize(
            new AvatarState(new Skeleton { RootBone = root }, parts.ToDictionary(part => part.GetId()), avatar, null));
    }
}
