/*
 * Follows three spots through a single visit: one to use, one with an item's card and one with a
 * popup, all below one movable parent at the player's place. After each change of dialog, mode or
 * position, Shown settles the app and tells which of the three layers are visible.
 */
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.PopUp;

namespace Kelvo.Tests;

public sealed class SpotBindingTests : StageScreenTest
{
    /// <summary>
    /// The order gives the meaning of each result: [true, true, false] is button and card without
    /// popup.
    /// </summary>
    private static readonly string[] Layers = ["InteractionButtonTransform", "FactoryCardTransform", "PopupTransform"];

    [Fact]
    public void What_spots_show_follows_the_player_the_mode_and_the_exit_dialog_and_ends_with_the_visit()
    {
        StartAtHome();
        App.EnterStage(RunningProgram.Atelier);
        var place = new SceneObject("Place", Scene.Find("/Spots"));
        var here = place.Transform.Position = App.Avatar.Transform.Position;
        var spot = Add(new InteractionSpot { playerState = PlayerState.PhotoSpot });
        Add(new FactorySpot { UserData = new() { Name = "Aoi", Icon = Main.Resources.Circle }, DisplayTarget = place.Transform });
        var card = new PopupsData { Entries = [new PopupData { Title = "Hello" }] };
        Add(new PopupSpot { PopupsData = card, DisplayTarget = place.Transform });
        Assert.Equal([true, true, true], Shown());
        Assert.Equal("\uE00A", Stage.InteractionIcon);

        Stage.ConfirmExit();
        Assert.Equal([true, true, false], Shown());
        Stage.CloseDialogs();

        // Using the photo spot opens the camera, which hides all three. Closing the camera also
        // ends the use.
        Stage.ExcuteInteration();
        Assert.Equal([false, false, false], Shown());
        Assert.Equal((Mode.PhotoNormal, true), (Stage.Mode, spot.isExecuting));
        Click("CloseCamera");
        Assert.Equal((PlayerState.Normal, false), (Stage.PlayerState, spot.isExecuting));
        Assert.Equal([true, true, true], Shown());

        place.Transform.Position = here + Vector3.UnitY * 20;
        Assert.Equal([false, false, false], Shown());
        // The layers are hidden although the spot is still the target, so their visibility hangs
        // on more than the target.
        Assert.Same(spot, Stage.TargetInteraction);

        place.Transform.Position = here;
        Assert.Equal([true, true, true], Shown());
        Stage.Exit(preserveAnimationAndLogo: false, null);
        Assert.True(Stage is { TargetInteraction: null, TargetFactorySpot: null, ShowPopupPanel: false });

        // These spots join a world that is already loaded, so the test itself tells them that
        // loading is complete.
        T Add<T>(T added) where T : Spot
        {
            var owner = new SceneObject(typeof(T).Name, place);
            owner.AddComponent(new SphereCollider { IsTrigger = true });
            owner.AddComponent(added).SceneLoadCompleted(((WorldModel)App.CurrentStage).sceneController);
            return added;
        }
    }

    private bool[] Shown()
    {
        App.Settle();
        return [.. Layers.Select(IsShown)];
    }
}
