/*
 * Checks how an animator plays humanoid clips on skeletons from Figure: retargeting, mirroring,
 * looking at a goal, facial expressions and the choice of skeleton. Most tests assign a
 * controller, step the host and compare world positions, rotations or blend shape weights.
 * FigureWithFace adds a face whose two blend shapes are driven by the joy and blink expressions.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using static Kelvo.Engine.Animation.HumanBone;

namespace Kelvo.Engine.Tests.Animation;

public sealed class HumanoidTests : IDisposable
{
    /// <summary>
    /// Each key is a time followed by x, y, z, and w for rotations. The rotations are not of unit
    /// length, and the hips' position is an offset in units of their rest height.
    /// </summary>
    private const string Twisting = """
        "hips.position": [[0, 0, 0, 0], [1, 0.1, -0.2, 0]],
        "hips.rotation": [[0, 0, 0, 0, 1], [1, 0.1, 0.3, 0, 0.9]],
        "upperChest.rotation": [[0, 0.2, 0, 0.1, 0.9]],
        "leftUpperArm.rotation": [[0, 0, 0, -0.5, 0.8], [1, 0.4, -0.3, 0.3, 0.7]],
        "leftLowerArm.rotation": [[0, 0, -0.6, 0, 0.8]],
        "leftUpperLeg.rotation": [[0, 0, 0, 0, 1], [1, -0.5, 0.2, 0, 0.8]],
        "leftLowerLeg.rotation": [[0, 0.5, 0, 0, 0.8]]
        """;

    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void One_clip_points_the_limbs_alike_whatever_the_axes_rest_pose_and_proportions()
    {
        var (plain, odd) = (Figure.Build(), Figure.Build(size: 0.6f, odd: true));
        plain.Controller = odd.Controller = Figure.Playing(Twisting);
        for (var moment = 0; moment < 5; moment++)
        {
            // Five times 11 frames stay within the one-second clip, so five different moments are
            // compared.
            host.Step(11);
            // limb + 1 is the next value of HumanBone, so this relies on the enum listing the
            // joint at a limb's end right after the one at its start. The hand does not fit that
            // and is measured separately below.
            foreach (var limb in (HumanBone[])[Spine, Neck, LeftUpperArm, LeftLowerArm, LeftUpperLeg, LeftLowerLeg, LeftFoot])
                Assert.InRange(MathUtil.Angle(Along(plain, limb, limb + 1), Along(odd, limb, limb + 1)), 0, 0.1f);

            var hand = Along(plain, LeftHand, LeftMiddleProximal);
            Assert.InRange(MathUtil.Angle(hand, Along(odd, LeftHand, LeftMiddleProximal)), 0, 0.1f);
            AssertNear(plain.PlaceOf(Hips) * 0.6f, odd.PlaceOf(Hips), 1e-4f);
        }

        static Vector3 Along(Animator figure, HumanBone from, HumanBone to) => figure.PlaceOf(to) - figure.PlaceOf(from);
    }

    [Fact]
    public void Clips_are_mirrored_so_that_left_stays_left()
    {
        // In the art's space the left is at +X, and a positive turn about Z lifts the left arm.
        var figure = Figure.Build();
        figure.Controller = Figure.Playing("""
            "hips.position": [[0, 0.5, 0, 0]], "leftUpperArm.rotation": [[0, 0, 0, 0.7071, 0.7071]]
            """);
        host.Step();

        // An offset of 0.5 times the hips' height of 0.9 is 0.45, with the sign of X turned. The
        // rotation is 90 degrees about Z, which must leave the arm pointing up.
        Assert.Equal(-0.45f, figure.PlaceOf(Hips).X, 1e-4f);
        Assert.InRange(MathUtil.Angle(figure.PlaceOf(LeftHand) - figure.PlaceOf(LeftUpperArm), Vector3.UnitY), 0, 1);
    }

    [Fact]
    public void An_animator_drives_the_child_model_that_its_avatar_was_made_for_and_a_copy_drives_its_own()
    {
        var player = new SceneObject("Player").AddComponent(new Animator { Controller = Figure.Playing(Twisting) });
        // Both models have the same bone names under one player, so only the avatar can tell which
        // of them is meant.
        var (former, current) = (Figure.Build(), Figure.Build());
        former.Owner.SetParent(player.Owner);
        current.Owner.SetParent(player.Owner);
        player.Avatar = current.Avatar;
        var copy = current.Owner.Clone().GetComponent<Animator>()!;
        host.Step(30);

        // The former model keeps its rest height exactly. Half a second into the clip the current
        // one has sunk by 0.1 of 0.9, to 0.81.
        Assert.Equal(0.9f, former.PlaceOf(Hips).Y);
        Assert.Equal(0.81f, current.PlaceOf(Hips).Y, 1e-3f);
        Assert.True(copy.GetBone(Head)!.IsWithin(copy.Owner));
        Assert.Null(copy.GetBone(Jaw));
    }

    /// <summary>
    /// The head takes its weight's share of the yaw, up to 90 degrees, and the eyes add up to 15
    /// more: 40 at half weight gives 20 for the head and 35 for the eyes. A goal straight behind is
    /// ignored.
    /// </summary>
    [Theory]
    [InlineData(40, 1, 40, 40)]
    [InlineData(40, 0.5f, 20, 35)]
    [InlineData(10, 0, 0, 10)]
    [InlineData(120, 1, 90, 105)]
    [InlineData(180, 1, 0, 0)]
    public void Head_and_eyes_turn_towards_the_goal_as_far_as_they_may(
        float goalYaw, float headWeight, float headYaw, float eyeYaw)
    {
        var figure = Figure.Build(odd: true);
        figure.Controller = Figure.Playing(""" "hips.position": [[0, 0, 0, 0]] """);
        host.Step();
        var (head, eye) = (figure.GetBone(Head)!.Transform, figure.GetBone(LeftEye)!.Transform);
        // The odd figure's bones have arbitrary axes, so the expected yaw is applied in world
        // space to these rotations instead of being read from the bones.
        var (headBefore, eyeBefore) = (head.Rotation, eye.Rotation);

        // At 500 units the few centimetres between head and eye hardly change the direction, so
        // one yaw serves both.
        var goal = eye.Position + Vector3.Transform(Vector3.UnitZ * 500, MathUtil.Euler(0, goalYaw, 0));
        figure.LookAt = new LookAtGoal(goal, BodyWeight: headWeight < 1 ? 0 : 0.3f, HeadWeight: headWeight);
        // More than one frame, so a turn that piled up on the last one would miss the expected
        // angle.
        host.Step(3);

        Assert.InRange(MathUtil.Angle(MathUtil.Euler(0, headYaw, 0) * headBefore, head.Rotation), 0, 0.2f);
        Assert.InRange(MathUtil.Angle(MathUtil.Euler(0, eyeYaw, 0) * eyeBefore, eye.Rotation), 0, 0.2f);

        figure.LookAt = default;
        host.Step();
        Assert.InRange(MathUtil.Angle(headBefore, head.Rotation), 0, 0.05f);
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(0.05f, 100)]
    [InlineData(0.5f, 0)]
    public void Expressions_reach_the_blend_shapes_and_joy_keeps_the_blink_out(float joy, float blinkShown)
    {
        var (figure, face) = FigureWithFace();
        // Invariant writes 0.05 with a point whatever the culture; a comma would break the JSON.
        figure.Controller =
            Figure.Playing(FormattableString.Invariant($""" "expression.joy": [[0, {joy}]], "expression.blink": [[0, 1]] """));
        host.Step();

        // Expressions run from 0 to 1 and blend shapes to 100. A joy of 0.05 is too faint to hold
        // back the blink, while 0.5 removes it entirely.
        Assert.Equal(joy * 100, face.GetBlendShapeWeight(0), 1e-3f);
        Assert.Equal(blinkShown, face.GetBlendShapeWeight(1), 1e-3f);
    }

    [Fact]
    public void A_face_layer_leaves_the_body_alone_and_no_blink_outlasts_a_change_of_controller()
    {
        var (figure, face) = FigureWithFace();
        figure.Controller = AnimatorController.Parse("Test", """
            { "layers": [
                { "states": [{ "name": "Crouch",
                               "clip": { "tracks": { "hips.position": [[0, 0, -0.5, 0]], "expression.joy": [[0, 1]] } } }] },
                { "name": "Face", "states": [{ "name": "Blink", "clip": { "tracks": { "expression.blink": [[0, 1]] } } }] } ] }
            """);
        host.Step();
        Assert.Equal(0.45f, figure.PlaceOf(Hips).Y, 1e-4f);
        // The upper layer's blink displaces the lower layer's joy, which therefore reads 0 and
        // cannot suppress the blink. The hips, which the upper clip does not mention, keep the
        // crouch.
        Assert.Equal([0, 100], [face.GetBlendShapeWeight(0), face.GetBlendShapeWeight(1)]);

        // The copy is made with its eyes shut, and its new clip plays only an expression the set
        // does not have, so nothing but a reset can open them. The figure it was copied from must
        // stay shut.
        var copy = figure.Owner.Clone();
        copy.GetComponent<Animator>()!.Controller = Figure.Playing(""" "expression.fun": [[0, 1]] """);
        host.Step();
        Assert.Equal(0, copy.GetComponentInTree<SkinnedRenderer>()!.GetBlendShapeWeight(1));
        Assert.Equal(100, face.GetBlendShapeWeight(1));

        figure.Controller = Figure.Playing(Twisting);
        host.Step();
        Assert.Equal(0, face.GetBlendShapeWeight(1));
    }

    [Fact]
    public void A_moving_looking_and_blinking_figure_allocates_nothing()
    {
        var (figure, _) = FigureWithFace();
        figure.Controller = Figure.Playing(Twisting + """, "expression.blink": [[0, 0], [1, 1]] """);
        figure.LookAt = new LookAtGoal(Vector3.One);
        figure.Owner.AddComponent(new SpringBone { RootBones = [figure.GetBone(LeftHand)] });
        host.Step(10);

        var before = GC.GetAllocatedBytesForCurrentThread();
        // 100 frames exceed the one-second clip, so its loop is covered too.
        host.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_skeleton_without_hips_is_refused_by_name() => Assert.Contains("Teapot", Assert.Throws<ArgumentException>(
        () => new HumanoidAvatar(
            new SceneObject("Teapot"), new HumanDescription(new Dictionary<HumanBone, string>(), []))).Message);

    /// <summary>
    /// The shapes move no vertices, as only their weights are read. The order in which they are
    /// added gives the indices: 0 for joy, 1 for blink.
    /// </summary>
    private static (Animator, SkinnedRenderer) FigureWithFace()
    {
        var figure = Figure.Build();
        var mesh = new GpuMesh { Vertices = [Vector3.Zero] };
        mesh.AddBlendShapeFrame("Smile", 100, null);
        mesh.AddBlendShapeFrame("Shut", 100, null);
        var face = new SceneObject("Face", figure.Owner).AddComponent(new SkinnedRenderer { Mesh = mesh });
        figure.Owner.AddComponent<ExpressionSet>().Expressions =
        [
            new() { Name = "joy", Shapes = [new() { Renderer = face, Index = 0 }], Suppresses = Expression.Blinks },
            new() { Name = "blink", Shapes = [new() { Renderer = face, Index = 1 }] },
        ];
        return (figure, face);
    }
}
