/*
 * Checks the hearts that a model shows while it blows a kiss: when they appear, whose they are and
 * when they are freed. Tests put on a model with Wear, start pose-kiss on the emote layer, run
 * some time and look for shown hearts in the scene tree. Time has to run after a change before the
 * hearts are looked for, because they follow the animation.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class CostumeTests : PlayerTest
{
    /// <summary>
    /// Hearts that exist but are switched off do not count, so an empty list does not mean that
    /// they were destroyed.
    /// </summary>
    private List<SceneObject> ShownHearts =>
        Root.SelfAndDescendants().FindAll(part => part is { Name: PlayerCostume.ObjectName, IsActiveInHierarchy: true });

    [Theory]
    [InlineData(Girl, null)]
    [InlineData(Boy, "wave")]
    public void Hearts_come_with_the_kiss_and_go_when_it_is_cancelled_or_another_emote_follows(string model, string? next)
    {
        Wear(model);
        Run(0.5f);
        Assert.Empty(ShownHearts);

        Emotes.PlayEmote("pose-kiss", AnimationLayers.Emote, 0.25f);
        Film($"costume-{Path.GetFileNameWithoutExtension(model)}", 4, () => Run(0.25f), new(0.3f, 1.2f, 3.2f));
        var hearts = Assert.Single(ShownHearts).Transform;
        Assert.Equal(Vector3.One, hearts.LocalScale);
        // The hearts sit at head height, with 0.05 to spare for the motion of the pose.
        Assert.Equal(Bone(HumanBone.Head).Y, hearts.Position.Y, 0.05f);

        if (next is null)
            Emotes.Cancel(0.25f);
        else
            Emotes.PlayEmote(next, AnimationLayers.Emote, 0.25f);

        Run(1);
        Assert.Empty(ShownHearts);
    }

    [Fact]
    public void Hearts_stay_with_the_model_that_blows_the_kiss_whoever_moves_it_and_are_freed_with_it()
    {
        var kissing = Wear();
        var other = Place(new Vector3(3, 0, 0));
        Emotes.PlayEmote("pose-kiss", AnimationLayers.Emote, 0.25f);
        Run(8);
        var place = Assert.Single(ShownHearts).Transform.Position;

        // The player moves to the other model, back to the kissing one and away again. The hearts
        // must stay where they were each time, and Single rules out a second set on the other
        // model, 3 units away.
        foreach (var model in (SceneObject[])[other, kissing, other])
        {
            Player.PlayerVrmSwicher.SwichPlayerVrm(model, Player.VRMObject!);
            Run(0.1f);
            Assert.InRange(Vector3.Distance(place, Assert.Single(ShownHearts).Transform.Position), 0, 0.01f);
            Run(1);
        }

        var heart = Assert.Single(ShownHearts).GetComponentInTree<MeshRenderer>()!;
        // Fetched before the deletion, since the hearts can no longer be found afterwards. Both
        // must be freed with the model.
        var (mesh, material) = (heart.Mesh!, heart.Material!);
        Player.DeleteModel(kissing);
        Host.Step();
        Assert.Empty(ShownHearts);
        Assert.False(mesh.IsAlive || material.IsAlive);
    }

    /// <summary>
    /// Both cases load the same file and differ only in the character type: the kiss goes on for
    /// Female and ends for Male, and the hearts must agree with that.
    /// </summary>
    [Theory]
    [InlineData(CharacterType.Female, true)]
    [InlineData(CharacterType.Male, false)]
    public void A_new_model_has_the_hearts_only_if_it_goes_on_with_the_kiss(CharacterType type, bool goesOn)
    {
        Wear();
        Emotes.PlayEmote("pose-kiss", AnimationLayers.Emote, 0.25f);
        Run(1);
        Wear(FileOf(Doll), type: type);
        Run(1);

        Assert.Equal((goesOn, goesOn), (Emotes.ShownEmote == "pose-kiss", ShownHearts.Count == 1));
    }
}
