using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>Names the member of the room whom the host has tapped, and offers to put them out.</summary>
public sealed class PlayerInfoDrawerTransform : ColumnDrawerTransform
{
    private const float CardWidth = 120;

    public PlayerInfoDrawerTransform()
    {
        // In a wide window, one button does not need the whole width, nor to cover the stick.
        Ground[Image.EnabledProperty] = Bind<MainViewModel>(main => main.SafeAreaIsTall);
        Content.Children.Add(new Element
        {
            X = Fixed(CardWidth), Y = Fill(), [IsActiveProperty] = Bind<MainViewModel>(main => main.SafeAreaIsWide),
            Children = { new CornerRadius { TopLeft = 8, TopRight = 8 }, Shadows.Edge() },
        });
        Hold(
            new VerticalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleCenter, Padding = new(Top: 7, Bottom: 4),
                ExpandsWidth = false, ExpandsHeight = false,
            },
            KickButton(),
            PlayerName());
    }

    private DefaultTextButtonTransform KickButton() => new()
    {
        Name = "Kick", OnClick = { OnClickKickButton },
        [TextButtonTransform.TextProperty] = Words(texts => texts.PlayerInfoDrawerTransform.Kick),
        [TextButtonTransform.InteractableProperty] = OfStage(stage => stage.LastSelectedPlayer!.CanKick),
    };

    private static Element PlayerName() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = CardWidth - 16 },
            Lines.Of(
                OfStage(stage => stage.LastSelectedPlayer!.PlayerName), 4, TextOnWhite.High, Fonts.Bold, Alignment.MiddleCenter),
        },
    };

    private void OnClickKickButton()
    {
        Stage.LastSelectedPlayer?.Kick();
        Close();
    }
}
