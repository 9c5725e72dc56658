/*
 * Covers Home with a dimmed button as large as the window and repeats the studio button on top of
 * it. A click on the dimmed part only completes the tutorial, which hides the hint and saves the
 * state. A click on the repeated button does that and then raises OnClickActionButton, which Home
 * answers by entering the studio. Both bubbles are built once, and bindings on the safe area's
 * shape decide which is shown.
 */
namespace Kelvo.Main.View;

/// <summary>The hint that dims Home and points at the studio button. A click anywhere ends it for good.</summary>
public sealed class StudioActionButtonTutorialTransform : Page<MainViewModel>
{
    private const float ButtonSize = 24;

    /// <summary>The room between bubble and button, into which the tail reaches.</summary>
    private const float Gap = 5;

    /// <summary>
    /// The two middle corners coincide, which folds the quad into a triangle of unit size with its
    /// tip up. Tail stretches and turns it.
    /// </summary>
    private static readonly Quad Triangle = new(
        new(-0.5f, -0.5f, OrvaneBlue), new(0, 0.5f, OrvaneBlue), new(0, 0.5f, OrvaneBlue), new(0.5f, -0.5f, OrvaneBlue));

    public StudioActionButtonTutorialTransform()
    {
        Name = "Hint";
        X = Fill();
        Y = Fill();
        // Filling its parent gives the button the square of ButtonSize, and as the last child it
        // lies over ring and bubbles.
        var button = IconButtons.Primary("HintedStudio", Glyphs.Camera, OnClickActionButtonInvoke);
        button.X = Fill();
        button.Y = Fill();
        Build(
            new LayoutElement { IgnoreLayout = true },
            new Button { Transition = ControlTransition.None, OnClick = { Complete } },
            new Image { Color = new BlackFade40() },
            HomeTransform.Panel(Spacers.Tall(), new Element
            {
                Children =
                {
                    new LayoutElement { PreferredWidth = ButtonSize, PreferredHeight = ButtonSize },
                    Ring(),
                    BubbleAbove(),
                    BubbleBeside(),
                    button,
                },
            }));
    }

    /// <summary>Raised when the hint has been ended through the button that it points at.</summary>
    public Signal OnClickActionButton { get; } = new();

    /// <summary>
    /// At 32 around a button of 24, the ring shows 4 on each side. It takes no pointer, so a click
    /// on that rim reaches the dimmed button behind.
    /// </summary>
    private static Element Ring() => new()
    {
        X = Fixed(32), Y = Fixed(32),
        Children =
        {
            new Image { Color = Blue00, RaycastTarget = false, [Image.SpriteProperty] = Bind(main => main.Resources.Circle) },
            new AnimatorNode
            {
                [AnimatorNode.ControllerProperty] = Bind(main => main.Resources.StudioActionButtonTutorialAnimatorController),
            },
        },
    };

    /// <summary>
    /// The bubble's right edge lines up with the button's, so a tail 12 in from it, half of
    /// ButtonSize, points at the button's middle. Its centre is 1.4 below the bubble and its height
    /// 3, so it overlaps the edge by 0.1 and leaves no seam.
    /// </summary>
    private static Element BubbleAbove() => Bubble(
        Bind(main => main.SafeAreaIsTall),
        Fixed(0, anchor: 1, pivot: 1), Fixed(0, anchor: 1, position: Gap, pivot: 0),
        Tail(Fixed(8, anchor: 1, position: -ButtonSize / 2), Fixed(3, anchor: 0, position: -1.4f), angle: 180));

    /// <summary>
    /// The quarter turn swaps the tail's sides: 5 by 3 becomes 3 wide and 5 high, with the tip to
    /// the right and the same overlap of 0.1.
    /// </summary>
    private static Element BubbleBeside() => Bubble(
        Bind(main => main.SafeAreaIsWide),
        Fixed(0, anchor: 0, position: -Gap, pivot: 1), Fixed(0),
        Tail(Fixed(5, anchor: 1, position: 1.4f), Fixed(3), angle: -90));

    private static Element Bubble(Binding isShown, AxisLayout x, AxisLayout y, Element tail)
    {
        var message = Bind(main => main.Messages.Main.View.StudioActionButtonTutorialTransform.Message);
        return new Element
        {
            Name = "Bubble", X = x, Y = y, [IsActiveProperty] = isShown,
            Children =
            {
                new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
                new VerticalLayoutGroup { Padding = new(Left: 7, Right: 7, Top: 2, Bottom: 2) },
                new CornerRadius { Color = OrvaneBlue, Radius = 6, RaycastTarget = false },
                new Element
                {
                    Children =
                    {
                        new LayoutElement { PreferredWidth = 49 },
                        new Label(message, 5, White, Fonts.Bold) { Alignment = Alignment.MiddleLeft, RaycastTarget = false },
                    },
                },
                tail,
            },
        };
    }

    /// <summary>
    /// Left out of the layout, because the bubble's vertical group would otherwise place the tail
    /// as a row and grow by it.
    /// </summary>
    private static Element Tail(AxisLayout x, AxisLayout y, float angle) => new()
    {
        X = x, Y = y, LocalEulerAngles = new Vector3(0, 0, angle),
        Children = { new LayoutElement { IgnoreLayout = true }, new QuadImage { Quad = Triangle, RaycastTarget = false } },
    };

    private void Complete() => Model.HomeStudioActionButtonTutorial.CompleteTutorial();

    private void OnClickActionButtonInvoke()
    {
        // Completing comes first, so the hint is already hidden and marked as seen when the
        // listeners leave Home.
        Complete();
        OnClickActionButton.Invoke();
    }
}
