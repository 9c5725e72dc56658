/*
 * Builds the sheet that slides a list of choices over the upload form, once for events and once
 * for age limits, with the row type as the type parameter. The caller owns the state: one binding
 * decides whether the sheet is active, another supplies the choices, and the sheet itself only
 * calls the close action. Cancel and the backdrop share that action, so both ways out behave
 * alike.
 */
namespace Kelvo.Main.View.Studio.Stage;

// The sheets that offer the events and the age limits.
public sealed partial class UploadKelvoHubTransform
{
    /// <summary>Rows at the bottom of the window, as wide as the form. More of them than fit can be scrolled.</summary>
    private static Element Sheet<TRow>(string name, Binding isOpen, Binding choices, Action close) where TRow : Element, new()
    {
        // Created first because the content below binds its body to this very instance, which is
        // how the scrolling gets hold of what it moves.
        var scroll = new ScrollRect { Horizontal = false, Movement = ScrollMovement.Clamped };
        // The safe area pads the column inside the white image, so Cancel stays clear of the
        // screen's edge while the white still reaches it.
        var rows = new Element
        {
            Name = "Rows",
            Children =
            {
                new LayoutElement { PreferredWidth = ListWidth, FlexibleWidth = 0 },
                new VerticalLayoutGroup { [VerticalLayoutGroup.PaddingBottomProperty] = Bind(main => main.SafeArea.Y) },
                new Image { Color = GrayWhite },
                ListRows.Of<TRow>(choices),
                new SettingsActionSheetCancelButtonTransform
                {
                    Name = "Cancel", OnClick = { close },
                    [SettingsRowTransform.LabelProperty] = Bind(main => main.Messages.Common.Cancel),
                },
            },
        };
        // Anchor and pivot 0 hold the bottom edge in place, and the fitter replaces the height of
        // 0 with the preferred one, so more rows make the sheet grow upwards.
        var content = new Element
        {
            X = Fill(), Y = Fixed(0, anchor: 0, pivot: 0), [BodyProperty] = Bind(scroll, node => node.Content),
            Children =
            {
                new VerticalLayoutGroup { ChildAlignment = Alignment.LowerCenter, ExpandsWidth = false },
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                rows,
            },
        };
        // The backdrop stands before the content among the children, so that the rows lie over the
        // dimming and take their own clicks.
        return new Element
        {
            Name = name, X = Fill(), Y = Fill(), [IsActiveProperty] = isOpen,
            Children =
            {
                scroll,
                new Element
                {
                    Name = "Backdrop", X = Fill(), Y = Fill(),
                    Children =
                    {
                        new Image { Color = new BlackFade60() },
                        new Button { Transition = ControlTransition.None, OnClick = { close } },
                    },
                },
                content,
            },
        };
    }
}
