/*
 * Assembles the stage's screen once, in the constructor: the binding to the loading state, the
 * camera's picture as the root's own nodes, then the layers from the lowest to the topmost. From
 * then on the bindings show and hide the layers as the stage's view model announces changes, and
 * gestures and clicks go back to it through Stage.
 */
using Kelvo.Main.Studio.Model.View;
using Kelvo.Main.Studio.Popup.View;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.World.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>
/// The screen of every stage: the camera's picture, and all that lies over it. The order of the layers matters: the loading
/// overlay hides the dialogs before it, but not a critical error.
/// </summary>
public sealed partial class StageTransform : Page<MainViewModel>
{
    public StageTransform()
    {
        X = Fill(pivot: 0);
        Y = Fill(pivot: 0);
        // The property starts as true and the picture disabled, so nothing of the camera shows
        // until the stage has loaded. Each change also closes the drawers, through
        // OnLoadingChanged.
        this[IsBeingLoadedProperty] = OfStage(stage => stage.IsBeingLoaded);
        Build(CameraPicture());
        Build(
            new SpotArea { [SpotArea.RoomProperty] = Bind(freeMiddle, element => element.Body) },
            While(stage => stage.ModeIsPhoto, new PhotoBarsTransform()),
            Tutorial(),
            While(stage => stage.IsValidTargetInteraction, new InteractionButtonTransform()),
            While(stage => stage.ShowPopupPanel, new PopupTransform()),
            While(stage => stage.IsValidFactorySpot, new FactoryCardTransform()),
            new SpeechBubblesTransform(),
            While(stage => stage.ControllerUIIsVisible, new AnnouncementLineTransform()),
            CornerButtons(),
            While(stage => stage.ControllerUIIsVisible, ControllerArea()),
            While(stage => stage.PromptScan, new ScanPromptTransform()),
            PlayerInfoDrawerArea(),
            SideDrawerArea(),
            While(stage => stage.ModeIsPhotoPreview, Covering(new PhotoPreviewTransform())),
            While(stage => stage.ModeIsPhotoUploadKelvoHub, Covering(new UploadKelvoHubTransform())),
            Backdrop(),
            ShareDialog(),
            ReconnectDialog(),
            ExitDialog(),
            While(stage => stage.IsBeingLoaded, Covering(new ProgressTransform { X = Fill(), Y = Fill() })),
            CriticalErrorDialog(),
            UploadCompleteDialog(),
            While(stage => stage.ShowTermsOfUseConfirmation, new TermsOfUseDialogTransform()));
    }

    /// <summary>
    /// Looked up at each use. The dialogs and the picture read it only inside lambdas, so not while
    /// the constructor runs.
    /// </summary>
    private StageViewModel Stage => Model.Studio.Stage;
}
