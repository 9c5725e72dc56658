/*
 * Tests for the studio model's cached downloads and for the name a world shows. The first two
 * tests start the program at home, call a load or unload on the studio model, and let the host
 * step until the callbacks have run. The last builds a world record by itself and needs no running
 * program.
 */
using System.Collections.Immutable;
using Kelvo.Main.Studio.Logo;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class StudioModelTests : ProgramTest
{
    [Fact]
    public void A_load_is_shared_while_it_runs_and_is_tried_afresh_after_a_failure()
    {
        StartAtHome();
        var studio = App.Model.studio;
        var failures = 0;
        App.FailDownload("photo");
        // Both calls are made before the host steps, so the second meets the first still running;
        // a count of two shows that each caller hears of the one failure.
        studio.LoadLogos(null, _ => failures++);
        studio.LoadLogos(null, _ => failures++);
        Host.StepUntil(() => failures == 2);
        Assert.Empty(studio.Logos);

        var logos = Host.Await<ImmutableArray<LogoModel>>(studio.LoadLogos);
        Assert.NotEmpty(logos);
        Assert.Equal<LogoModel>(logos, Host.Await<ImmutableArray<LogoModel>>(studio.LoadLogos));

        // An answer that comes after the stage has been left must not be kept.
        studio.UnloadLogos();
        Host.Await<ImmutableArray<LogoModel>>((onLoaded, onError) =>
        {
            studio.LoadLogos(onLoaded, onError);
            studio.UnloadLogos();
        });
        Assert.Empty(studio.Logos);
    }

    [Fact]
    public void One_unload_frees_the_animation_data_however_often_it_was_loaded()
    {
        StartAtHome();
        var studio = App.Model.studio;
        Host.Await<AnimationData>(studio.LoadAnimationData);
        // Two loads are answered by a single unload below, which would leave the data alive if
        // loads were counted.
        var data = Host.Await<AnimationData>(studio.LoadAnimationData);
        Sweep();
        Assert.True(data.IsAlive);

        studio.UnloadAnimations();
        Sweep();
        Assert.False(data.IsAlive);

        void Sweep() => Host.Await((onSwept, _) => Engine.Files.UnusedAssets.Unload(onSwept));
    }

    /// <summary>
    /// With "ja" asked for, "fr en ja" gives the exact match, "fr en" falls back to English, "fr
    /// de" to the first entry, and an empty list to the scene's name.
    /// </summary>
    [Theory]
    [InlineData("fr en ja", "ja")]
    [InlineData("fr en", "en")]
    [InlineData("fr de", "fr")]
    [InlineData("", "Scene")]
    public void A_world_without_a_name_in_the_language_still_has_one(string languages, string expected) => Assert.Equal(
        expected,
        new WorldTypeModel
        {
            sceneName = "Scene", address = "",
            displayNameList =
            [
                .. languages.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(code => new WorldTypeModelDisplayName { language = code, name = code }),
            ],
        }.GetDisplayName("ja"));
}
