using Kelvo.Studio.UI.Drawer.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

// Where the seven drawers lie, and which of them make way for one another.
public sealed partial class StageTransform
{
    /// <summary>An invitation or a failed upload also ends a visit, and the next must not begin with its drawers.</summary>
    private static readonly BindableProperty<bool> IsBeingLoadedProperty =
        PropertiesOf<StageTransform>.Declare("IsBeingLoaded", true, screen => screen.OnLoadingChanged());

    private readonly DrawerTransform
        emotionDrawer = Drawer<EmotionDrawerTransform>(76, 76, OfStage(stage => stage.Emotions.DrawerMode)),
        photoDrawer = Drawer<PhotoDrawerTransform>(44, 44, OfStage(stage => stage.Photo.DrawerMode)),
        replaceModelsDrawer = Drawer<ReplaceModelsDrawerTransform>(70, 78, OfStage(stage => stage.Emotions.DrawerMode)),
        placeModelsDrawer = Drawer<PlaceModelsDrawerTransform>(70, 78, OfStage(stage => stage.Emotions.DrawerMode)),
        playerInfoDrawer = Drawer<PlayerInfoDrawerTransform>(portraitHeight: 42),
        logsDrawer = Drawer<LogsDrawerTransform>(landscapeWidth: 84),
        playersDrawer = Drawer<PlayersDrawerTransform>(landscapeWidth: 87);

    /// <summary>Those that share the lower edge of a tall window.</summary>
    private DrawerTransform[] RivalDrawers =>
        [emotionDrawer, photoDrawer, playerInfoDrawer, replaceModelsDrawer, placeModelsDrawer];

    private static DrawerTransform Drawer<TDrawer>(int portraitHeight = 0, int landscapeWidth = 0, Binding? side = null)
        where TDrawer : DrawerTransform, new()
    {
        var drawer = new TDrawer
        {
            PortraitHeight = portraitHeight, LandscapeWidth = landscapeWidth,
            [DrawerTransform.OuterSafeAreaProperty] = Bind(main => main.SafeArea),
            [DrawerTransform.OuterSizeProperty] = Bind(main => main.Size),
        };
        if (side is not null)
            drawer[DrawerTransform.ModeProperty] = side;

        // Without it, a white drawer has no edge before a white wall.
        drawer.Content.Children.Add(Shadows.Edge());
        return drawer;
    }

    /// <summary>An open drawer takes its room from the controls: below them in a tall window, else beside them.</summary>
    private Element ControllerArea() => InSafeArea(
        "Controller",
        new HorizontalOrVerticalLayoutGroup
        {
            ExpandsWidth = false, ExpandsHeight = false,
            [HorizontalOrVerticalLayoutGroup.IsVerticalProperty] = Bind(main => main.SafeAreaIsTall),
        },
        Controls(), emotionDrawer, photoDrawer, replaceModelsDrawer, placeModelsDrawer);

    private Element PlayerInfoDrawerArea()
    {
        playerInfoDrawer.Mode = LayoutMode.Bottom;
        return InSafeArea(
            "PlayerInfo", new VerticalLayoutGroup { ChildAlignment = Alignment.LowerCenter, ExpandsHeight = false },
            playerInfoDrawer);
    }

    private Element SideDrawerArea() => InSafeArea(
        "Side", new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleLeft, ExpandsWidth = false },
        logsDrawer, playersDrawer);

    private void OpenAlone(DrawerTransform drawer)
    {
        foreach (var rival in RivalDrawers.Except([drawer]))
            rival.Close();

        drawer.Open();
    }

    private void CloseAllDrawers()
    {
        foreach (var drawer in (DrawerTransform[])[.. RivalDrawers, logsDrawer, playersDrawer])
            drawer.CloseImmediately();
    }
}
