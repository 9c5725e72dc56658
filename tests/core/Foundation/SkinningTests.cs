/*
 * Checks baking a skinned mesh into a pose, using one vertex shared equally by two bones. Tests
 * edit arm and bent freely, since xUnit builds a new instance of the class for each test.
 */
using Kelvo.Engine.Hosting;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.Types;
using static KelvoCore.Tests.Foundation.Geometry;

namespace KelvoCore.Tests.Foundation;

public sealed class SkinningTests
{
    private readonly Skeleton bent = Tree("Upper", Tree("Lower", At(0, 1, 90))).AsSkeleton();

    private readonly Mesh arm = new()
    {
        Vertices = [new(0, 2, 0)],
        Normals = [Vector3.UnitX],
        Tangents = [new(0, 1, 0, -1)],
        UV = [Vector2.One],
        BoneWeights = [new(0.5f, 0.5f, 0, 0, 0, 1, 0, 0)],
        BoneNames = ["Upper", "Lower"],
        Bindposes = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -1, 0)],
        BlendShapes = [new() { Frames = [Stretch] }],
    };

    private static BlendShapeFrame Stretch =>
        new() { Weight = 50, DeltaVertices = [Vector3.UnitY], DeltaNormals = [new(-1, 1, 0)], DeltaTangents = [new(1, -1, 0)] };

    [Fact]
    public void Baking_moves_the_mesh_and_its_shapes_into_the_pose_which_becomes_its_rest_pose()
    {
        var baked = SkinningUtil.Bake(arm, bent);

        // Upper keeps (0, 2); Lower's bind pose takes it to (0, 1), the turn to (-1, 0) and the
        // offset to (-1, 1). Half of each gives (-0.5, 1.5).
        AssertNear(new Vector3(-0.5f, 1.5f, 0), baked.Vertices[0]);
        AssertNear(new Vector3(0.707107f, 0.707107f, 0), baked.Normals[0]);
        AssertNear(new Vector4(-0.707107f, 0.707107f, 0, -1), baked.Tangents[0]);
        var frame = baked.BlendShapes[0].Frames[0];
        AssertNear(new Vector3(-0.5f, 0.5f, 0), frame.DeltaVertices[0]);
        // The delta is taken between normalised results: the shaped normal (0, 1) bakes to
        // (-0.707, 0.707), less the base (0.707, 0.707).
        AssertNear(new Vector3(-1.414214f, 0, 0), frame.DeltaNormals[0]);
        AssertNear(new Vector3(1.414214f, 0, 0), frame.DeltaTangents[0]);
        Assert.Equal((50, baked.Vertices[0], arm.UV), (frame.Weight, baked.Bounds.Center, baked.UV));
        Assert.Equal(baked.Bounds, SkinningUtil.CalcBoundsAfterBake(arm, bent));
        // The new bind poses undo the pose, so a second bake in it moves nothing.
        AssertNear(baked.Vertices[0], SkinningUtil.Bake(baked, bent).Vertices[0]);
        Assert.Equal((new Vector3(0, 2, 0), Vector3.UnitY), (arm.Vertices[0], arm.BlendShapes[0].Frames[0].DeltaVertices[0]));
    }

    [Fact]
    public void Weights_are_not_normalised()
    {
        // Both weights name bone 0 and sum to 2, so (0, 2) becomes (0, 4).
        arm.BoneWeights = [new(1, 1, 0, 0, 0, 0, 0, 0)];

        Assert.Equal(new Vector3(0, 4, 0), SkinningUtil.Bake(arm, bent).Vertices[0]);
    }

    [Fact]
    public void Absent_channels_and_empty_meshes_are_baked_too()
    {
        arm.Tangents = [];
        arm.BlendShapes[0].Frames[0].DeltaNormals = [];

        var baked = SkinningUtil.Bake(arm, bent);

        Assert.Empty(baked.Tangents);
        // A channel that is missing at the source still yields one zero delta per vertex.
        Assert.Equal([Vector3.Zero], baked.BlendShapes[0].Frames[0].DeltaTangents);
        Assert.Equal([Vector3.Zero], baked.BlendShapes[0].Frames[0].DeltaNormals);
        Assert.Equal(default, SkinningUtil.Bake(new Mesh(), bent).Bounds);
    }

    [Fact]
    public void A_missing_bone_stops_the_bake_but_leaves_the_bounds_of_the_others_right()
    {
        using var host = new TestHost();
        bent.RootBone.Id = "Renamed";

        Assert.Contains("Upper", Assert.Throws<IndexOutOfRangeException>(() => SkinningUtil.Bake(arm, bent)).Message);
        Assert.Single(SkinningUtil.GetWorldToLocalMatrices(arm.BoneNames, bent));
        SkinningUtil.CalcBoundsAfterBake(arm, bent);
        // Upper stood at the identity, so leaving its half of the vertex unmoved gives the same
        // corner as before.
        AssertNear(new Vector3(-0.5f, 1.5f, 0), SkinningUtil.CalcBoundsAfterBake(arm, bent).Min);
        // Repeated lookups of the missing bone log it once.
        Assert.Contains("Upper", Assert.Single(host.Entries).Text);
    }

    [Fact]
    public void A_bone_scaled_to_nothing_gets_a_finite_bind_pose()
    {
        bent.RootBone.Children["Lower"].Transform = At(0, 1, scale: new(1, 0, 1));

        // A zero scale has no inverse; the bind pose becomes zeros with M44 = 1 rather than NaN or
        // infinity.
        Assert.Equal(new Matrix4x4 { M44 = 1 }, SkinningUtil.Bake(arm, bent).Bindposes[1]);
    }
}
