/*
 * Lays out the frame that all sheets share and binds it to a SheetViewModel, whose Move drives the
 * opacity and scale seen here. The caller supplies only the body and whether confirming is
 * dangerous. Both buttons go through WhileOpen to the model.
 */
namespace Kelvo.Sheets;

/// <summary>One sheet: it dims the window, and shows a card with title, description, a body of its own and two buttons.</summary>
public sealed class SheetTransform : Page<SheetViewModel>
{
    /// <summary>
    /// An alpha of 102 out of 255 dims by 40 percent.
    /// </summary>
    private static readonly Color Dimming = new Color32(11, 37, 64, 102);

    /// <summary>
    /// A null body adds nothing between heading and buttons. The danger flag changes the look of
    /// Confirm and moves the first focus to Cancel.
    /// </summary>
    public SheetTransform(Element? body, bool isDangerous = false)
    {
        X = Fill();
        Y = Fill();
        // The group fades dimming and card together. It stops blocking clicks as soon as the sheet
        // is closed, so the program below can be used during the fade. The card has a fixed width,
        // and its height follows its content.
        Build(
            new Image { Color = Dimming },
            new ComponentNode<UI.KeyBlocker>(),
            new CanvasGroup
            {
                [CanvasGroup.AlphaProperty] = Bind(sheet => sheet.Opacity),
                [CanvasGroup.BlocksRaycastsProperty] = Bind(sheet => sheet.IsOpen),
            },
            new Element
            {
                Name = "Card", X = Fixed(158), Y = Fixed(0), [LocalScaleProperty] = Bind(sheet => sheet.Scale),
                Children =
                {
                    new ContentSizeFitter { Vertical = ContentFit.Preferred },
                    new VerticalLayoutGroup { Padding = new(Left: 12, Right: 12, Top: 12, Bottom: 12), Spacing = 12 },
                    new CornerRadius { Radius = 8 },
                    Shadows.High(),
                    Heading(),
                    body is null ? [] : new MarkupNode[] { body },
                    Buttons(isDangerous),
                },
            });
    }

    /// <summary>
    /// Rich text is off because addresses and other outside text pass through here and must show as
    /// written.
    /// </summary>
    internal static Element Paragraph(Binding text, int size, Color color, Binding? font = null) =>
        new() { Children = { new Label(text, size, color, font) { IsRich = false } } };

    private static Element Heading() => new()
    {
        Children =
        {
            new VerticalLayoutGroup { Spacing = 4 },
            Paragraph(Bind(sheet => sheet.Title), 9, Gray90, Fonts.Bold),
            Paragraph(Bind(sheet => sheet.Description), 6, Gray60),
        },
    };

    /// <summary>
    /// A dangerous sheet starts with the focus on Cancel, so that a hasty key press does not
    /// confirm. Confirm can be used only while the model's CanConfirm holds, which the sheets
    /// announce when it changes.
    /// </summary>
    private Element Buttons(bool isDangerous) => new()
    {
        Children =
        {
            new HorizontalLayoutGroup { Spacing = 4 },
            new DefaultTextButtonTransform
            {
                Name = "Cancel", OnClick = { () => WhileOpen(Model.Cancel) }, IsFirstFocus = isDangerous,
                [TextButtonTransform.TextProperty] = Bind(sheet => sheet.CancelText),
            },
            new TextButtonTransform
            {
                Name = "Confirm", OnClick = { () => WhileOpen(Model.Confirm) },
                [AnimatedButtonTransform.InteractableProperty] = Bind(sheet => sheet.CanConfirm),
                [AnimatedButtonTransform.RuntimeAnimatorControllerProperty] = isDangerous
                    ? Bind(sheet => sheet.Resources.DangerButtonRuntimeAnimatorController)
                    : Bind(sheet => sheet.Resources.PrimaryButtonRuntimeAnimatorController),
                Children = { TextButtonTransform.LabelOf(Bind(sheet => sheet.ConfirmationText), GrayWhite) },
            },
        },
    };

    /// <summary>The keyboard can still reach a button while the sheet fades out.</summary>
    private void WhileOpen(Action action)
    {
        // IsOpen turns false before the fade begins. Without this check a second press on Cancel
        // in that time would run the request's OnCancel twice.
        if (Model.IsOpen)
            action();
    }
}
