using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Names the member of the room whom the host has tapped, and offers to put them out.</summary>
public sealed class PlayerInfoDrawerTransform : ColumnDrawerTransform
{
    public PlayerInfoDrawerTransform() => Hold(
        new VerticalLayoutGroup
        {
            ChildAlignment = Alignment.MiddleCenter, Padding = new(Top: 7, Bottom: 4),
            ExpandsWidth = false, ExpandsHeight = false,
        },
        new DefaultTextButtonTransform
        {
            Name = "Kick", OnClick = { OnClickKickButton },
            [TextButtonTransform.TextProperty] = Words(texts => texts.PlayerInfoDrawerTransform.Kick),
            [TextButtonTransform.InteractableProperty] = OfStage(stage => stage.LastSelectedPlayer!.CanKick),
        },
        new Element
        {
            Children =
            {
                Lines.Of(
                    OfStage(stage => stage.LastSelectedPlayer!.PlayerName), 4, TextOnWhite.High, Fonts.Bold,
                    Alignment.MiddleCenter),
            },
        });

    private void OnClickKickButton()
    {
        Stage.LastSelectedPlayer?.Kick();
        Close();
    }
}
