/*
 * Sets a heading row, with a caption and the number of players, above a scrolling column that
 * makes one PlayerTransform from the template for each player in the bound list.
 */
using Kelvo.Main.Studio.Player.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Lists the avatars on a stage that is visited alone: the user's own, and those placed beside it.</summary>
public sealed class PlayersDrawerTransform : ColumnDrawerTransform
{
    public PlayersDrawerTransform() => Hold(
        new VerticalLayoutGroup { Padding = new(4, 4, 4, 4), Spacing = 4, ExpandsHeight = false },
        new Element
        {
            Children =
            {
                new HorizontalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false },
                Heading(Words(texts => texts.PlayerInfoDrawerTransform.Member)),
                Spacers.Wide(),
                Heading(OfStage(stage => stage.SinglePlayerCount)),
            },
        },
        ScrollLists.Column(
            OfStage(stage => stage.Players.Players), DataTemplate.Of<PlayerTransform>(),
            new VerticalLayoutGroup { Spacing = 4, ExpandsWidth = false, ExpandsHeight = false }));

    /// <summary>
    /// Takes a binding rather than a string, so that the translated caption and the count, which
    /// may change while the drawer exists, share one style.
    /// </summary>
    private static Element Heading(Binding text) => new() { Children = { new Label(text, 7, Gray40, Fonts.Bold) } };
}
