/*
 * Checks that the built-in animation files load and that the character's controllers move between
 * states as expected. The second test plays a script of words on an Animator and compares the
 * state names seen after each word, for both models.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

public sealed class AvatarControllerTests : IDisposable
{
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_built_in_clip_and_controller_can_be_read()
    {
        // A clip must carry the name of its file; a controller only has to load without an
        // exception.
        Assert.All(NamesIn("Animations"), name => Assert.Equal(name, AnimationClip.Load(name).Name));
        Assert.All(NamesIn("Controllers"), name => AnimatorController.Load(name));

        static IEnumerable<string> NamesIn(string folder) =>
            Directory.GetFiles(Path.Combine(BuiltInResources.Root, folder))
                .Select(file => Path.GetFileNameWithoutExtension(file));
    }

    /// <summary>Each word sets a parameter ("!" clears it), or waits five seconds ("…"), before the state is looked at.</summary>
    [Theory]
    [InlineData("TriggerHomeIntro TriggerHome …", "HomeIntro HomeIntro Home")]
    [InlineData("TriggerHome TriggerHomeTap … TriggerHomeTap TriggerHomeTap …", "Home HomeTap1 Home HomeTap2 HomeTap3 Home")]
    [InlineData("TriggerWait TriggerTops TriggerBottoms … TriggerShoes …", "Wait Tops Bottoms Wait Shoes Wait")]
    [InlineData("TriggerWait TriggerWait TriggerHome …", "Wait Wait Home Home")]
    [InlineData("TriggerTops RaiseHand … !RaiseHand", "Tops RaiseHand RaiseHand Wait")]
    [InlineData("RaiseHand TriggerHome …", "RaiseHand Home Home")]
    public void The_character_answers_what_the_editor_and_home_tell_it(string told, string states)
    {
        foreach (var model in (string[])["F00", "M00"])
        {
            var animator = new SceneObject(model).AddComponent(
                new Animator { Controller = AnimatorController.Load($"KelvoCore{model}AnimatorController") });
            // Select is lazy: the words are played when string.Join reads them below. Reading the
            // sequence a second time would drive the animator further.
            var seen = told.Split(' ').Select(word =>
            {
                animator.SetBool(word.TrimStart('!'), !word.StartsWith('!'));
                // 300 steps make the five seconds, so 10 steps are a sixth of a second.
                // "TriggerHome TriggerHomeTap …" thus sees Home, then HomeTap1 while it still
                // plays, then Home again.
                host.Step(word == "…" ? 300 : 10);
                return animator.GetState().Name;
            });
            Assert.Equal(states, string.Join(' ', seen));
        }
    }
}
