/*
 * Builds both layouts once and lets the shape of the safe area decide which is active, so a window
 * that turns while open only swaps them. Both bind to the same terms on the stage: the conditions
 * fill the rows, and AcceptCheckBoxIsOn serves the tick box and the Use button alike, so a tick
 * carries over from one layout to the other. Clicks pass through the page's handlers to the view
 * model, which hands them to its callbacks; nothing here hides the window itself.
 */
namespace Kelvo.Main.Studio.Model.View;

/// <summary>
/// Shows the conditions of another user's model, and lets it be used once the box is ticked. A tall window gets one column,
/// a wide one the conditions beside the answer.
/// </summary>
public sealed class TermsOfUseDialogTransform : Page<MainViewModel>
{
    /// <summary>
    /// Shared by the button's square and the tall layout's title row, which must change together:
    /// the button lies 1 below the upper edge and is 21 high, so a row of 21 + 1 = 22 ends level
    /// with it.
    /// </summary>
    private const float CloseSize = 21;

    public TermsOfUseDialogTransform() => Build(
        new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
        new LayoutElement { IgnoreLayout = true },
        new VerticalLayoutGroup(),
        new CornerRadius { Radius = 4 },
        Shadows.High(),
        Tall(),
        Wide(),
        Close());

    /// <summary>
    /// Looked up again at each click, so a click reaches the terms now on the stage, and does
    /// nothing when there are none.
    /// </summary>
    private TermsOfUseViewModel? Terms => Model.Studio.Stage.TermsOfUse;

    /// <summary>
    /// The tick is not looked at here or in the view model; the Use button's interactable binding
    /// is what holds a click back until the box is ticked.
    /// </summary>
    public void OnClickAccept() => Terms?.OnAccept();

    public void OnClickCancel() => Terms?.OnCancel();

    public void OnClickClose() => Terms?.OnClose();

    private static Element Box(params MarkupNode[] nodes) => new() { Children = { nodes } };

    private static Label Title(Alignment alignment) =>
        new(Bind(main => main.Messages.Main.Studio.Model.View.TermsOfUseDialogTransform.Title), 8, Gray90, Fonts.Bold)
        {
            Alignment = alignment,
        };

    /// <summary>
    /// The template's bindings read from one item, while the list's own binding reads from the
    /// page's model. Items is filled once for each view model, so new rows come with a new
    /// TermsOfUse.
    /// </summary>
    private static Element Rows(Padding padding) => new()
    {
        Name = "Conditions",
        ItemTemplate = new DataTemplate(static () => new TermsOfUseItemTransform
        {
            [TermsOfUseItemTransform.TermsProperty] = Bind<TermsOfUseItemViewModel>(item => item.Terms),
            [TermsOfUseItemTransform.LicenseProperty] = Bind<TermsOfUseItemViewModel>(item => item.License),
            [TermsOfUseItemTransform.TypeProperty] = Bind<TermsOfUseItemViewModel>(item => item.Type),
        }),
        [ItemsSourceProperty] = Bind(main => main.Studio.Stage.TermsOfUse!.Items),
        Children = { new VerticalLayoutGroup { Padding = padding, Spacing = 2.5f } },
    };

    private static Element Agreement(Padding padding) => Box(
        new HorizontalLayoutGroup { Padding = padding, ExpandsHeight = false },
        new CheckBoxTransform
        {
            Name = "Agreement",
            [CheckBoxTransform.IsOnProperty] = Bind(main => main.Studio.Stage.TermsOfUse!.AcceptCheckBoxIsOn),
            Children =
            {
                Box(new Label(Bind(main => main.Messages.Main.Studio.Model.View.TermsOfUseDialogTransform.Agreement), 6, Gray60)),
            },
        });

    /// <summary>
    /// The children stand from top to bottom. The conditions get 141 - 10 - 10 = 121 of the width.
    /// </summary>
    private Element Tall() => new()
    {
        Name = "Tall", [IsActiveProperty] = Bind(main => main.SafeAreaIsTall),
        Children =
        {
            new LayoutElement { PreferredWidth = 141 },
            new VerticalLayoutGroup { PaddingBottom = 10 },
            Box(new LayoutElement { PreferredHeight = CloseSize + 1 }, Title(Alignment.MiddleCenter)),
            Rows(new(Left: 10, Right: 10, Top: 4)),
            Agreement(new(Left: 12, Right: 10, Top: 9, Bottom: 7)),
            Box(new LayoutElement { PreferredHeight = 0.44f }, new Image { Color = Gray20 }),
            Buttons(new(Left: 10, Right: 10, Top: 10)),
        },
    };

    /// <summary>
    /// Padding takes 20 of the 233, and the columns ask for 109 + 92 = 201 of the remaining 213.
    /// Widening a column by more than 12 therefore needs a wider window.
    /// </summary>
    private Element Wide() => new()
    {
        Name = "Wide", [IsActiveProperty] = Bind(main => main.SafeAreaIsWide),
        Children =
        {
            new LayoutElement { PreferredWidth = 233 },
            new HorizontalLayoutGroup { Padding = new(10, 10, 10, 10) },
            Box(
                new LayoutElement { PreferredWidth = 109 },
                new VerticalLayoutGroup { Spacing = 6, ExpandsHeight = false },
                Box(Title(Alignment.UpperLeft)),
                Rows(default)),
            Box(
                new LayoutElement { PreferredWidth = 92 },
                new VerticalLayoutGroup { ChildAlignment = Alignment.LowerLeft, ExpandsHeight = false },
                Agreement(new(Left: 3, Top: 2, Bottom: 11)),
                Buttons(default)),
        },
    };

    /// <summary>
    /// Made anew for each layout, as an element has one parent. Cancel has no interactable binding,
    /// so refusing does not depend on the tick.
    /// </summary>
    private Element Buttons(Padding padding) => Box(
        new VerticalLayoutGroup { Padding = padding, ChildAlignment = Alignment.UpperCenter, ExpandsHeight = false },
        new PrimaryTextButtonTransform
        {
            Name = "Use", OnClick = { OnClickAccept },
            [TextButtonTransform.TextProperty] = Bind(main => main.Messages.Common.Use),
            [AnimatedButtonTransform.InteractableProperty] = Bind(main => main.Studio.Stage.TermsOfUse!.AcceptCheckBoxIsOn),
        },
        new DefaultTextButtonTransform
        {
            Name = "Cancel", OnClick = { OnClickCancel },
            [TextButtonTransform.TextProperty] = Bind(main => main.Messages.Common.Cancel),
        });

    /// <summary>Lies in the upper right corner, over either layout.</summary>
    private Element Close() => new()
    {
        X = Fixed(CloseSize, anchor: 1, position: -1, pivot: 1), Y = Fixed(CloseSize, anchor: 1, position: -1, pivot: 1),
        Children = { new LayoutElement { IgnoreLayout = true }, IconButtons.Plain("Close", Glyphs.Close, OnClickClose) },
    };
}
