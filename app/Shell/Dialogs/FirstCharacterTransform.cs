/*
 * Builds a full-window click catcher with a card of fixed width in its middle layer, made of a
 * picture above an invitation. The height of the card follows from its content through the size
 * fitter. The way on is the Confirm button, which clears the active overlay and then pushes the
 * character type selection.
 */
using static Kelvo.Main.View.MainTransform;

namespace Kelvo.Main.View;

/// <summary>Invites a user without a character to make one. It takes all clicks, so that only its button leads on.</summary>
public sealed class FirstCharacterTransform : Page<MainViewModel>
{
    /// <summary>
    /// The picture is 125 / 1.5, about 83 high, and the invitation at least 105, so the card is at
    /// least about 188 high.
    /// </summary>
    private const float Width = 125, HalfHeight = 105, Corner = 4, PictureAspect = 1.5f;

    public FirstCharacterTransform()
    {
        // Larger than the window, which it has to cover while it still grows into place.
        X = Fill(anchorMin: -0.1f, anchorMax: 1.1f);
        // From -0.1 to 1.1 is 1.2 times the parent, so scaled about its centre it still covers the
        // parent from a scale of about 0.84 upwards.
        Y = Fill(anchorMin: -0.1f, anchorMax: 1.1f);
        Build(new Image { Color = Color.Clear }, new Element
        {
            X = Fixed(Width),
            Children =
            {
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                new VerticalLayoutGroup(),
                new CornerRadius { Radius = Corner },
                Shadows.High(),
                Picture(),
                Invitation(),
            },
        });
    }

    /// <summary>
    /// Just the top corners are rounded, since the invitation joins the lower edge of the picture.
    /// </summary>
    private static Element Picture() => new()
    {
        Children =
        {
            new LayoutElement { PreferredHeight = Width / PictureAspect },
            new Mask(),
            new CornerRadius { TopLeft = Corner, TopRight = Corner },
            new Element
            {
                X = Fill(), Y = Fill(),
                Children = { new Image { [Image.SpriteProperty] = Bind(main => main.Resources.ModelEditorImage) } },
            },
        },
    };

    /// <summary>
    /// The description has the flexible height, so it takes up what is left of the minimum height
    /// and pushes the button to the bottom.
    /// </summary>
    private Element Invitation() => new()
    {
        Children =
        {
            new LayoutElement { MinHeight = HalfHeight },
            new VerticalLayoutGroup { Padding = new(Left: 10, Right: 10, Top: 9, Bottom: 9), Spacing = 4, ExpandsHeight = false },
            new Element
            {
                Children =
                {
                    new Label(Words(texts => texts.FirstCharacterCreationMessage.Title), 8, Gray90, Fonts.Bold)
                    {
                        Alignment = Alignment.UpperCenter,
                    },
                },
            },
            new Element
            {
                Children =
                {
                    new LayoutElement { FlexibleHeight = 1 },
                    new Label(Words(texts => texts.FirstCharacterCreationMessage.Description), 7, Gray60),
                },
            },
            new PrimaryTextButtonTransform
            {
                Name = "Confirm", IsFirstFocus = true,
                OnClick = { () => Model.ActiveOverlay = Overlay.None, () => Model.PushMode(Mode.CharacterTypeSelection) },
                [TextButtonTransform.TextProperty] = Words(texts => texts.FirstCharacterCreationMessage.ConfirmationText),
            },
        },
    };
}
