/*
 * Drives the real stage screen with clicks, drags, wheel turns and keys, then reads back which
 * parts are shown and where they lie. Each test starts at home and enters a stage, most of them
 * through EnterWorld, which opens the Atelier world in a wide window. Positions are compared in
 * screen pixels, so a test that moves something settles the app or steps the host before it
 * measures. Objects needed beyond the world's own are added by the test after entering.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

/// <summary>What the screen shows of a real world that is visited alone.</summary>
public sealed class StageWorldTests : StageScreenTest
{
    private const string Tile = "Stage/EmotionDrawerTransform/Emotion";

    /// <summary>
    /// The narrow window of 380 by 680 must give one row that scrolls along X, the wide one of 800
    /// by 560 two columns that scroll along Y. Density multiplies both the window and its scale, so
    /// the Japanese case has the same room to lay out in twice the pixels.
    /// </summary>
    [Theory]
    [InlineData("en", 1)]
    [InlineData("ja", 2)]
    public void The_emotes_lie_in_a_row_or_in_two_columns_that_follow_the_wheel_under_tabs_that_stay_on(
        string language, int density)
    {
        StartAtHome(language);
        App.EnterStage();
        Click("Pose");
        var animations = App.Model.studio.AnimationData!;
        foreach (var (width, height, axis, lines) in new[] { (380, 680, Axis.X, 1), (800, 560, Axis.Y, 2) })
        {
            Resize(width * density, height * density, density);
            foreach (var (tab, clips) in new[] { ("Poses", animations.PoseClips), ("Emotions", animations.EmotionClips) })
            {
                Click(tab);
                // The second click falls on a tab that is already on. A plain toggle would go off
                // here.
                Click(tab);
                App.Keep($"stage/{tab}-{language}-{lines}");
                Assert.True(App.Find($"Stage/{tab}").Owner.GetComponent<ToggleControl>()!.IsOn);
                Assert.True(App.Find($"Stage/{tab}").WorldArea.XMax <= Screen.Size.X, $"The tab {tab} is cut off.");
                Assert.Equal(clips.Length, App.FindAll(Tile).Count);
            }

            var tiles = App.FindAll(Tile);
            // Centres are measured across the scrolling direction: tiles in one row share a single
            // value, tiles in two columns have two.
            Assert.Equal(lines, tiles.DistinctBy(tile => tile.WorldArea.Center.Along(axis.Other())).Count());
            Host.Do(new WheelTurned(new(0, -100), tiles[0].WorldArea.Center));
            App.Settle();
            Assert.True(new Rect(Vector2.Zero, Screen.Size).Contains(tiles[^1].WorldArea.Center));
        }
    }

    [Fact]
    public void While_the_floor_is_sought_anew_only_the_way_out_is_offered()
    {
        StartAtHome();
        App.EnterStage();
        Host.Click(App.Find("Stage/Controls/Reload"));
        Assert.Equal((true, false, true), (Stage.PromptScan, IsShown("Controls"), IsOnTop("Exit")));

        // The shutter's appearance marks the end of the search. The exit stays on top then, and no
        // button to close the camera has come with it.
        Host.StepUntil(() => IsShown("Shutter"));
        Assert.Equal((true, false), (IsOnTop("Exit"), IsShown("CloseCamera")));
    }

    [Fact]
    public void The_count_opens_the_list_of_models_and_the_two_pickers_make_way_for_each_other()
    {
        EnterWorld();
        Assert.Equal((false, false, false), (IsShown("Chat"), IsShown("Invite"), IsShown("Reload")));
        App.ClickText("1 / 10");
        Click("ReplaceModel");
        Click("PlaceModel");
        App.Keep("stage/players");

        // Three drawers were asked for and two are open: PlaceModel closed the ReplaceModel
        // drawer, while the list of models opened by the count stayed.
        Assert.Equal("PlaceModels Players", OpenDrawers);
        Assert.Single(App.FindAll("Stage/PlayersDrawerTransform/Player"));
        Assert.Equal(21, App.Find("Stage/PlayersDrawerTransform/Player").Owner.Children[^1].GetComponent<UIRect>()!.Size.X);
    }

    [Fact]
    public void A_spots_button_hangs_at_the_spot_keeps_out_of_photos_and_above_the_controls_and_uses_it()
    {
        EnterWorld();
        var spot = Scene.Find("/Spots/Sofa")!.GetComponent<InteractionSpot>()!;
        var player = App.Avatar.Parent!.Transform;
        // Takes the spot's X and Z but keeps the player's own height.
        player.Position = spot.Transform.Position with { Y = player.Position.Y };

        // From further above, or an idle motion would bring the spot down behind the controls for a while.
        App.CurrentStage.SetSwipe(new Vector2(0, -100));
        Host.Step(90);
        Host.StepUntil(() => IsShown("InteractionButtonTransform"));
        App.Settle();
        App.Keep("stage/spot");
        // The viewport position is a share of the screen, so multiplying by the screen size gives
        // the pixel that the button should hang at.
        var seen = App.CurrentStage.camera!.WorldToViewport(spot.Transform.Position).AsVector2() * Screen.Size;
        Assert.True(Vector2.Distance(seen, PixelOf("InteractionButtonTransform")) < 2);

        // Turning the view must carry the button away from its old pixel without a layout pass,
        // hence the unchanged number of visits.
        var visits = UILayout.Visits;
        Host.Drag(new(300, 600), new(300, 560));
        Assert.Equal((visits, false), (UILayout.Visits, Vector2.Distance(seen, PixelOf("InteractionButtonTransform")) < 2));

        Click("Photo");
        Assert.False(IsShown("InteractionButtonTransform"));
        Click("CloseCamera");

        // A drawer and the controls above it now lie where the spot is seen.
        Resize(480, 860);
        Click("Pose");
        App.Keep("stage/spot-tall");
        // The button no longer follows the spot here: it is held where the movement controls end.
        Assert.Equal(AreaOf("MovementControlsTransform").YMax, AreaOf("InteractionButtonTransform").Y, 0.2f);
        Click("InteractionButtonTransform");
        Assert.Equal((true, false), (spot.isExecuting, IsShown("InteractionButtonTransform")));
    }

    [Fact]
    public void An_items_card_beyond_the_windows_edge_is_drawn_in_and_names_its_creator_and_opens_its_page()
    {
        EnterWorld();
        Resize(480, 860);
        var stand = new SceneObject("Stand", Scene.Find("/Spots"));
        // Two to the right and one up is about 2.24 from the avatar with a level camera, still
        // inside the trigger's radius of 2.5, yet far enough aside to push the card over the edge
        // of the narrow window.
        stand.Transform.Position = App.Avatar.Transform.Position + Vector3.UnitY + App.CurrentStage.camera!.Transform.Right * 2;
        stand.AddComponent(new SphereCollider { IsTrigger = true, Radius = 2.5f });
        // The tags in the name must be seen as typed, not turned into italics.
        var creator = new FactoryUserData { Name = "<i>Aoi</i>", Url = "https://example.org/hat", Icon = Main.Resources.Circle };
        stand.AddComponent(new FactorySpot { UserData = creator, DisplayTarget = stand.Transform })
            .SceneLoadCompleted(((WorldModel)App.CurrentStage).sceneController!);

        Host.StepUntil(() => IsShown("FactoryCardTransform"));
        Assert.Equal(AreaOf("Controls").XMax - 21, AreaOf("FactoryCardTransform/Card").XMax, 0.2f);
        App.Keep("stage/item");
        Assert.Equal(creator.Name, SeenTextOf(creator.Name));
        Click("ViewItem");
        Assert.Equal([creator.Url], App.Device.OpenedAddresses);
    }

    [Fact]
    public void The_keys_do_not_reach_through_a_dialog_the_tutorial_or_a_photos_preview()
    {
        EnterWorld();
        Click("Exit");
        Assert.False(Walks());
        Click("ExitDialog/Cancel");
        Stage.Tutorial.Show();
        Assert.False(Walks());
        Stage.Tutorial.Dismiss();
        Click("Photo");
        Assert.True(Walks());
        Click("Shutter");
        Assert.False(Walks());

        // Tells whether W moves the avatar, by holding it for 20 frames. The key is released
        // before the result is returned, so one call can't leave the avatar walking into the next.
        bool Walks()
        {
            App.Settle();
            var start = App.Avatar.Transform.Position;
            Host.Do(new KeyChanged(Key.W, IsDown: true, KeyModifiers.None));
            Host.Step(20);
            Host.Do(new KeyChanged(Key.W, IsDown: false, KeyModifiers.None));
            return Vector3.Distance(start, App.Avatar.Transform.Position) > 0.1f;
        }
    }

    private void EnterWorld()
    {
        StartAtHome();
        Resize(1100, 800);
        App.EnterStage(RunningProgram.Atelier);
    }
}
