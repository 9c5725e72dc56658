/*
 * Runs the whole program up to a stage and checks how the player's model is replaced, placed,
 * taken over and deleted there. Models come from the service by id: IdOf publishes the samples and
 * finds one by name, and the player then downloads it over several steps. Tests therefore wait for
 * an event or a changed object before they assert. Bone, Record and the expected Animations are
 * borrowed from PlayerTest, while App and Host come from the base class.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Main;
using Kelvo.Studio;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Network;
using KelvoSDK;
using static Kelvo.Tests.PlayerTest;

namespace Kelvo.Tests;

/// <summary>Replaces, places and switches models in a real world, with the real services and the packed animations.</summary>
public sealed class StagedModelTests : ProgramTest
{
    private const string World = RunningProgram.Atelier;

    public StagedModelTests() => StartAtHome();

    /// <summary>
    /// Found through the avatar's parent on each access, so a stage has to be entered first.
    /// </summary>
    private PlayerCore Player => App.Avatar.Parent!.GetComponent<PlayerCore>()!;

    private Animator Animator => Player.PlayerAnimator.Animator;

    [Fact]
    public void Every_emote_and_pose_moves_the_body_with_either_controller()
    {
        App.EnterStage(World);
        var data = Player.PlayerAnimator.AnimationData!;
        Assert.Equal((17, 17), (data.EmotionClips.Length, data.PoseClips.Length));
        Assert.Equal(Animations.MaleAnimation.HipsHeight, data.MaleAnimation.HipsHeight, 0.002f);
        foreach (var type in Enum.GetValues<CharacterType>())
        {
            Player.PlayerAnimator.SetPlayerAnimatorController(type);
            var previewer = Player.Owner.GetComponent<EmotionController>()!.CreateEmotionPreviewAnimator(App.Avatar, 0);
            // The sum of two bone positions serves as a fingerprint of the pose. "None" adds the
            // body without an emote, so a clip that moves nothing fails just like two clips that
            // look the same. The query is lazy: Assert.Distinct is what makes the previewer go
            // through the states.
            var poses = data.EmotionClips.Concat(data.PoseClips).Select(model => model.clip.Name).Append("None").Select(state =>
            {
                previewer.Preview(state, AnimationLayers.Emote.index, 0.5f);
                return Bone(previewer.Owner, HumanBone.RightHand) + Bone(previewer.Owner, HumanBone.LeftEye);
            });
            Assert.Distinct(poses);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_model_of_the_service_has_its_personalitys_controller_when_it_is_announced(bool inRoom)
    {
        var id = IdOf("Ren");
        App.EnterStage(World, inRoom);
        var view = Player.Owner.GetComponent<NetworkVRMView>();
        // Outside a room there is no view, and the pattern holds at once. In a room it waits for
        // the licence of the player's first model, without which the later comparison would have
        // nothing to differ from.
        Host.StepUntil(() => view is not { licenseId: null });
        var ownLicense = view?.licenseId;
        string? controller = null;
        var progress = 0f;
        var animator = Animator;
        // Reads the controller's name inside the event, because the point is that the right one is
        // already set at that moment and not some steps later.
        Player.OnModelInitialized.AddListener(_ => controller = animator.Controller!.Name);
        Player.OnModelLoadProgress.AddListener(share => progress = share);

        Player.ReplaceModel(id);
        Host.StepUntil(() => controller is not null);

        Assert.Equal(("MalePlayer", 1), (controller, progress));
        // In a room the worn model carries no service id; there the view tells the others about it
        // by licence and character type.
        Assert.Equal(inRoom ? null : id, App.Avatar.GetComponent<ModelInfo>()?.KelvoHubID);
        // Without a room the view is null, the pattern is false and so equals inRoom.
        Assert.Equal(inRoom, view is { characterType: CharacterType.Male } && view.licenseId != ownLicense);
    }

    [Fact]
    public void A_room_hears_nothing_of_a_model_whose_download_fails()
    {
        var id = IdOf("Ren");
        App.EnterStage(World, multiplay: true);
        var view = Player.Owner.GetComponent<NetworkVRMView>()!;
        // The player's own model has to be announced first, or its late licence would look like a
        // change caused by the failed download.
        Host.StepUntil(() => view.licenseId is not null);
        var worn = (view.licenseId, view.characterType);
        var events = Record(Player);
        // Has to be in place before the model is requested. Only the download itself fails, with
        // status 500 and an empty JSON object; the requests before it are answered as usual.
        App.Services.Faults.Requested += request =>
        {
            if (request.Path.Value!.EndsWith("/download", StringComparison.Ordinal))
                App.Services.Faults.Answer(request.Path.Value, 500, [.. "{}"u8]);
        };

        Player.ReplaceModel(id);
        Host.StepUntil(() => events.Count > 0);
        Assert.Equal(["Failed to load player character"], events);
        Assert.Equal(worn, (view.licenseId, view.characterType));
    }

    [Fact]
    public void What_the_service_lacks_is_reported_and_changes_nothing()
    {
        App.EnterStage(World);
        var own = App.Avatar;
        var events = Record(Player);
        Player.ReplaceModel("404");
        Player.PlaceModel("404");
        Player.ReplaceByLicenseId("404");
        // Each of the three calls reports one error, in no fixed order, which is why the events
        // are sorted before they are compared.
        Host.StepUntil(() => events.Count == 3);

        Assert.Equal(
            ["Failed to load other characters.", "Failed to load player character", "Failed to load player character"],
            events.Order());
        Assert.Equal(own, App.Avatar);
    }

    [Fact]
    public void A_placed_model_is_confirmed_taken_over_in_the_middle_of_a_pose_and_the_old_one_deleted()
    {
        var (kai, ren) = (IdOf("Kai"), IdOf("Ren"));
        App.EnterStage(World);
        var own = App.Avatar;
        var events = Record(Player);
        // Selecting or deleting the model one is wearing does nothing: the list of events at the
        // end starts only with Kai.
        Player.SelectModel(own);
        Player.DeleteModel(own);
        Place(kai);
        // Kai has not been confirmed yet, so placing Ren discards him, which gives "destroyed
        // Kai".
        var placed = Place(ren);
        Assert.True(placed.GetComponent<CapsuleCollider>()!.IsTrigger);
        Host.Step(5);
        Assert.True(Player.PlacementController.CanPlacement);
        App.Keep("player/placing");
        // The first selection confirms the place, and the collider turns from a trigger into a
        // solid one. The second, further down, makes the player take the model over.
        Player.SelectModel(placed);
        Assert.False(placed.GetComponent<CapsuleCollider>()!.IsTrigger);

        Player.Owner.GetComponent<EmotionController>()!.PlayEmote("pose-kneel", AnimationLayers.Emote, 0.25f);
        Host.Step(30);
        Player.PlayerState = PlayerState.Chair;
        // Both hips are measured just before the switch. Afterwards the old body has to go on
        // kneeling and the new one to stand, so the pose must not pass from one to the other.
        var (kneeling, standing) = (Bone(own, HumanBone.Hips), Bone(placed, HumanBone.Hips));
        Player.SelectModel(placed);
        Host.Step(10);
        Assert.InRange(Vector3.Distance(kneeling, Bone(own, HumanBone.Hips)), 0, 0.02f);
        Assert.InRange(Vector3.Distance(standing, Bone(placed, HumanBone.Hips)), 0, 0.05f);
        Assert.Equal((placed, "MalePlayer"), (App.Avatar, Animator.Controller!.Name));
        // The body left behind becomes an ordinary placed model, with their layer and the
        // container as its parent.
        Assert.Equal((StageLayers.PlacedPlayer, "VrmContainer"), (Layers.NameOf(own.Layer), own.Parent!.Name));
        App.Keep("player/switched");

        // Shows that input now reaches the new body alone: its hips rise by over half a metre
        // while the old ones stay where they were.
        App.CurrentStage.Jump(true);
        Host.Step(15);
        Assert.True(Bone(placed, HumanBone.Hips).Y > standing.Y + 0.5f);
        Assert.InRange(Vector3.Distance(kneeling, Bone(own, HumanBone.Hips)), 0, 0.02f);

        Player.DeleteModel(own);
        // The deletion is checked after one more step.
        Host.Step();
        Assert.False(own.IsAlive);
        // Taking over also ends the chair state, before the replacement is announced. Hinata is
        // the model worn at the start.
        Assert.Equal(
            [
                "completed Kai", "destroyed Kai", "completed Ren", "initialized Ren",
                "Normal to Chair", "Chair to Normal", "replaced Ren", "destroyed Hinata",
            ],
            events);
    }

    [Theory]
    [InlineData(World)]
    [InlineData(RunningProgram.AR)]
    public void The_keys_walk_on_either_kind_of_stage_but_not_under_a_dialog(string stage)
    {
        // In an upright window the avatar of the AR stage soon comes to the edge of the picture.
        Host.Resize(900, 600);
        App.EnterStage(stage);
        var start = Bone(App.Avatar, HumanBone.Hips);
        Host.Send(new KeyChanged(Key.D, IsDown: true));
        Host.Step(30);
        var way = Bone(App.Avatar, HumanBone.Hips) - start;
        // Measured along the camera's right, so it holds whichever way the stage's camera looks.
        // Half a second at full speed is 2.5 metres.
        Assert.InRange(Vector3.Dot(way, App.CurrentStage.camera!.Transform.Right), 0.7f, 2.5f);

        // Three ways to cover the stage: its own exit question, an overlay of the program and a
        // notice. D was never released, so under each of them two keys are held and the player
        // still has to stand still.
        Action[] dialogs =
        [
            App.Stage.ConfirmExit, () => Main.ActiveOverlay = Overlay.UpdateRequiredMessage, () => Main.Notice.Show("Oh", "", ""),
        ];
        foreach (var open in dialogs)
        {
            open();
            Host.Send(new KeyChanged(Key.S, IsDown: true));
            Host.Step(10);
            Assert.Equal(Vector3.Zero, Player.PlayerController.Movement!.Velocity);

            // Releases the key and closes whatever was opened, so that the next dialog is tested
            // by itself.
            Host.Send(new KeyChanged(Key.S, IsDown: false));
            App.Stage.CloseDialogs();
            Main.ActiveOverlay = Overlay.None;
            App.Settle();
        }
    }

    [Fact]
    public void Hearts_are_hidden_with_their_avatar_while_the_floor_is_looked_for_again()
    {
        App.EnterStage(RunningProgram.AR);
        var player = Player.Owner;
        player.GetComponent<EmotionController>()!.PlayEmote("pose-kiss", AnimationLayers.Emote, 0);
        Host.StepUntil(AreShown);
        Scene.FindComponent<Studio.AR.ARManager>()!.ResetAR();
        Host.Step();
        Assert.False(AreShown());
        // The pose is not played again: the hearts have to come back by themselves once the floor
        // is found.
        Host.StepUntil(AreShown);

        // Hearts that do not exist count as not shown, so the first wait also covers their
        // creation.
        bool AreShown() => player.FindChild(PlayerCostume.ObjectName) is { IsActive: true };
    }

    private string IdOf(string name)
    {
        // Details are fetched lazily, one model at a time, until the name matches. First throws if
        // no sample has that name.
        var details = App.PublishSamples().Select(id => Host.Await<CharacterModelDetail>(
            (done, fail) => HubApi.GetCharacterModel(id, done, error => fail(new ApiRequestFailException(error)))));
        return details.First(detail => detail.character_model.character.name == name).character_model.id!;
    }

    private SceneObject Place(string id)
    {
        // A model placed earlier may still be there, so the wait is for a different object and not
        // just for one.
        var before = Player.PlacementController.PlaceObject;
        Player.PlaceModel(id);
        Host.StepUntil(() => Player.PlacementController.PlaceObject is { } now && now != before);
        return Player.PlacementController.PlaceObject!;
    }
}
