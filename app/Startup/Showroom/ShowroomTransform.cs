using Kelvo.Engine;
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using Kelvo.View;
using static Kelvo.Engine.Markup.AxisLayout;
using static Kelvo.Engine.Markup.Binding;

namespace Kelvo.Main.Showroom;

/// <summary>
/// The showroom's page: the character, the gestures that move the camera, and what is seen while she is not there.
/// </summary>
public sealed class ShowroomTransform : Element
{
    public ShowroomTransform()
    {
        (X, Y) = (Fill(), Fill());
        Build(
            new Image { Color = Color.Clear },
            new View.DimensionChangeEventEmitter { OnDimensionChange = { rect => Model.SetHeight(rect.Size.Y) } },
            new Touch.View.TransformGesture
            {
                OnSetDelta = { delta => Model.Camera.HandleDelta(delta) },
                OnSetPan = { delta => Model.Camera.HandlePan(delta) },
                OnSetPinch = { pinch => Model.Zoom(pinch) },
            },
            new KelvoCoreModelTransform
            {
                Rotation = MathUtil.Euler(0, 180, 0),
                [KelvoCoreModelTransform.ModelAnimatorControllerProperty] =
                    Bind<ViewModel>(model => model.Resources.KelvoCoreF00AnimatorController),
                [KelvoCoreModelTransform.KelvoCoreShaderLibraryProperty] =
                    Bind<ViewModel>(model => model.Resources.KelvoCoreShaderLibrary),
                [KelvoCoreModelTransform.KelvoCoreContextProperty] = Bind<ShowroomViewModel>(model => model.Character),
                OnCreateModel = { () => Model.OnCharacterShown() },
            },
            new LoadingIndicatorTransform { [IsActiveProperty] = Bind<ShowroomViewModel>(model => model.IsLoading) },
            new PrimaryConfirmationDialogTransform
            {
                ShowCloseButton = false, Alignment = Alignment.MiddleCenter,
                [IsActiveProperty] = Bind<ShowroomViewModel>(model => model.HasFailed),
                [TitledClosableDialogTransform.TitleProperty] =
                    Bind<ViewModel>(model => model.Messages.Main.MainViewModel.LoadModelFailed.Toast),
                [MessageDialogTransform.DescriptionProperty] = Bind<ShowroomViewModel>(model => model.Failure),
                [ConfirmationDialogTransform.ConfirmationTextProperty] =
                    Bind<ViewModel>(model => model.Messages.Common.TransmissionRetry),
                OnConfirm = { () => Model.Load() },
                OnClose = { () => Engine.Hosting.WindowHost.Current?.Quit() },
            });
    }

    private ShowroomViewModel Model => (ShowroomViewModel)BindingContext!;
}
