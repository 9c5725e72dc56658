/*
 * Turns bindings and actions into the dialogs that DialogOf hands out. Except for Prompt, the
 * forms go through Closable, which sets the title and sends a close request to OnCloseOverlay.
 * They differ in who clears the overlay after a confirmation: Deletion and Renaming call Close
 * themselves, while Prompt, Question and Naming leave it to the actions they are given.
 */
namespace Kelvo.Main.View;

// The few forms that the dialogs take. The steps of a button run in the order in which they are given.
public sealed partial class MainTransform
{
    /// <summary>A message whose only way on is its "OK".</summary>
    private static AlertPrimaryDialogTransform Prompt(Binding description, params Action[] steps) => new()
    {
        ShowCloseButton = false, [MessageDialogTransform.DescriptionProperty] = description, OnClose = { InTurn(steps) },
    };

    /// <summary>
    /// A step that throws keeps the later ones from running, so the place of Close in the list
    /// decides whether the dialog goes away after a failure.
    /// </summary>
    private static Action InTurn(Action[] steps) => () => Array.ForEach(steps, step => step());

    private AlertDialogTransform Alert(Binding title, Binding description) =>
        Closable(title, new AlertDialogTransform { [MessageDialogTransform.DescriptionProperty] = description });

    private PrimaryConfirmationDialogTransform Question(
        Binding title, Binding description, Alignment alignment, Binding answer, params Action[] steps) =>
        Closable(title, new PrimaryConfirmationDialogTransform
        {
            Alignment = alignment, OnConfirm = { InTurn(steps) },
            [MessageDialogTransform.DescriptionProperty] = description,
            [ConfirmationDialogTransform.ConfirmationTextProperty] = answer,
        });

    private DangerConfirmationDialogTransform Deletion(Binding title, Binding? description, Action delete)
    {
        // Close comes after delete, so the dialog stays if delete throws.
        var dialog = new DangerConfirmationDialogTransform
        {
            Alignment = Alignment.MiddleCenter, OnConfirm = { InTurn([delete, Close]) },
            [ConfirmationDialogTransform.ConfirmationTextProperty] = Bind(main => main.Messages.Common.Delete),
        };
        // Without a description the message area is hidden, as for the deletion of a model, which
        // has just a title.
        if (description is null)
            dialog.HideMessage();
        else
            dialog[MessageDialogTransform.DescriptionProperty] = description;

        return Closable(title, dialog);
    }

    /// <summary>It is <paramref name="save"/> that closes the dialog, and only when it has succeeded.</summary>
    private InputFieldDialogTransform Naming(Binding title, Binding description, Action<string> save)
    {
        var dialog = NameField(title, Words(texts => texts.Naming.ConfirmationText), save);
        // Still being in editing after the confirmation counts as a failed save, so save has to
        // end the editing when it succeeds.
        dialog.HasConfirmationFailed = () => Model.IsEditing;
        dialog[InputFieldDialogTransform.PlaceholderProperty] = Words(texts => texts.Naming.Placeholder);
        dialog.Content.Children.Add(
            new Label(description, 6, new TextMediumEmphasis { Destination = GrayWhite }) { Alignment = Alignment.MiddleCenter });
        return dialog;
    }

    private InputFieldDialogTransform Renaming(Binding title, Action<string> rename) =>
        NameField(title, Bind(main => main.Messages.Common.Save), name =>
        {
            // Unlike Naming, this closes as soon as rename returns, without asking whether it
            // worked.
            rename(name);
            Close();
        });

    /// <summary>
    /// The name is trimmed before it is passed on: " Mia " arrives as "Mia". Trimming would turn a
    /// name of spaces into an empty one, which is why whitespace alone is not allowed.
    /// </summary>
    private InputFieldDialogTransform NameField(Binding title, Binding answer, Action<string> confirm) =>
        Closable(title, new InputFieldDialogTransform
        {
            AllowWhitespaceOnly = false, OnConfirm = { name => confirm(name.Trim()) },
            [InputFieldDialogTransform.ConfirmationTextProperty] = answer,
        });

    private TitledClosableDialogTransform UpdateRequired() => Closable(
        Words(texts => texts.UpdateRequiredMessage.Title),
        new TitledClosableDialogTransform
        {
            Children =
            {
                DialogParts.Column(
                    top: 4, bottom: 9, spacing: 7,
                    DialogParts.Paragraph(Words(texts => texts.UpdateRequiredMessage.Description), 7, Alignment.UpperLeft),
                    new PrimaryTextButtonTransform { Name = "OK", Text = "OK", OnClick = { Model.OpenAppStore } }),
            },
        });

    private TDialog Closable<TDialog>(Binding title, TDialog dialog) where TDialog : TitledClosableDialogTransform
    {
        dialog[TitledClosableDialogTransform.TitleProperty] = title;
        // The listener is added to OnClose, not put in place of others, and it goes through
        // OnCloseOverlay so that a close request meets the same rules as a click on the backdrop.
        dialog.OnClose.AddListener(OnCloseOverlay);
        return dialog;
    }
}
