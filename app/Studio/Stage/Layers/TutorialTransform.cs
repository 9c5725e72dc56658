/*
 * Dims the stage with a full-size image and centres a card with two halves of equal size on it.
 * Illustration and Message read the current tutorial page through OfPage, so both change together
 * when the page does. The button calls the tutorial's ShowNext, and the view follows whatever page
 * that leaves current. The view counts no pages itself.
 */
using System.Linq.Expressions;
using Kelvo.Main.Studio.Tutorial;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The tutorial's page over the dimmed stage: its picture, and beside or below that its message.</summary>
public sealed class TutorialTransform : Page<MainViewModel>
{
    /// <summary>
    /// The size of one half, not of the card: side by side the halves make 250 by 100, and stacked
    /// they make 125 by 200.
    /// </summary>
    private const float HalfWidth = 125, HalfHeight = 100;

    public TutorialTransform()
    {
        X = Fill();
        Y = Fill();
        Build(
            new Image { Color = new BlackFade60() },
            new VerticalLayoutGroup { ChildAlignment = Alignment.MiddleCenter, ExpandsWidth = false, ExpandsHeight = false },
            new Element
            {
                Name = "Card",
                Children =
                {
                    new HorizontalOrVerticalLayoutGroup
                    {
                        // A tall safe area stacks the picture above the message, and any other
                        // sets them side by side. The order of the children, picture first, serves
                        // both cases.
                        [HorizontalOrVerticalLayoutGroup.IsVerticalProperty] = Bind(main => main.SafeAreaIsTall),
                    },
                    new LayoutElement { FlexibleWidth = 0, FlexibleHeight = 0 },
                    new CornerRadius { Radius = 4 },
                    new Mask(),
                    Illustration(),
                    Message(),
                },
            });
    }

    /// <summary>The last page stays while the card fades out.</summary>
    private static Binding OfPage(Expression<Func<TutorialPageViewModel, object?>> path) =>
        OfStage(stage => stage.Tutorial.CurrentTutorialPage).Then(path) with { KeepsLastValue = true };

    /// <summary>
    /// The half keeps its 125 by 100 whatever the sprite's proportions, since PreserveAspect fits
    /// the picture inside it. A page with another image format therefore does not resize the card.
    /// </summary>
    private static Element Illustration() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = HalfWidth, PreferredHeight = HalfHeight },
            new Image { PreserveAspect = true, [Image.SpriteProperty] = OfPage(page => page.Image) },
        },
    };

    /// <summary>A long message is set smaller, so that the button stays under the pointer from page to page.</summary>
    private Element Message() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = HalfWidth, PreferredHeight = HalfHeight },
            new VerticalLayoutGroup { Padding = new(Left: 11, Right: 11, Top: 9, Bottom: 9), Spacing = 4, ExpandsHeight = false },
            new Element
            {
                Children =
                {
                    new LayoutElement { PreferredHeight = 50, FlexibleHeight = 1 },
                    new Label(OfPage(page => page.Message), 7, Color.Black)
                    {
                        Alignment = Alignment.MiddleLeft, BestFit = true, MinSize = 5, MaxSize = 7,
                    },
                },
            },
            new PrimaryTextButtonTransform
            {
                Name = "Next", IsFirstFocus = true, OnClick = { () => Model.Studio.Stage.Tutorial.ShowNext() },
                [TextButtonTransform.TextProperty] = Words(texts => texts.StageTransform.Next),
            },
        },
    };
}
