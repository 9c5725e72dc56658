/*
 * Builds the drawer as a white column: a header with the user's picture and name, then one row per
 * destination. Texts, picture and top padding are bound to the main view model and follow its
 * changes. The rows read Model only when pressed, because the constructor runs before a context
 * can be set on the page.
 */
namespace Kelvo.Main.View;

/// <summary>The menu at the window's left edge: who is signed in, and the ways to settings, information and help.</summary>
public sealed class SideDrawerTransform : Page<MainViewModel>
{
    public const float Width = 114;

    private const float Margin = 7, PictureSide = 22;

    public SideDrawerTransform()
    {
        X = Fill();
        Y = Fill();
        Build(
            new Image { Color = White },
            Shadows.High(),
            new VerticalLayoutGroup { ExpandsHeight = false },
            Header(),
            Row("Settings", Bind(main => main.Messages.Common.Settings), () => Model.PushMode(Mode.Settings)),
            Row("About", Bind(main => main.Messages.Common.About), () => Model.PushMode(Mode.About)),
            Row("Help", Bind(main => main.Messages.Main.View.MainTransform.Help), () => Model.ShowHelp()));
    }

    /// <summary>
    /// The zero flexible height keeps the header from taking the column's spare room. The padding
    /// follows the safe area, so the gray reaches the top edge while picture and name stay below
    /// it.
    /// </summary>
    private static Element Header() => new()
    {
        Children =
        {
            new Image { Color = FieldGray },
            new LayoutElement { FlexibleHeight = 0 },
            new VerticalLayoutGroup { [VerticalLayoutGroup.PaddingTopProperty] = Bind(main => main.SafeAreaMaxOffsetY) },
            new Element
            {
                Children =
                {
                    new HorizontalLayoutGroup
                    {
                        Padding = new(Margin, Margin, Margin, Margin), Spacing = 3, ExpandsWidth = false,
                    },
                    ListRows.Picture(
                        new RawImage { [RawImage.TextureProperty] = Bind(main => main.User!.Image) },
                        PictureSide, PictureSide / 2),
                    new Element { Children = { new LayoutElement { FlexibleWidth = 1, PreferredHeight = PictureSide }, User() } },
                },
            },
        },
    };

    /// <summary>
    /// Rich text is off, so markup in a user's name shows as plain characters.
    /// </summary>
    private static TextWithEllipsis User() => new()
    {
        Color = TextPrimary, FontSize = 6, Alignment = Alignment.MiddleLeft, IsRich = false,
        [TextWithEllipsis.FontProperty] = Fonts.Bold, [TextWithEllipsis.ContentProperty] = Bind(main => main.User!.Name),
    };

    private Element Row(string name, Binding text, Action open) => new()
    {
        Name = name,
        Children =
        {
            new VerticalLayoutGroup { Padding = new(Left: Margin, Right: Margin, Top: 5, Bottom: 5), ExpandsHeight = false },
            new Element { Children = { new Label(text, 7, Gray80) } },
            ListRows.Pressable(() =>
            {
                // The overlay is cleared after the action, so one that the action itself set would
                // be closed again.
                open();
                Model.ActiveOverlay = Overlay.None;
            }),
        },
    };
}
