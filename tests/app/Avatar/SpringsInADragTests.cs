/*
 * Compares how spring bones swing in two runs of the same scene, one of them with the leg length
 * changed in each frame. Swing builds the scene afresh for each run and returns the local
 * rotations of the bones, frame by frame and in the same order, so that the two lists can be
 * compared bone by bone.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

public sealed class SpringsInADragTests
{
    [Fact]
    public void Hair_and_skirts_swing_through_a_slider_drag_as_they_do_without_one()
    {
        var undisturbed = Swing(isDragged: false);
        var dragged = Swing(isDragged: true);

        // The largest turn of any bone between the first and the last frame. It has to exceed 5°,
        // as bones that hang still would show no deviation either.
        var liveliness = undisturbed[0].Zip(undisturbed[^1], MathUtil.Angle).Max();
        var deviation = undisturbed.Zip(dragged, (one, other) => one.Zip(other, MathUtil.Angle).Max()).Max();
        Assert.True(liveliness > 5 && deviation < 1, $"They swing by {liveliness}°, and the drag changes that by {deviation}°.");
    }

    /// <summary>The turn of every swinging bone in each frame, in a wind that changes its direction.</summary>
    private static List<Quaternion[]> Swing(bool isDragged)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        character.Wear("Onepiece/1");
        var updater = character.Show(animated: false);
        character.Settle();
        host.Step(240);
        var springs = updater.ModelOrigin!.GetComponents<SpringBone>();
        List<SceneObject> bones =
            [.. springs.SelectMany(spring => spring.RootBones).SelectMany(root => root?.SelfAndDescendants() ?? [])];

        var frames = new List<Quaternion[]>();
        for (var frame = 0; frame < 20; frame++)
        {
            // The pull turns round at frame 10, halfway through the recording, so the bones are
            // still in motion while the legs grow from 0 to 0.019.
            springs.ForEach(spring => spring.GravityDirection = frame < 10 ? Vector3.UnitX : -Vector3.UnitX);
            springs.ForEach(spring => spring.GravityPower = 0.5f);
            if (isDragged)
                character.SetLegLength(frame * 0.001f);

            // However slow the machine, each frame shows the body of its own moment.
            host.StandStillUntil(() => !character.Context.NeedsUpdate);
            host.Step();
            frames.Add([.. bones.Select(bone => bone.Transform.LocalRotation)]);
        }

        Assert.Empty(host.Errors);
        return frames;
    }
}
