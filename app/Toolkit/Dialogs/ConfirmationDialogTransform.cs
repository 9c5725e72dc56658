using Kelvo.Engine.Animation;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.ConfirmationDialogTransform>;

namespace Kelvo.View;

/// <summary>A question with a confirm button above a Cancel button; the variants give the confirm button its colours.</summary>
public class ConfirmationDialogTransform : MessageDialogTransform
{
    public static readonly BindableProperty<string?> ConfirmationTextProperty = Declare<string?>(nameof(ConfirmationText));
    public static readonly BindableProperty<Alignment> AlignmentProperty =
        Declare<Alignment>(nameof(Alignment), Alignment.UpperLeft);
    public static readonly BindableProperty<AnimatorController?> RuntimeAnimatorControllerProperty =
        Declare<AnimatorController?>(nameof(RuntimeAnimatorController));

    public ConfirmationDialogTransform()
    {
        Message[Text.AlignmentProperty] = Bind(this, dialog => dialog.Alignment);

        // So that a hasty Enter changes nothing.
        var cancel = CancelButton();
        cancel.IsFirstFocus = true;
        Build(ButtonRow(
            new TextButtonTransform
            {
                Name = "Confirm", OnClick = { OnConfirm },
                [TextButtonTransform.RuntimeAnimatorControllerProperty] = Bind(this, dialog => dialog.RuntimeAnimatorController),
                Children = { TextButtonTransform.LabelOf(Bind(this, dialog => dialog.ConfirmationText), GrayWhite) },
            },
            cancel));
    }

    public Signal OnConfirm { get; } = new();

    public string? ConfirmationText
    {
        get => GetValue(ConfirmationTextProperty);
        set => SetValue(ConfirmationTextProperty, value);
    }

    /// <summary>How the message is aligned.</summary>
    public Alignment Alignment { get => GetValue(AlignmentProperty); set => SetValue(AlignmentProperty, value); }

    /// <summary>The controller of the confirm button, whose label is white.</summary>
    public AnimatorController? RuntimeAnimatorController
    {
        get => GetValue(RuntimeAnimatorControllerProperty);
        set => SetValue(RuntimeAnimatorControllerProperty, value);
    }
}

/// <summary>Asks before something is lost, with a red button.</summary>
public class DangerConfirmationDialogTransform : ConfirmationDialogTransform
{
    public DangerConfirmationDialogTransform() =>
        this[RuntimeAnimatorControllerProperty] = Bind<ViewModel>(model => model.Resources.DangerButtonRuntimeAnimatorController);
}

/// <summary>Asks with a blue button.</summary>
public class PrimaryConfirmationDialogTransform : ConfirmationDialogTransform
{
    public PrimaryConfirmationDialogTransform() =>
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.PrimaryButtonRuntimeAnimatorController);
}
