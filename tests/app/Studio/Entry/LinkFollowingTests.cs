using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.Studio.StageType;
using Kelvo.Main.Studio.StageType.ARType;
using Kelvo.Main.Studio.StageType.WorldType;

namespace Kelvo.Tests;

public sealed class LinkFollowingTests : ProgramTest
{
    private const string StudioLink = "kelvo://shooting_studio/?characterModelId=42&stageType=";

    private readonly List<StageEntry> entries = [];

    [Fact]
    public void A_studio_link_waits_for_Home_and_is_followed_once()
    {
        StartAtHome();
        OfferStages();
        Main.PushMode(Mode.Settings);
        Receive(StudioLink + "ar");
        Assert.Equal((Overlay.RequireToBackToHomeToShooting, 0), (Main.ActiveOverlay, entries.Count));

        Main.ActiveOverlay = Overlay.None;
        Main.PushMode(Mode.About);
        Main.ReturnToHome();
        App.Settle();
        Assert.Equal([new StageEntry(false, "42")], entries);
        Assert.True(Main is { ModeIsStage: true, ActiveBackdrop: false, StudioLaunchRequest: null });

        Receive(StudioLink + "Park");
        Assert.True(Main is { ActiveUpdateRequiredMessage: true, StudioLaunchRequest: null });
        Receive(StudioLink + "moon");
        Assert.Equal(("An unexpected error has occurred.", 1), (Main.Toast.Message, entries.Count));
    }

    [Fact]
    public void A_link_that_starts_the_program_asks_for_a_login_and_brings_a_stand_in_whom_the_first_own_character_replaces()
    {
        App = new RunningProgram();
        IncomingLinks.Receive(StudioLink + "ar");
        App.FinishLogin();
        Assert.Equal((Mode.Welcome, Overlay.UserAgreement), (Main.Mode, Main.ActiveOverlay));

        App.SignIn();
        Assert.True(Main is { ModeIsHome: true, ActiveBackdrop: false, Characters: [{ Name: "Avatar", IsTemporary: true }] });
        Assert.Equal("This feature is not available on your device.", Main.Toast.Message);

        // The stand-in must outlast an edit of another character that comes to nothing.
        App.BeginCharacter();
        Main.ModelEditor!.CancelEditions();
        App.Settle();
        Assert.True(Main is { ModeIsHome: true, ActiveFirstCharacterCreationMessage: true });

        App.MakeCharacter("Ren");
        App.Restart();
        Assert.True(Main is { ModeIsHome: true, Characters: [{ Name: "Ren", IsTemporary: false }] });
    }

    [Fact]
    public void An_invitation_gets_the_dialog_that_suits_its_room_and_the_screen()
    {
        StartAtHome();
        OfferStages();
        (Mode Screen, string Link, Overlay Dialog)[] cases =
        [
            (Mode.Home, Invitation("1/Moon", "a1"), Overlay.UpdateApplicationConfirmation),
            (Mode.Settings, Invitation("2/Park", "a1"), Overlay.UpdateApplicationConfirmation),
            (Mode.Home, Invitation("1/Park", "a2"), Overlay.UpdateAssetBundle),
            (Mode.Settings, Invitation("1/Park", "a1"), Overlay.RequireToBackToHomeToAcceptInvitation),
        ];
        foreach (var (screen, link, dialog) in cases)
        {
            Main.Studio.ClearInvitation();
            Main.ActiveOverlay = Overlay.None;
            Main.Mode = screen;
            Receive(link);
            Assert.Equal((link, dialog), (link, Main.ActiveOverlay));
        }

        Main.ReturnToHome();
        Assert.Equal(Overlay.WorldInvitationConfirmation, Main.ActiveOverlay);
        Main.Studio.EnterToInvitedWorld();
        Assert.True(entries is [{ IsMultiplay: true, Room.RegionCode: "jp" }] && !Main.Studio.HasInvitation);
    }

    [Fact]
    public void An_invitation_leaves_the_dialogs_of_a_login_alone()
    {
        App.Services.Faults.Answer("/catalog.sha256", 500);
        App.SignIn();
        Receive(Invitation("1/Moon", "a1"));
        Assert.Equal(Overlay.BundleDownloadRetry, Main.ActiveOverlay);
        Assert.Single(App.TakeErrors());

        Main.ActiveOverlay = Overlay.None;
        Main.RetryToDownloadBundlesWithConfirmation();
        App.FinishLogin();
        Assert.Equal(Overlay.UpdateApplicationConfirmation, Main.ActiveOverlay);
    }

    [Fact]
    public void The_studio_button_leads_on_only_when_there_are_stages()
    {
        StartAtHome();
        Press();
        Assert.Equal((Mode.Home, "The photo studio has no stages yet."), (Main.Mode, Main.Toast.Message));

        App.Model.studio.loadStageTypes = (_, onError) => MainThread.Post(() => onError(new IOException()));
        Press();
        Assert.Equal((Mode.Home, Overlay.StudioFetchFailedMessage), (Main.Mode, Main.ActiveOverlay));
        Assert.Single(App.TakeErrors());

        OfferStages();
        Press();
        Assert.Equal(Mode.StudioSelection, Main.Mode);
        Main.PopMode();
        Assert.Equal(Mode.Home, Main.Mode);

        void Press()
        {
            Main.EnterStudioSelection();
            Main.EnterStudioSelection();
            App.Settle();
        }
    }

    private static string Invitation(string versionAndWorld, string assetId) =>
        $"kelvo://world/{versionAndWorld}/jp/{new string('a', 32)}?assetId={assetId}";

    private void Receive(string link)
    {
        IncomingLinks.Receive(link);
        App.Settle();
    }

    private void OfferStages()
    {
        StageTypeViewModel[] stages = [new SampleAR(Main.Resources, Enter), new SampleWorld(Main.Resources, Enter)];
        App.Model.studio.multiplayAssetBundleVersionId = "a1";
        App.Model.studio.loadStageTypes = (onLoaded, _) => MainThread.Post(() => onLoaded(stages));

        void Enter(StageEntry entry)
        {
            entries.Add(entry);
            Main.PushMode(Mode.Stage);
        }
    }

    private sealed class SampleAR(Resources resources, Action<StageEntry> enter) : ARTypeViewModel(resources)
    {
        public override void Enter(StageEntry entry) => enter(entry);
    }

    private sealed class SampleWorld(Resources resources, Action<StageEntry> enter) : WorldTypeViewModel(resources, "Park")
    {
        public override void Enter(StageEntry entry) => enter(entry);
    }
}
