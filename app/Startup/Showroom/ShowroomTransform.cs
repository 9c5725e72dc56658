/*
 * Binds the showroom's page to ShowroomViewModel in both directions: size changes, gestures and
 * dialog buttons call into the model, while its character, loading and failure states come back
 * through bindings. The constructor runs before Showroom assigns BindingContext, so each handler
 * is a lambda that reads Model only when it fires.
 */
namespace Kelvo.Main.Showroom;

/// <summary>
/// The showroom's page: the character, the gestures that move the camera, and what is seen while she is not there.
/// </summary>
public sealed class ShowroomTransform : Page<ShowroomViewModel>
{
    public ShowroomTransform()
    {
        X = Fill();
        Y = Fill();
        // The loading indicator goes by one of two ways: OnCreateModel reports that the character
        // is there, or a failed load clears IsLoading in the model. Confirming the dialog runs
        // Load again, which clears Failure first, so HasFailed turns false and hides the dialog
        // while IsLoading brings the indicator back.
        Build(
            new Image { Color = Color.Clear },
            new DimensionChangeEventEmitterNode { OnDimensionChange = { rect => Model.SetHeight(rect.Size.Y) } },
            new TransformGestureNode
            {
                OnSetDelta = { delta => Model.Camera.HandleDelta(delta) },
                OnSetPan = { delta => Model.Camera.HandlePan(delta) },
                OnSetPinch = { pinch => Model.Zoom(pinch) },
            },
            new KelvoCoreModelTransform
            {
                Rotation = MathUtil.Euler(0, 180, 0),
                [KelvoCoreModelTransform.ModelAnimatorControllerProperty] =
                    Bind(model => model.Resources.KelvoCoreF00AnimatorController),
                [KelvoCoreModelTransform.KelvoCoreShaderLibraryProperty] =
                    Bind(model => model.Resources.KelvoCoreShaderLibrary),
                [KelvoCoreModelTransform.KelvoCoreContextProperty] = Bind(model => model.Character),
                OnCreateModel = { () => Model.OnCharacterShown() },
            },
            new LoadingIndicatorTransform { [IsActiveProperty] = Bind(model => model.IsLoading) },
            new PrimaryConfirmationDialogTransform
            {
                ShowCloseButton = false, Alignment = Alignment.MiddleCenter,
                [IsActiveProperty] = Bind(model => model.HasFailed),
                [TitledClosableDialogTransform.TitleProperty] =
                    Bind(model => model.Messages.Main.MainViewModel.LoadModelFailed.Toast),
                [MessageDialogTransform.DescriptionProperty] = Bind(model => model.Failure),
                [ConfirmationDialogTransform.ConfirmationTextProperty] =
                    Bind(model => model.Messages.Common.TransmissionRetry),
                OnConfirm = { () => Model.Load() },
                OnClose = { () => Engine.Hosting.WindowHost.Current?.Quit() },
            });
    }
}
