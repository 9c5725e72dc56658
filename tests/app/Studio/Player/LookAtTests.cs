/*
 * Checks what the player looks at and how the head gets there. LookAt picks its target among
 * trigger colliders near the player by their tag, and the Animator then blends the head towards it
 * by a weight that grows frame by frame. Add places candidates at one common point, so the tag and
 * the order of arrival decide and not the distance.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class LookAtTests : PlayerTest
{
    private LookAt Look => Player.Owner.GetComponent<LookAt>()!;

    [Fact]
    public void The_most_interesting_thing_in_range_is_looked_at_and_the_first_of_equals()
    {
        Wear();
        Add("Untagged");
        // The camera tag alone is not enough: with a capsule as its shape the object is passed
        // over.
        Add(StageTags.PhotoCamera, PlayerUtil.NewCapsule());
        Assert.Null(Look.Target);

        var npc = Add(StageTags.Npc);
        var first = Add(StageTags.Vrm);
        var second = Add(StageTags.Vrm);
        Assert.Equal(first, Look.Target);
        var camera = Add(StageTags.PhotoCamera);
        // The camera wins although it came last, so rank goes before order: camera, then model,
        // then Npc. Order only decides between the two models.
        Assert.Equal(camera, Look.Target);

        first.Owner.DestroyNow();
        // Moved out of range but still alive, whereas the first model is destroyed; both must be
        // dropped.
        camera.Transform.Position = new Vector3(20, 1, 0);
        Run(0.1f);
        Assert.Equal(second, Look.Target);

        second.Enabled = false;
        Run(0.1f);
        Assert.Equal(npc, Look.Target);
    }

    [Fact]
    public void The_head_turns_smoothly_to_a_camera_and_back_when_it_has_gone()
    {
        Player.Transform.Position = new Vector3(30, 0, 0);
        Wear(Girl);
        Emotes.PlayEmote("pose-hips", AnimationLayers.Emote, 0);
        Run(0.5f);
        var ahead = HeadYaw();
        var camera = new SceneObject("Camera") { Tag = StageTags.PhotoCamera }
            .AddComponent(new SphereCollider { Radius = 0.1f, IsTrigger = true });
        camera.Transform.Position = Bone(HumanBone.Head) + new Vector3(0.7f, 0, 0.9f);
        Look.Reset();
        // Lazy: the three steps run only when Assert.Equal reads the weights, so the filming below
        // starts after them.
        var weights = Enumerable.Range(0, 3).Select(_ =>
        {
            Host.Step(1, 0.02f);
            Assert.True(HeadYaw() > ahead - 1);
            return MathF.Round(Animator.LookAt.Weight, 4);
        });
        // Each step closes 10.4% of the gap to 1: 0.104, then 1 - 0.896² = 0.1972, then 1 - 0.896³
        // = 0.2807.
        Assert.Equal([0.104f, 0.1972f, 0.2807f], weights);
        Film("look", 6, () => Run(0.25f), new Vector3(2.2f, 1.4f, 2.8f));
        // The camera stands 0.7 to the side and 0.9 ahead of the head, and atan(0.7 / 0.9) is
        // about 38 degrees.
        Assert.Equal(38, HeadYaw(), 5f);

        camera.Owner.DestroyNow();
        Run(3.5f);
        Assert.Equal(ahead, HeadYaw(), 2f);
    }

    /// <summary>
    /// Degrees around the vertical axis: 0 looks along +Z, and a direction of (1, 0, 1) gives 45.
    /// </summary>
    private float HeadYaw()
    {
        var way = Animator.GetBone(HumanBone.Head)!.Transform.Forward;
        return MathF.Atan2(way.X, way.Z) * MathUtil.RadiansToDegrees;
    }

    private Collider Add(string tag, Collider? shape = null)
    {
        var collider = new SceneObject(tag) { Tag = tag }.AddComponent(shape ?? new SphereCollider());
        collider.IsTrigger = true;
        collider.Transform.Position = new Vector3(1, 1, 1);
        // Gives the player time to notice the new collider before the caller reads the target.
        Run(0.1f);
        return collider;
    }
}
