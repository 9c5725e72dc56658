/*
 * Builds a small world-space card whose position and content follow the stage through bindings.
 * The constructor gives the page a FactoryInfomation bound to the stage's target spot, then nests
 * a dialog holding a column of two rows. Creator binds the maker's icon and name from
 * FactoryUserData, and ItemButton passes a click to the stage's SelectFactorySpot. The card keeps
 * no state of its own, so a change of target or user data reaches it only through those bindings.
 */
using Kelvo.Studio.World.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The card that hangs at a creator's item in a world: who made it, and a button that opens its page.</summary>
public sealed class FactoryCardTransform : Page<MainViewModel>
{
    /// <summary>
    /// The width is fitted to the preferred width of the content, so a longer creator's name makes
    /// a wider card instead of being cut to a set size.
    /// </summary>
    public FactoryCardTransform() => Build(
        new FactoryInfomation { [FactoryInfomation.TargetFactorySpotProperty] = OfStage(stage => stage.TargetFactorySpot) },
        new DialogTransform
        {
            Name = "Card",
            Children =
            {
                new ContentSizeFitter { Horizontal = ContentFit.Preferred },
                new Element
                {
                    Children =
                    {
                        new VerticalLayoutGroup
                        {
                            Padding = new(4, 4, 4, 4), ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false,
                        },
                        Creator(),
                        ItemButton(),
                    },
                },
            },
        });

    /// <summary>
    /// The radius of 8.5 is half the side of 17, which turns the square into a disc, and the mask
    /// cuts the icon to it. The name is drawn with IsRich off because it is a user's text: markup
    /// typed into it shows as plain characters. The "!" on FactoryUserData only quiets the compiler
    /// and adds no check.
    /// </summary>
    private static Element Creator() => new()
    {
        Children =
        {
            new HorizontalLayoutGroup
            {
                PaddingLeft = 2, Spacing = 2, ChildAlignment = Alignment.MiddleCenter,
                ExpandsWidth = false, ExpandsHeight = false,
            },
            new Square(
                17, new CornerRadius { Radius = 8.5f }, new Mask(),
                new Square(17, new Image
                {
                    PreserveAspect = true, [Image.SpriteProperty] = OfStage(stage => stage.FactoryUserData!.Icon),
                })),
            new Element
            {
                Children =
                {
                    new LayoutElement { FlexibleWidth = 1 },
                    new Label(OfStage(stage => stage.FactoryUserData!.Name), 7, Gray64, Fonts.Bold) { IsRich = false },
                },
            },
        },
    };

    private TextButtonTransform ItemButton() => new()
    {
        Name = "ViewItem", OnClick = { () => Model.Studio.Stage.SelectFactorySpot() },
        [TextButtonTransform.RuntimeAnimatorControllerProperty] =
            Bind(main => main.Resources.FactoryButtonRuntimeAnimatorController),
        Children =
        {
            new Element
            {
                Children =
                {
                    new HorizontalLayoutGroup { Spacing = 2, ExpandsWidth = false, ExpandsHeight = false },
                    new Element
                    {
                        Children =
                        {
                            new LayoutElement { PreferredWidth = 30, PreferredHeight = 7 }, ImageOf(art => art.ButtonFactory),
                        },
                    },
                    new Square(7, ImageOf(art => art.ButtonArrow)),
                },
            },
        },
    };
}
