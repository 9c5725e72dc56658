/*
 * Checks the bone tree: comparing transforms, serializing, merging parts into a body, pruning
 * bones, and posing by weighted differences. Trees are built with the Geometry helpers, and
 * Outline prints them as nested ids, so a single string shows both shape and child order.
 */
using KelvoCore.Common;
using KelvoCore.Common.Algorithm;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.Types;
using static KelvoCore.Tests.Foundation.Geometry;

namespace KelvoCore.Tests.Foundation;

public sealed class SkeletonTests
{
    /// <summary>
    /// The typed Equals accepts 1 degree but not 2, nor 360, whose quaternion is the negative of
    /// the identity; the object overload rejects even 1 degree.
    /// </summary>
    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(0, 2, false)]
    [InlineData(0, 360, false)]
    [InlineData(1e-6f, 0, false)]
    public void Transforms_tolerate_a_small_turn_but_no_move(float x, float degrees, bool areEqual)
    {
        Assert.Equal(areEqual, Transform.Identity.Equals(At(x, 0, degrees)));
        Assert.False(Transform.Identity.Equals((object)At(x, 0, degrees)));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void A_skeleton_survives_its_bytes(string? parent)
    {
        var skeleton = Tree("R", Tree("Z", At(1, 2, 30), Tree("B", default(Transform))), Tree("A")).Under(parent);

        var bytes = BinarySerializationUtil.ConvertObjectToBytes<Skeleton, Pb.Skeleton>(skeleton);
        var read = BinarySerializationUtil.ConvertBytesToObject<Skeleton, Pb.Skeleton>(bytes);

        // Null and empty parent names must stay distinct, and Z before A shows that children keep
        // their order instead of being sorted.
        Assert.Equal((parent, "R(Z(B) A)"), (read.ParentBoneName, read.RootBone.Outline()));
        Assert.True(At(1, 2, 30).Equals((object)read.RootBone.GetBone("Z")!.Transform));
    }

    [Fact]
    public void Merging_hangs_copies_under_the_first_bone_of_the_name_and_drops_what_has_no_place()
    {
        // Head occurs twice; the search goes depth first, so the one under A is found before the
        // root's own child.
        var body = Tree("R", Tree("A", Tree("Head")), Tree("Head")).AsSkeleton();
        var hair = Tree("Hair").Under("Head");

        // Parts are applied in list order: TooEarly finds no Hair yet, the second Hair meets a
        // sibling of the same id, and Loose names no parent, so these are dropped, while Ribbon
        // finds the Hair just added.
        var merged = SkeletonMergingUtil.Render(body,
        [
            Tree("TooEarly").Under("Hair"), hair, Tree("Hair", Tree("Twin")).Under("Head"), Tree("Ribbon").Under("Hair"),
            Tree("Loose").AsSkeleton(),
        ]);

        Assert.Equal("R(A(Head(Hair(Ribbon))) Head)", merged.RootBone.Outline());
        Assert.Equal(("R(A(Head) Head)", "Hair"), (body.RootBone.Outline(), hair.RootBone.Outline()));
    }

    [Theory]
    [InlineData("RXABCDY", "R(X A(B C(D)) Y)")]
    [InlineData("RXBCDY", "R(X B C(D) Y)")]
    [InlineData("RDY", "R(D Y)")]
    [InlineData("RAD", "R(A(D))")]
    [InlineData("XABCDY", null)]
    public void Pruning_lifts_children_into_the_place_of_their_parent(string kept, string? expected)
    {
        var skeleton = Tree("R", Tree("X"), Tree("A", Tree("B"), Tree("C", Tree("D"))), Tree("Y")).AsSkeleton();

        // Dropping A puts B and C between X and Y, where A stood; dropping the root leaves no
        // skeleton to outline.
        var pruned = SkeletonOptimizationUtil.Optimize(skeleton, kept.Contains);

        Assert.Equal(expected, pruned.HasRootBone ? pruned.RootBone.Outline() : null);
    }

    [Fact]
    public void Pruning_collapses_a_chain_one_level_at_a_time()
    {
        var skeleton = Tree("R", Tree("A", At(0, 1, scale: new(2, 1, 1)), Tree("B", At(1, 0, 45), Tree("C", At(1, 0)))))
            .AsSkeleton();

        var lifted = SkeletonOptimizationUtil.Optimize(skeleton, "RC".Contains).RootBone.Children["C"].Transform;

        // A's uneven scale over B's turn makes a shear that a transform cannot hold, so the order
        // of folding matters. Folding A into B first puts B at (2, 1) with scale 1.581, and C
        // lands at (2, 1) + (0.707, 1.414); multiplying out the whole chain would give (3.414,
        // 1.707).
        AssertNear(new Vector3(2.707107f, 2.414214f, 0), lifted.Position);
        AssertNear(new Quaternion(0, 0, 0.525731f, 0.850651f), lifted.Rotation);
        AssertNear(new Vector3(1.581139f, 1.581139f, 1), lifted.Scale);
    }

    [Fact]
    public void Pruning_that_would_give_two_siblings_one_id_fails_and_changes_nothing()
    {
        var skeleton = Tree("R", Tree("B"), Tree("A", Tree("B"))).AsSkeleton();

        // Removing A would lift its B beside the B already under R.
        Assert.Throws<ArgumentException>(() => SkeletonOptimizationUtil.Optimize(skeleton, "RB".Contains));
        Assert.Equal("R(B A(B))", skeleton.RootBone.Outline());
    }

    [Fact]
    public void Posing_starts_from_the_initial_pose_and_sums_the_logarithms_of_the_rotations()
    {
        var skeleton = Tree("R", At(7, 7), Tree("Arm", At(9, 9)), Tree("Leg", At(9, 9))).AsSkeleton();
        var set = new BoneTransformPoseSet
        {
            InitialPose = new() { BoneTransforms = { ["Arm"] = At(1, 0, 90), ["Leg"] = At(2, 0) } },
            BoneTransformPoseDifferences =
            {
                ["twist"] = Changing("Arm", new(new(0.2f, 0, 0), new(MathF.PI / 4, 0, 0, 0), default)),
                ["bend"] = Changing("Arm", new(new(0, 0.2f, 0), new(0, 0, MathF.PI / 4, 0), Vector3.One)),
                ["unweighted"] = Changing("Leg", new(Vector3.One, default, default)),
                ["unlisted"] = Changing("R", new(Vector3.One, default, default)),
            },
        };
        var weights = new Dictionary<string, float> { ["twist"] = 1, ["bend"] = 0.5f, ["unlisted"] = 1, ["unknown"] = 1 };

        // Arm starts from (1, 0), not its own (9, 9), and gains 1 * 0.2 in x and 0.5 * 0.2 in y.
        // The logarithms add up to (pi/4, 0, pi/8), whose exponential is multiplied onto the
        // initial turn. Leg's difference has no weight and R has no initial pose, so neither bone
        // is changed by a difference.
        SkeletonMergingUtil.ApplyBoneTransform(skeleton, set, weights);

        var arm = skeleton.RootBone.Children["Arm"].Transform;
        AssertNear(new Vector3(1.2f, 0.1f, 0), arm.Position);
        AssertNear(new Quaternion(0.486692f, 0.486692f, 0.694914f, 0.208221f), arm.Rotation);
        AssertNear(new Vector3(1.5f), arm.Scale);
        Assert.Equal((At(7, 7), At(2, 0)), (skeleton.RootBone.Transform, skeleton.RootBone.Children["Leg"].Transform));

        static BoneTransformPoseDifference Changing(string id, TransformDifference difference) =>
            new() { BoneTransformDifferences = { [id] = difference } };
    }

    [Fact]
    public void The_length_of_a_log_rotation_counts_only_when_it_has_an_axis()
    {
        Assert.Equal(Quaternion.Identity, QuaternionUtil.Exp(new Vector4(0, 0, 0, 5)));
        // The result is e^w times the unit rotation: e^ln 2 = 2 and sin(pi/2) = 1 give y = 2.
        AssertNear(new Quaternion(0, 2, 0, 0), QuaternionUtil.Exp(new Vector4(0, MathF.PI / 2, 0, MathF.Log(2))));
    }
}
