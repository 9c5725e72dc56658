/*
 * Builds the card's element tree and binds it to the popup view model at main.Studio.Stage.Popup,
 * so nothing here is set by hand after construction. Entering a spot fills PopupSpot, PopupData
 * and Buttons there; the panel follows the spot, and the rows show or hide by the flags of
 * PopupData. The link buttons are pages of their own, each with its own view model, which handles
 * the click.
 */
using Kelvo.Studio.World.PopUp.View;

namespace Kelvo.Main.Studio.Popup.View;

/// <summary>The card of information that floats beside a popup spot.</summary>
public sealed class PopupTransform : Page<MainViewModel>
{
    public PopupTransform()
    {
        X = Fixed(0);
        Y = Fixed(0);
        // The rows stand in the order in which they are listed. At a width of 100, the padding of
        // 8 on either side leaves them 84.
        Build(
            new PopupPanel { [PopupPanel.TargetPopupSpotProperty] = Bind(main => main.Studio.Stage.Popup.PopupSpot) },
            new DialogTransform
            {
                Children =
                {
                    new ContentSizeFitter { Horizontal = ContentFit.Preferred },
                    new Element
                    {
                        Name = "Content",
                        Children =
                        {
                            new LayoutElement { MinWidth = 100, PreferredWidth = 100 },
                            new VerticalLayoutGroup
                            {
                                Spacing = 4, Padding = new(8, 8, 8, 8), ChildAlignment = Alignment.MiddleCenter,
                                ExpandsWidth = false, ExpandsHeight = false,
                            },
                            Logo(), Title(), Description(), Buttons(),
                        },
                    },
                },
            });
    }

    /// <summary>
    /// PopupData is null until a spot is entered and again after Release; the ! is no check at run
    /// time.
    /// </summary>
    private static Element Logo() => new()
    {
        Name = "Logo", [IsActiveProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.ShowLogo),
        Children =
        {
            new LayoutElement
            {
                // An entry that sets no height gets 21.
                [LayoutElement.PreferredHeightProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.Logo.PreferredHeight),
            },
            new Image
            {
                PreserveAspect = true, [Image.SpriteProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.Logo.Sprite),
            },
        },
    };

    /// <summary>
    /// Hidden for a null or empty title; one of only spaces still counts as content.
    /// </summary>
    private static Element Title() => new()
    {
        Name = "Title", [IsActiveProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.ShowTitle),
        Children =
        {
            new Label(Bind(main => main.Studio.Stage.Popup.PopupData!.Title), 7, Gray64, Fonts.Bold)
            {
                Alignment = Alignment.MiddleCenter,
            },
        },
    };

    private static Element Description() => new()
    {
        Name = "Description", [IsActiveProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.ShowDescription),
        Children = { new Label(Bind(main => main.Studio.Stage.Popup.PopupData!.Description), 6, Gray64) },
    };

    /// <summary>
    /// One link is enough to show the row, while null or empty Links hide it. Buttons holds one
    /// view model per link, in the same order.
    /// </summary>
    private static Element Buttons() => new()
    {
        Name = "Buttons", [IsActiveProperty] = Bind(main => main.Studio.Stage.Popup.PopupData!.ShowLink),
        ItemTemplate = DataTemplate.Of<PopupButtonTransform>(),
        [ItemsSourceProperty] = Bind(main => main.Studio.Stage.Popup.Buttons),
        Children = { new VerticalLayoutGroup { ExpandsWidth = false, ExpandsHeight = false } },
    };
}

/// <summary>A button of the card, which opens its link in the browser.</summary>
public sealed class PopupButtonTransform : Page<PopupButtonViewModel>
{
    public PopupButtonTransform() => Build(
        new VerticalLayoutGroup { ExpandsHeight = false },
        new DefaultTextButtonTransform
        {
            [TextButtonTransform.TextProperty] = Bind(button => button.Link.Name), OnClick = { OnClickButton },
        });

    /// <summary>
    /// Model belongs to this button alone, and its Link is read at the click.
    /// </summary>
    private void OnClickButton() => Model.OpenUrl();
}
