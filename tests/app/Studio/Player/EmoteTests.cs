/*
 * Checks how emotes start, fade, end and are previewed on a worn model. The constructor puts the
 * model on, Emotes plays or cancels clips on a layer of the Animator, and the tests read the
 * weight of that layer and the place of the bones. Nothing fades by itself: Host.Step and Run move
 * time on, and several checks depend on whether a frame has passed since the call.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class EmoteTests : PlayerTest
{
    public EmoteTests() => Wear();

    private float Weight => Animator.GetLayerWeight(AnimationLayers.Emote.index);

    /// <summary>
    /// Kneeling means that the hips are below 70% of their height in the avatar, so the test holds
    /// for models of different size.
    /// </summary>
    private bool IsKneeling => Bone(HumanBone.Hips).Y < 0.7f * Animator.Avatar!.HipsHeight;

    [Fact]
    public void An_emote_fades_in_frame_by_frame_moves_the_bones_and_fades_out_on_a_cancel()
    {
        Host.Step(1, 0.1f);
        Emotes.PlayEmote("pose-kneel", AnimationLayers.Emote, 0.25f);
        // The call alone changes no weight; the fade begins with the next frame.
        Assert.Equal(0, Weight);
        Host.Step(1, 0.1f);
        // 0.1 of 0.25 seconds gives 0.4. The second step already reaches 1, not 0.8.
        Assert.Equal(0.4f, Weight, 0.001f);
        Host.Step(1, 0.1f);
        Assert.Equal(1, Weight);
        Run(0.2f);
        Assert.True(IsKneeling);

        // Keys cancel in every frame.
        for (var frame = 0; frame < 17; frame++)
        {
            // A repeated cancel must not restart the fade, or the weight would not have reached 0
            // after these 17 frames.
            Emotes.Cancel(0.25f);
            Host.Step();
        }

        Assert.Equal((0, "None", false), (Weight, Emotes.NextClipName, IsKneeling));
    }

    [Fact]
    public void An_emote_that_comes_while_the_last_fades_out_is_seen()
    {
        Emotes.PlayEmote("wave", AnimationLayers.Emote, 0);
        Emotes.Cancel(0.25f);
        Run(0.1f);
        Emotes.PlayEmote("pose-kneel", AnimationLayers.Emote, 0.25f);
        // About 0.6 is left after 0.1 of 0.25 seconds. The new emote must go on from there and
        // neither drop to 0 nor jump to 1.
        Assert.InRange(Weight, 0.4f, 0.8f);
        Run(1);

        Assert.True(IsKneeling);
    }

    [Fact]
    public void An_idle_motion_gives_way_to_a_walk_that_cancels_nothing()
    {
        // The first idle motion may have ended while the model was loading.
        Animator.Restart();
        Run(1);
        Assert.StartsWith("idle-", Animator.GetState(AnimationLayers.Idle.index).Name);
        Controller.MoveDirection = Vector3.UnitZ;
        Run(0.5f);
        // Lazy: the 40 frames run inside Max below. Enumerating strides a second time would step
        // the host again.
        var strides = Enumerable.Range(0, 40).Select(_ =>
        {
            Host.Step();
            return Bone(HumanBone.LeftFoot).Z - Bone(HumanBone.RightFoot).Z;
        });

        Assert.True(strides.Max() > 0.3f);
    }

    [Fact]
    public void A_pose_keeps_its_face_through_a_minute_of_idle_motions()
    {
        var face = Wear(Girl).GetComponent<ExpressionSet>()!;
        Run(1);
        Emotes.PlayEmote("pose-peace", AnimationLayers.Emote, 0.25f);
        Run(0.5f);
        // 600 steps of 0.1 seconds make the minute, long enough for idle motions to follow one
        // another and try to change the face.
        for (var frame = 0; frame < 600; frame++)
        {
            Host.Step(1, 0.1f);
            Assert.Equal((0, 0), (face.GetWeight("o"), face.GetWeight("surprised")));
        }
    }

    /// <summary>
    /// An unknown clip and the layers 4 and -1 are ignored, so the weight stays 0. A time that is
    /// not a number, infinite or negative does not stop the clip: it must be fully in after half a
    /// second, although an infinite fade would never end.
    /// </summary>
    [Theory]
    [InlineData("no such clip", 0.25f, 2, 0)]
    [InlineData("pose-kneel", 0.25f, 4, 0)]
    [InlineData("pose-kneel", 0.25f, -1, 0)]
    [InlineData("pose-kneel", float.NaN, 2, 1)]
    [InlineData("pose-kneel", float.PositiveInfinity, 2, 1)]
    [InlineData("pose-kneel", -3, 2, 1)]
    public void What_another_member_asks_for_is_checked(string clip, float seconds, int layer, float weight)
    {
        Emotes.PlayLayerAnimation(clip, seconds, layer, useFadeLayer: true);
        Run(0.5f);
        Assert.Equal((weight, weight == 1), (Weight, IsKneeling));

        Emotes.OnCancel(seconds, layer);
        // No frame has passed since the cancel. Where the emote was playing, its unusable time
        // must therefore end it at once.
        Assert.Equal(0, Weight);
    }

    [Fact]
    public void A_preview_poses_a_copy_that_the_stage_does_not_notice_and_leaves_the_model_alone()
    {
        Run(0.1f);
        var hips = Bone(HumanBone.Hips);
        var layer = Layers.Named(StageLayers.UI);
        var previewer = Emotes.CreateEmotionPreviewAnimator(Player.VRMObject!, layer);
        var copy = previewer.Owner;

        previewer.Preview("pose-kneel", AnimationLayers.Emote.index, 0.5f);
        // Preview poses the copy within the call, with no frame in between. The second preview
        // must lift the hips again, so nothing of the kneeling pose may remain.
        Assert.True(Bone(copy, HumanBone.Hips).Y < 0.7f * hips.Y);
        previewer.Preview("wave", AnimationLayers.Emote.index, 0.5f);
        Assert.True(Bone(copy, HumanBone.Hips).Y > 0.9f * hips.Y);

        Assert.Equal(hips, Bone(HumanBone.Hips));
        Assert.All(copy.SelfAndDescendants(), part => Assert.Equal(layer, part.Layer));
        // Without colliders the copy cannot be hit or push anything on the stage.
        Assert.Empty(copy.GetComponentsInTree<Collider>());
    }

    [Fact]
    public void A_costume_is_put_on_with_its_state_and_taken_off_after_it()
    {
        // The four layers stand in the order of their indices: emotes are layer 2 and costumes
        // layer 3. Entering the state magic plays "on" in the costume layer, and leaving it plays
        // "off".
        Animator.Controller = AnimatorController.Parse("Costumed", """
            { "layers": [
              { "states": [{ "name": "Standing" }] },
              { "states": [{ "name": "Resting" }] },
              { "states": [
                { "name": "None" },
                { "name": "magic", "behaviours": [
                  { "type": "Kelvo.Studio.Player.CostumeAnimationBehaviour, Kelvo", "enterClip": "on", "exitClip": "off" }] }] },
              { "states": [{ "name": "Plain" }, { "name": "on" }, { "name": "off" }] }] }
            """);
        Emotes.PlayEmote("magic", AnimationLayers.Emote, 0.25f);
        Run(0.5f);
        Assert.Equal("on", Animator.GetState(AnimationLayers.Costume.index).Name);

        Emotes.Cancel(0.25f);
        Run(0.5f);
        // The costume layer keeps its full weight after the cancel, so that "off" is really seen
        // while the emote layer fades.
        Assert.Equal(("off", 1), (Animator.GetState(AnimationLayers.Costume.index).Name, Animator.GetLayerWeight(3)));
    }
}
