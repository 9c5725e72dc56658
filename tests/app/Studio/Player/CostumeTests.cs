using Kelvo.Studio.Player;

namespace Kelvo.Tests;

public sealed class CostumeTests : PlayerTest
{
    [Theory]
    [InlineData(null)]
    [InlineData("wave")]
    public void Hearts_come_with_the_kiss_and_go_when_it_is_cancelled_or_another_emote_follows(string? next)
    {
        Wear(Girl);
        var hearts = Player.Owner.FindChild("Costume")!;
        Run(0.5f);
        Assert.False(hearts.IsActive);

        Emotes.PlayEmote("pose-kiss", AnimationLayers.Emote, 0.25f);
        Film("costume", 4, () => Run(0.25f), new(0.3f, 1.2f, 3.2f));
        Assert.Equal((true, Vector3.One), (hearts.IsActive, hearts.Transform.LocalScale));

        if (next is null)
            Emotes.Cancel(0.25f);
        else
            Emotes.PlayEmote(next, AnimationLayers.Emote, 0.25f);

        Run(1);
        Assert.False(hearts.IsActive);
    }
}
