/*
 * Binds layers to the view model, which decides by Mode, ActiveOverlay and a few flags what is
 * visible. ScreenOf and DialogOf turn a mode or an overlay into a layer, and MotionOf picks the
 * movement between screens. Views do not call each other to navigate: a button changes the view
 * model, and the bound switches follow. Requests to dismiss an overlay, from the backdrop or from
 * a dialog, meet in OnCloseOverlay, which may refuse them.
 */
namespace Kelvo.Main.View;

/// <summary>
/// The root view: it holds every screen and overlay, and the character behind them. A screen or an overlay is made when it is
/// first shown, and is named after its <see cref="Mode"/> or <see cref="Overlay"/>.
/// </summary>
public sealed partial class MainTransform : Page<MainViewModel>
{
    public MainTransform() => Build(
        new AnimatorNode
        {
            [AnimatorNode.BodyProperty] = Bind(main => main.OverlayAnimator),
            [AnimatorNode.ControllerProperty] = Bind(main => main.Resources.OverlayAnimatorController),
        },
        new DimensionChangeEventEmitterNode { OnDimensionChange = { rect => Model.SetScreenHeight(rect.Size.Y) } },
        new LayerSwitch<Mode>(ScreenOf, MotionOf)
        {
            Name = "Screens", [LayerSwitch<Mode>.CurrentProperty] = Bind(main => main.Mode),
        },
        new Layer(Backdrop)
        {
            Name = "Backdrop", Motion = Motion.Dimming, [Layer.IsShownProperty] = Bind(main => main.ActiveBackdrop),
        },
        new Layer(() => new ShareTransform())
        {
            Name = "Share", Motion = Motion.Slide, [Layer.IsShownProperty] = Bind(main => main.ActiveShare),
        },
        new Layer(() => new SideDrawerTransform())
        {
            Name = "Drawer", X = Fixed(SideDrawerTransform.Width, anchor: 0, pivot: 1), Motion = Motion.Slide,
            [Layer.IsShownProperty] = Bind(main => main.ActiveDrawer),
        },
        new LayerSwitch<Overlay>(overlay => DialogOf(overlay) is { } dialog ? new Layer(() => dialog) : null, _ => Motion.Dialog)
        {
            // DialogOf runs once for each layer asked for: its result is tested for null, and the
            // layer's factory then hands over that same instance instead of building a second one.
            Name = "Dialogs", [LayerSwitch<Overlay>.CurrentProperty] = Bind(main => main.ActiveOverlay),
        },
        MessageTransform.UploadBanner(),
        new CurrentModelTransform { [IsActiveProperty] = Bind(main => main.IsCurrentModelActive) },
        new Element { Name = "VrmCreator", Children = { new VrmCreatorNode() } },
        new NoticeTransform { [BindingContextProperty] = Bind(main => main.Notice) },
        new Sheets.DeviceSheetsTransform { [BindingContextProperty] = Bind(main => main.DeviceSheets) },
        MessageTransform.Toast());

    /// <summary>
    /// The choice between WhitePage and OverScene decides whether the character behind the screens
    /// can be seen. A mode that is not listed gives null and therefore no layer, so a new mode
    /// needs a line here.
    /// </summary>
    private static Layer? ScreenOf(Mode mode) => mode switch
    {
        Mode.Splash => OverScene<SplashTransform>(),
        Mode.Welcome => OverScene<WelcomeTransform>(),
        Mode.Accounts => WhitePage<AccountsTransform>(),
        Mode.CharacterSelection => WhitePage<CharacterSelectorTransform>(),
        Mode.CharacterTypeSelection => WhitePage<CharacterTypeSelectorTransform>(),
        Mode.ModelSelection => WhitePage<ModelSelectorTransform>(),
        Mode.Settings => WhitePage<SettingsTransform>(),
        Mode.Quality => WhitePage<QualityTransform>(),
        Mode.About => WhitePage<AboutTransform>(),
        Mode.Licenses => WhitePage<LicensesTransform>(),
        Mode.Announcement => WhitePage<AnnouncementTransform>(),
        Mode.ShareVRMUpload => WhitePage<ShareVRMUploadTransform>(),
        Mode.StudioSelection => WhitePage<Studio.StudioSelectorTransform>(),
        Mode.Home => OverScene<HomeTransform>(),
        Mode.ModelPresetsSelection => OverScene<ModelPresetsSelectorTransform>(),
        Mode.ClothingEdition => OverScene<ClothingEditorTransform>(),
        Mode.ModelConfiguration => OverScene<ModelConfiguratorTransform>(),
        Mode.EyeColorSetCollectionConfiguration => OverScene<EyeColorSetCollectionConfiguratorTransform>(),
        Mode.ColorPicker => OverScene<ColorPickerTransform>(),
        Mode.Stage => OverScene<Studio.Stage.StageTransform>(),
        _ => null,
    };

    /// <summary>
    /// The white ground covers the scene, which suits lists and settings.
    /// </summary>
    private static Layer WhitePage<TScreen>() where TScreen : Element, new() =>
        new(Filling<TScreen>) { Ground = new Image { Color = White } };

    /// <summary>
    /// Without a ground the scene stays visible around the controls of the screen.
    /// </summary>
    private static Layer OverScene<TScreen>() where TScreen : Element, new() => new(Filling<TScreen>);

    private static Element Filling<TScreen>() where TScreen : Element, new()
    {
        var screen = new TScreen();
        // An extent that the screen has set in its own constructor is kept, and just a missing one
        // is filled.
        screen.X ??= Fill();
        screen.Y ??= Fill();
        return screen;
    }

    /// <summary>The first two screens share one dark sky, which a fade would make flash.</summary>
    private Motion MotionOf(Mode mode) =>
        mode is Mode.Splash or Mode.Welcome ? Motion.Cut : Model.WentBack ? Motion.PreviousPage : Motion.NextPage;

    private Element Backdrop() => new()
    {
        X = Fill(), Y = Fill(),
        Children =
        {
            new EventTrigger { OnPointerClick = { OnClickBackdrop } },
            new Image { Color = new Color(0, 0, 0, 0.3f) },
            new ComponentNode<UI.KeyBlocker>(),
        },
    };

    /// <summary>The second click of a double click was meant for the button that opened the overlay.</summary>
    private void OnClickBackdrop(Engine.UI.PointerEvent pointer)
    {
        if (pointer.ClickCount == 1)
            OnCloseOverlay();
    }

    /// <summary>
    /// Serves the backdrop and the OnClose of dialogs. Button steps that have already done their
    /// work call Close instead, and so pass by the rules below.
    /// </summary>
    private void OnCloseOverlay()
    {
        // The condition after "when" belongs to the second label alone. The bundle overlays
        // therefore refuse to close in any case, while the two privacy overlays refuse just while
        // there is a user who has not agreed. With no user the pattern does not match, and they
        // close.
        switch (Model.ActiveOverlay)
        {
            case Overlay.BundleDownloadConfirmation or Overlay.BundleDownloadProgress or Overlay.BundleDownloadRetry:
            case Overlay.PrivacyPolicyConfirmation or Overlay.RetryFetchPrivacyPolicyUpdateText
                when Model.User is { IsAgreePrivacyPolicy: false }:
                return;
            // Dismissing one of these means turning the invitation down, so it is dropped and does
            // not stay pending.
            case Overlay.WorldInvitationConfirmation or Overlay.UpdateApplicationConfirmation or Overlay.UpdateAssetBundle:
                Model.Studio.ClearInvitation();
                break;
        }

        Close();
    }

    /// <summary>
    /// Clears the overlay alone: the mode, the drawer and the share panel have properties of their
    /// own.
    /// </summary>
    private void Close() => Model.ActiveOverlay = Overlay.None;
}
