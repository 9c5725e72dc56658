/*
 * Checks how worn hair passes through the whole graph and comes out as parts. A test dresses the
 * small character in its two strands, may edit the document's groups or strands, runs an update
 * and reads the parts of the latest state. Strands is evaluated on every access, so it has to be
 * read after the update it is meant to judge. The spring test needs no update, because it computes
 * its settings straight from the bone group.
 */
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Editing;
using KelvoCore.ModelIR.Context.State;

namespace KelvoCore.Tests.Graphs;

public sealed class HairBuildingTests : GraphFixture
{
    /// <summary>
    /// Skips the body, which comes first, and the dummy parts, which carry only a skeleton or
    /// springs, so one mesh state is left for each grown strand.
    /// </summary>
    private IMeshState[] Strands => [.. Parts.Skip(1).Where(part => !part.GetIsDummyPart()).Select(part => part.GetMeshState())];

    [Fact]
    public void Strands_grow_on_their_chain_or_on_the_head_with_a_dummy_each_for_bones_and_springs()
    {
        var hair = Character.WearHair();
        FirstStrand(hair).ParameterSet.MaterialId = "";
        Update();
        var (swinging, still) = (Strands[0].GetMesh(), Strands[1].GetMesh());

        // The order is body, dummy with the chain's skeleton, dummy with its springs, then the two
        // strands, which makes Parts[3] the swinging one.
        Assert.Equal([(false, 0, 0), (true, 1, 0), (true, 0, 1), (false, 0, 0), (false, 0, 0)],
            Parts.Select(part =>
                (part.GetIsDummyPart(), part.GetAdditionalSkeletons().Count, part.GetAttachmentDelegates().Count)));
        Assert.Equal("cloth", Parts[3].GetMaterialStates().Single().GetName());
        Assert.Equal(4, swinging.BoneNames.Length);
        Assert.All(swinging.BoneNames, name => Assert.NotNull(Live.State.GetSkeleton().RootBone.GetBone(name)));
        // Joint 2 of the chain lies at y = -0.6, and its bind pose has to bring that point to the
        // origin.
        AssertNear(Vector3.Zero, Vector3.Transform(new Vector3(0, -0.6f, 0), swinging.Bindposes[2]));
        // Vertices 0 and 6 are the root and the tip of the first column of seven rings. The tip
        // belongs to bone 2, since joint 3 only ends the last segment.
        Assert.Equal((0, 2), (swinging.BoneWeights[0].BoneIndex0, swinging.BoneWeights[6].BoneIndex0));
        Assert.Equal(["J_Bip_C_Head"], still.BoneNames);
        // The diamond has 6 columns of 7 rings and 8 cap vertices, 50 in all; the flat strand has
        // 2 columns, so 14.
        Assert.Equal((50, 14), (swinging.Vertices.Length, still.Vertices.Length));
        AssertNear(new Vector3(0.1f, 0, 0), still.Vertices[0]);
    }

    [Fact]
    public void Procedural_strands_follow_the_brushed_ones_and_grow_like_them()
    {
        var hair = Character.WearHair();
        var brushed = hair.Addition.Hair.BrushHairGroups.Values.Single().ParameterSet;
        var strand = new ProceduralHair
        {
            Id = "grown",
            ControlPoints = [.. HairMeshTests.Strand],
            ParameterSet = new() { HairParameterSet = new() { DivisionCount = 2 }, TextureParameterSet = new() },
        };
        hair.Addition.Hair.ProceduralHairGroups["group"] = new ProceduralHairGroup
        {
            Children = new() { [strand.Id] = strand },
            ParameterSet = new()
            {
                MaterialId = brushed.MaterialId,
                TextureParameterSet = brushed.TextureParameterSet,
                HairParameterSet = new() { WidthScale = 1, HairWidthCurveId = brushed.HairParameterSet.HairWidthCurveId },
            },
        };
        Update();

        // Two divisions give twelve rings instead of seven, and 6 x 12 + 8 is 80.
        Assert.Equal([50, 14, 80], Strands.Select(mesh => mesh.GetMesh().Vertices.Length));
    }

    [Fact]
    public void Two_strands_grow_the_same_when_they_are_kept_as_a_pair()
    {
        var group = Character.WearHair().Addition.Hair.BrushHairGroups.Values.Single();
        var strands = group.Children.Values.Select(child => child.UnpairedGrouplet.Hair.ToProtobuf()).ToArray();
        var pair = group.Children.Values.First().ToProtobuf();
        pair.PairedBrushHairGrouplet = new() { Hair0 = strands[0], Hair1 = strands[1] };
        group.Children = new() { ["pair"] = BrushHairGrouplet.CreateFromProtobuf(pair) };
        Update();

        // The pair must still let the chain find its strand: the first keeps the chain's four
        // bones, the second hangs on the head alone.
        Assert.Equal(
            [(50, 4), (14, 1)],
            Strands.Select(mesh => (mesh.GetMesh().Vertices.Length, mesh.GetMesh().BoneNames.Length)));
    }

    [Fact]
    public void Only_a_strand_whose_values_changed_is_grown_again()
    {
        Character.WearHair();
        Update();

        // The deep copy replaces the objects of both strands, so the untouched one stays at
        // revision 1 only if strands are compared by value.
        var copy = Character.Model.CloneSpecificDeep();
        FirstStrand(copy.Transferables["Hair"].Collection).ParameterSet.HairParameterSet.TwistAmplitude = 1;
        Live.Update(copy);

        Assert.Equal([2, 1], Strands.Select(mesh => mesh.Revision));
    }

    [Fact]
    public void A_strand_without_a_mesh_stays_out_until_it_has_one_and_then_keeps_it()
    {
        var strand = FirstStrand(Character.WearHair());
        // One control point gives no mesh, so at first only the other strand shows. After three
        // points have given a mesh, going back to one point leaves that mesh in place.
        foreach (var (points, strands) in new[] { (1, 1), (3, 2), (1, 2) })
        {
            strand.ControlPoints = [.. HairMeshTests.Strand[..points]];
            Update();
            Assert.Equal(strands, Strands.Length);
        }
    }

    [Fact]
    public void The_springs_take_the_group_s_values_and_the_left_arm_s_colliders_lie_towards_minus_x()
    {
        var settings = HairSprings.SettingsFor(Character.WearHair().Addition.Hair.HairBoneGroups.Values.Single(), "root");
        float ReachOf(string bone) =>
            settings.ColliderGroups.Single(group => group.AttachedBoneName == bone).Colliders[^1].Offset.X;

        Assert.Equal((0.7f, 0.1f, 0.02f), (settings.StiffnessForce, settings.GravityPower, settings.HitRadius));
        Assert.Equal((10, -0.15f, 0.02f), (settings.ColliderGroups.Length, ReachOf("J_Bip_L_LowerArm"), ReachOf("J_Bip_R_Hand")));
    }

    /// <summary>
    /// Works on the model's collection or on a clone's. Single holds only while the first grouplet
    /// is unpaired and the hair has one brushed group.
    /// </summary>
    private static BrushHair FirstStrand(SpecificCollection hair) =>
        hair.Addition.Hair.BrushHairGroups.Values.Single().Children.Values.First().Strands.Single();
}
