/*
 * Builds the stage's small buttons and passes their clicks on, either to Stage or to a drawer. The
 * corner button stands apart from the row because its visibility differs: exit stays reachable
 * while the AR stage looks for the floor, when ControllerArea is hidden. Where a button depends on
 * the stage, While binds it to a property of the view model, so the click handlers never show or
 * hide one.
 */
using static Kelvo.Main.View.Studio.Stage.StageButtons;
using static Kelvo.Main.View.Studio.Stage.StageParts;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Main.View.Studio.Stage;

// The buttons along the top, and the chat's at the left edge.
public sealed partial class StageTransform
{
    private Element CornerButtons() => InSafeArea(
        "Corner",
        new HorizontalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false },
        While(
            stage => stage.ShowCloseCameraButton,
            RoundButton("CloseCamera", new Square(18, ImageOf(art => art.PhotoPreviewClose)), OnClickCloseCameraButton)),
        While(stage => stage.ShowExitButton, IconButton("Exit", art => art.MenuLogOut, () => Stage.ConfirmExit())));

    /// <summary>
    /// The left padding of one button's width keeps the corner button's place free. The two counts
    /// exclude each other, and so do PlaceModel and Invite, which share an icon: one of each pair
    /// needs a multiplayer world, the other a world visited alone. An AR stage shows none of the
    /// four.
    /// </summary>
    private Element TopRow() => new()
    {
        Children =
        {
            new HorizontalLayoutGroup { PaddingLeft = StageButtons.Size, ExpandsWidth = false, ExpandsHeight = false },
            While(stage => stage.IsMultiplayMode, Count("RoomCount", OfStage(stage => stage.RoomPlayerCount))),
            While(
                stage => stage.ShowModelPlaceButton,
                Count(
                    "Players", OfStage(stage => stage.SinglePlayerCount),
                    Shaded(new Button { OnClick = { OnClickPlayersButton } }, StageButtons.Size / 2))),
            Spacers.Wide(),
            IconButton("ReplaceModel", art => art.MenuModelChange, () => OpenAlone(replaceModelsDrawer)),
            While(
                stage => stage.ShowModelPlaceButton,
                IconButton("PlaceModel", art => art.MenuShare, () => OpenAlone(placeModelsDrawer))),
            While(stage => stage.ShowShareButton, IconButton("Invite", art => art.MenuShare, () => Stage.ConfirmShare())),
            While(stage => stage.CanReload, IconButton("Reload", art => art.MenuReload, () => Stage.Reload())),
        },
    };

    /// <summary>
    /// Without a button, as for the room, the count can only be read. The rounded ground ignores
    /// the layout, so it stretches behind icon and number instead of taking a place in the row.
    /// </summary>
    private static Element Count(string name, Binding count, params MarkupNode[] button) => new()
    {
        Name = name,
        Children =
        {
            new LayoutElement { PreferredHeight = StageButtons.Size },
            new HorizontalLayoutGroup
            {
                ChildAlignment = Alignment.MiddleLeft, Padding = new(Left: 6, Right: 7), Spacing = 3,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            button,
            new Element
            {
                X = Fill(1.5f, -1.5f), Y = Fill(1.5f, -1.5f),
                Children = { new LayoutElement { IgnoreLayout = true }, new CornerRadius { Radius = 9, Color = Glass } },
            },
            new Square(11, ImageOf(art => art.MenuUsers)),
            new Element
            {
                Children =
                {
                    new HorizontalLayoutGroup { Padding = new(Left: 2, Right: 2), ExpandsWidth = false, ExpandsHeight = false },
                    new CornerRadius { Radius = 2, Color = new BlackFade60() },
                    new Element { Children = { new Label(count, 7, White, Fonts.Bold) } },
                },
            },
        },
    };

    private Element ChatButton()
    {
        var unreadMark = new Element
        {
            Name = "Unread", X = Fixed(4, anchor: 1, pivot: 1), Y = Fixed(4, anchor: 1, pivot: 1),
            Children = { new CornerRadius { Radius = 2, Color = new Color32(255, 64, 96) } },
        };
        var icon = new Square(11, ImageOf(art => art.MenuComment), While(stage => stage.HasUnreadMessage, unreadMark));
        return While(stage => stage.IsMultiplayMode, IconButton("Chat", icon, OnClickChatButton));
    }

    private void OnClickCloseCameraButton()
    {
        photoDrawer.Close();
        // The setter does the rest: it tells the world that photo mode is over, returns the camera
        // to third person and gives up a photo spot.
        Stage.Mode = StageMode.Normal;
    }

    private void OnClickPlayersButton()
    {
        // Both lie in SideDrawerArea and neither is among RivalDrawers, so OpenAlone would not
        // close the log.
        logsDrawer.Close();
        playersDrawer.Open();
    }

    private void OnClickChatButton()
    {
        logsDrawer.Open();
        // AddLine counts a line as unread only while the log is not open, so those that came
        // before must be cleared here.
        Stage.MarkMessagesAsRead();
    }
}
