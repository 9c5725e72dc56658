using Kelvo.Util;

namespace Kelvo.Main;

// The screen that is shown, the screens to go back to, and what a change of screen sets off.
public sealed partial class MainViewModel
{
    private static readonly string[] ModeNames = [nameof(Mode), .. Enum.GetNames<Mode>().Select(name => $"ModeIs{name}")];

    private readonly Stack<Mode> navigationStack = new();
    private Mode mode = Mode.Splash;

    /// <summary>Entering <see cref="Mode.Welcome"/> is the program's logout.</summary>
    public Mode Mode
    {
        get => mode;
        set
        {
            if (isDisposed)
                return;

            LeaveMode();
            if (value != Mode.Home && ActiveFirstCharacterCreationMessage)
                ActiveOverlay = Overlay.None;

            // A link can lead onto a stage from under the drawer, whose buttons would lead off it again.
            if (value == Mode.Stage)
                CloseOptionalOverlay();

            mode = value;

            // A logout can come under any screen.
            if (!ModeIsStage && Studio.Stage.Visit is { IsOver: false })
                Studio.Stage.Exit(preserveAnimationAndLogo: false, null);

            EnterMode();
            FollowLinks();
            SetupAutorotateWithMode();
            UpdateCameraWithMode();
            TriggerAnimationWithMode();
            Welcome.UpdateResource(mode);
            AnalyticsUtil.SetCurrentMode(mode);
            Announce(ModeNames);
            OnPropertyChanged(nameof(ActiveBackdrop));
        }
    }

    public bool ModeIsSplash => mode == Mode.Splash;
    public bool ModeIsWelcome => mode == Mode.Welcome;
    public bool ModeIsAccounts => mode == Mode.Accounts;
    public bool ModeIsCharacterSelection => mode == Mode.CharacterSelection;
    public bool ModeIsCharacterTypeSelection => mode == Mode.CharacterTypeSelection;
    public bool ModeIsClothingEdition => mode == Mode.ClothingEdition;
    public bool ModeIsHome => mode == Mode.Home;
    public bool ModeIsLicenses => mode == Mode.Licenses;
    public bool ModeIsModelConfiguration => mode == Mode.ModelConfiguration;
    public bool ModeIsModelPresetsSelection => mode == Mode.ModelPresetsSelection;
    public bool ModeIsModelSelection => mode == Mode.ModelSelection;
    public bool ModeIsQuality => mode == Mode.Quality;
    public bool ModeIsSettings => mode == Mode.Settings;
    public bool ModeIsAbout => mode == Mode.About;
    public bool ModeIsStudioSelection => mode == Mode.StudioSelection;
    public bool ModeIsStage => mode == Mode.Stage;
    public bool ModeIsEyeColorSetCollectionConfiguration => mode == Mode.EyeColorSetCollectionConfiguration;
    public bool ModeIsColorPicker => mode == Mode.ColorPicker;
    public bool ModeIsShareVRMUpload => mode == Mode.ShareVRMUpload;
    public bool ModeIsAnnouncement => mode == Mode.Announcement;

    /// <summary>Whether the screen is one of the editor's.</summary>
    public bool IsEditing => mode is Mode.ClothingEdition or Mode.ModelConfiguration or Mode.ModelPresetsSelection
        or Mode.EyeColorSetCollectionConfiguration or Mode.ColorPicker;

    /// <summary>Whether the screen was reached by going back, so that it can come in from that side.</summary>
    public bool WentBack { get; private set; }

    public void PushMode(Mode newMode)
    {
        WentBack = false;

        // A stage ends under another screen, so there is no way back to it.
        if (!ModeIsStage)
            navigationStack.Push(mode);

        Mode = newMode;
    }

    /// <exception cref="InvalidOperationException">No screen was pushed.</exception>
    public void PopMode()
    {
        WentBack = true;
        Mode = navigationStack.Pop();
    }

    public void ReturnToHome() => ReturnTo(Mode.Home);

    public void ReturnToWelcome() => ReturnTo(Mode.Welcome);

    public void ReturnToCharacterTypeSelection() => ReturnTo(Mode.CharacterTypeSelection);

    /// <summary>Does what the back key does.</summary>
    public void Escape()
    {
        if (Notice.IsShown)
            Notice.Close();
        else if (ActiveBackdrop)
            CloseOptionalOverlay();
        else if (navigationStack.Count > 0 && !ModeIsStage)
            GoBack();
    }

    private void GoBack()
    {
        // A creation or an entry that is under way ends by opening its screen, over whatever is shown by then.
        if (IsLoadingNewCharacter || IsLoadingNewModel || (ModeIsStudioSelection && Studio.IsEntering))
            return;

        if (mode is not (Mode.ClothingEdition or Mode.ModelPresetsSelection))
            PopMode();
        else
            ModelEditor?.Leave();
    }

    private void ReturnTo(Mode root)
    {
        WentBack = navigationStack.Count > 0;
        navigationStack.Clear();
        Mode = root;
    }

    private void LeaveMode()
    {
        if (ModeIsAnnouncement)
            Announcement.ClearNewArticleFlags();

        if (ModeIsStudioSelection)
            Studio.IsShowingWorldDownloadError = false;

        if (ModeIsAnnouncement || ModeIsQuality)
            SaveState(skipThumbnails: true);
    }

    private void EnterMode()
    {
        switch (mode)
        {
            case Mode.Welcome:
                Logout();
                ShowPreview(false);
                EnsureThumbnails(forceReload: false);
                break;
            case Mode.CharacterSelection or Mode.CharacterTypeSelection or Mode.ModelSelection:
                model.EnsurePresetPreview();
                ShowPreview(false);
                EnsureThumbnails(forceReload: false);
                break;
            case Mode.Home:
                LoadValidCharacter();
                model.EnsurePresetPreview();
                ShowPreview(true);
                EnsureThumbnails(forceReload: false);
                HomeStudioActionButtonTutorial.UpdateOverlay();
                UpdateFirstCharacterCreationDialog();
                UpdatePrivacyPolicyConfirmation();
                TakeMissingPortrait();
                break;
            case var _ when IsEditing:
                model.EnsurePresetPreview();
                ShowPreview(true);
                break;
            default:
                ShowPreview(false);
                DestroyThumbnails();
                break;
        }
    }
}
