using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The tutorial's page over the dimmed stage: its picture, and beside or below that its message.</summary>
public sealed class TutorialTransform : Page<MainViewModel>
{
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

    private static Element Illustration() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = HalfWidth, PreferredHeight = HalfHeight },
            new Image
            {
                PreserveAspect = true, [Image.SpriteProperty] = OfStage(stage => stage.Tutorial.CurrentTutorialPage!.Image),
            },
        },
    };

    /// <summary>It grows for a message that needs more room.</summary>
    private Element Message() => new()
    {
        Children =
        {
            new LayoutElement { PreferredWidth = HalfWidth, MinHeight = HalfHeight },
            new VerticalLayoutGroup { Padding = new(Left: 11, Right: 11, Top: 9, Bottom: 9), ExpandsHeight = false },
            new Element
            {
                Children =
                {
                    new LayoutElement { FlexibleHeight = 1 },
                    new Label(OfStage(stage => stage.Tutorial.CurrentTutorialPage!.Message), 7, Color.Black)
                    {
                        Alignment = Alignment.MiddleLeft,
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
