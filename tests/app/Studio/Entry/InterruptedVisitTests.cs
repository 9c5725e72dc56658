/*
 * Interrupts a stage visit at a chosen point and checks that the program recovers, be it from a
 * restart, a logout, the loss of its services or a bundle without the needed content. The
 * constructor has the program running past its hint before a test body begins. Tests of an entry
 * under way call Reach, which starts the entry and steps the host until the wanted Moment holds,
 * and then interrupt it themselves. Nothing moves on unless the host is stepped, so each wait is a
 * StepUntil on a visible state.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.ResourceProviders;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Network;
using static Kelvo.Testing.RunningProgram;

namespace Kelvo.Tests;

public sealed class InterruptedVisitTests : ScreenTest
{
    public InterruptedVisitTests() => StartPastHint();

    public enum Moment
    {
        /// <summary>
        /// Reach has no case for this value, so it returns straight after BeginEntry, with the
        /// entry just started.
        /// </summary>
        Downloading,
        Exporting,
        Exported,
        Playing,
        Leaving,
    }

    [Theory]
    [InlineData(AR, false, Moment.Exporting)]
    [InlineData(Atelier, false, Moment.Downloading)]
    [InlineData(Atelier, false, Moment.Exported)]
    [InlineData(Atelier, true, Moment.Playing)]
    [InlineData(Atelier, false, Moment.Leaving)]
    public void A_window_that_is_closed_logs_no_error_and_loses_nothing(string stage, bool multiplay, Moment moment)
    {
        Reach(stage, multiplay, moment);
        App.Restart();
        // The list pattern matches exactly one character, so both a lost character and a doubled
        // one fail here.
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Hinata" }] });
    }

    [Theory]
    [InlineData(AR, false, Moment.Downloading)]
    [InlineData(Atelier, false, Moment.Exported)]
    [InlineData(Atelier, true, Moment.Playing)]
    public void A_logout_ends_on_the_welcome_screen_and_spoils_no_later_entry(string stage, bool multiplay, Moment moment)
    {
        Reach(stage, multiplay, moment);

        // An upload that is still running would rightly fail without the login.
        Host.StepUntil(() => !multiplay || App.Avatar.GetComponentInParents<NetworkVRMView>()!.licenseId is not null);
        Main.DisposeAssetStorage();
        Main.ReturnToWelcome();
        // A logout can meet a finished stage or an entry still under way, so the wait covers both.
        Host.StepUntil(() => App.Model.studio.stage is null && !Main.Studio.IsEntering);
        App.Settle();
        Assert.True(Main is { ModeIsWelcome: true, ActiveBackdrop: false });

        // These two calls are the check for the later entry: it has to run through to a usable
        // stage after the aborted one.
        App.SignIn();
        App.EnterStage();
    }

    [Fact]
    public void Services_that_die_during_an_entry_do_not_keep_a_user_from_playing_alone()
    {
        Reach(Atelier, multiplay: false, Moment.Exporting);
        App.Services.Dispose();
        // The loading has to end by itself although no service answers any more.
        Host.StepUntil(() => !App.Stage.IsBeingLoaded);
        Assert.True(App.Stage is { ControllerUIIsVisible: true, ShowBackdrop: false });
        App.LeaveStage();

        // The model picker's lists have failed.
        App.TakeErrors();
    }

    [Fact]
    public void Services_that_die_on_the_way_into_a_room_lead_back_to_the_list_with_a_message()
    {
        Reach(Atelier, multiplay: true, Moment.Exporting);
        App.Services.Dispose();
        Host.StepUntil(() => Main.ModeIsStudioSelection);
        // Playing alone needs no upload, but a room does, so here the same loss ends the entry
        // instead of letting it go on.
        Assert.Equal((Overlay.VrmUploadFailureMessage, false), (Main.ActiveOverlay, App.Stage.ShowBackdrop));
        Assert.NotEmpty(App.TakeErrors());
    }

    [Fact]
    public void A_world_whose_scene_fails_after_its_download_says_so_and_leads_back_to_the_list()
    {
        App.OpenStudio();
        // The address is that of the animation data, so the download succeeds and only the search
        // for the scene "Broken" fails.
        var noScene = new WorldTypeModel { sceneName = "Broken", address = AnimationData.Address };
        // Remembered to show below that the failed entry has put the setting back.
        var samples = Screen.AntiAliasing;
        Main.Studio.EnterStage(new WorldTypeViewModel(Main.Studio, App.Model, noScene), isMultiplay: false, null);
        // The list is already open when the entry starts, so without this first wait the next one
        // could be met before the stage had come.
        Host.StepUntil(() => Main.ModeIsStage);
        Host.StepUntil(() => Main.ModeIsStudioSelection);
        App.Settle();
        Assert.Contains("An unexpected error has occurred.", App.Texts);
        Assert.Single(App.TakeErrors());
        Assert.Equal((samples, null), (Screen.AntiAliasing, App.Model.studio.AnimationData));
        Assert.Null(App.Stage.CameraTargetTexture);

        App.EnterStage(Atelier);
    }

    [Fact]
    public void A_stage_whose_logos_do_not_come_says_so_and_is_entered_all_the_same()
    {
        App.OpenStudio();
        // Animation data and filters are loaded beforehand, so the fault set below can strike only
        // the logos.
        Host.Await<AnimationData>(App.Model.studio.LoadAnimationData);
        Host.Await<Engine.PostProcessing.PostProcessProfile[]>(App.Model.studio.LoadFilters);

        // The logos lie in the filters' bundle, so only a loader that starts afresh can fail to get them.
        AddressableAssets.Use(() => App.Services.Address.ToString());
        App.Services.Faults.Answer(AddressTablePath, 503);
        Main.Studio.StageTypes[0].Enter(requireLoadInDeviceModel: true);
        Host.StepUntil(() => Main.Toast.Message.StartsWith("Failed to download watermarks.", StringComparison.Ordinal));
        Assert.Single(App.TakeErrors());

        App.FinishEntry();
        Assert.Empty(App.Model.studio.Logos);
    }

    private void Reach(string stage, bool multiplay, Moment moment)
    {
        App.BeginEntry(stage, multiplay);
        switch (moment)
        {
            case Moment.Exporting:
                // The texture shows that the stage has its camera. After three more frames the
                // assertion proves that the export is still unfinished; otherwise the test would
                // silently cover Exported instead.
                Host.StepUntil(() => App.Stage.CameraTargetTexture is not null);
                Host.Step(3);
                Assert.False(App.Stage.HasExportedVRM);
                break;
            case Moment.Exported:
                Host.StepUntil(() => App.Stage.HasExportedVRM);
                break;
            case Moment.Playing:
                App.FinishEntry();
                break;
            case Moment.Leaving:
                App.FinishEntry();
                // The exit is only begun, not waited for, so the caller interrupts the leaving
                // itself.
                App.Stage.Exit(preserveAnimationAndLogo: false, null);
                break;
        }
    }
}
