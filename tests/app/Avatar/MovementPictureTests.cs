/*
 * Plays four gestures in turn on a starter character of each model type, keeps a picture after
 * each and checks that the lowest posed vertex lies at floor height, within 0.02.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

public sealed class MovementPictureTests
{
    [Theory]
    [InlineData("F00")]
    [InlineData("M00")]
    public void The_starter_character_keeps_a_foot_on_the_floor_through_its_gestures(string modelType)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host, modelType);
        var updater = character.Show();
        updater.Rotation = MathUtil.Euler(0, 180, 0);
        new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30, BackgroundColor = new Color(0.89f, 0.925f, 0.97f) })
            .Transform.Position = new Vector3(0, 1.02f, -4.1f);
        new SceneObject("Light").AddComponent<Light>().Transform.LookAt(new Vector3(0.3f, -0.4f, 1));
        character.Settle();

        (string, int)[] gestures = [("TriggerWait", 60), ("TriggerShoes", 75), ("RaiseHand", 60), ("TriggerHomeIntro", 75)];
        foreach (var (parameter, frames) in gestures)
        {
            // Nothing here sets a parameter back or resets the character between rounds, so each
            // gesture goes on from the state that the one before has left.
            updater.AnimatorSetBool(parameter, true);
            host.Step(frames);
            Gallery.Keep(host.Draw(), $"movements/{modelType}-{parameter}");
            var lowest =
                updater.ModelOrigin!.GetComponentsInTree<SkinnedRenderer>()
                    .SelectMany(part => part.PosedVertices()).Min(at => at.Y);
            Assert.Equal(0, lowest, 0.02f);
        }

        var animator = updater.ModelOrigin!.GetComponent<Animator>()!;
        // A character that never moved would pass the floor check too; this state shows that the
        // last gesture did take effect.
        Assert.Equal("HomeIntro", animator.GetState().Name);
        Assert.Empty(host.Errors);
    }
}
