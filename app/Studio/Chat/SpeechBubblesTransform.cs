/*
 * Builds a full-size layer with one inactive bubble in it as the template. The SpeechBubbles
 * component is handed to the stage and, for each message, copies that bubble into this same layer.
 * A bubble takes its size from its text, which is limited to 110 by 36, plus the padding, and its
 * tail hangs below without counting in that size.
 */
using Kelvo.Studio.UI.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The layer in which chat messages hang above their speakers. Clicks go through them to the stage.</summary>
public sealed class SpeechBubblesTransform : Element
{
    /// <summary>
    /// The tail needs this as well as the layout. It hangs from the message, whose lower edge lies
    /// 5 above the bubble's, and is moved down by the same 5 so that it begins just at the bubble's
    /// edge; with two different values it would overlap or leave a gap.
    /// </summary>
    private const float BottomPadding = 5;

    public SpeechBubblesTransform()
    {
        X = Fill();
        Y = Fill();
        // One node serves as the template's component, as the target of the text's binding and as
        // the source of SpeechBubbleOrigin.
        var origin = new SpeechBubble();
        // The group on the layer covers the copies too, because they become its children.
        Build(
            new CanvasGroup { BlocksRaycasts = false },
            new SpeechBubbles
            {
                [SpeechBubbles.BodyProperty] = OfStage(stage => stage.SpeechBubbles),
                [SpeechBubbles.SpeechBubbleCanvasProperty] = Bind(this, layer => layer.Body!.Owner),
                [SpeechBubbles.SpeechBubbleOriginProperty] = Bind(origin, node => node.Body),
            },
            new Element
            {
                Name = "Bubble", IsActive = false,
                Children =
                {
                    origin,
                    new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
                    new VerticalLayoutGroup { Padding = new(Left: 12, Right: 12, Top: 5, Bottom: BottomPadding) },
                    new CornerRadius { Radius = 4, Color = new WhiteFade70() },
                    Shadows.Edge(),
                    Message(origin),
                },
            });
    }

    /// <summary>Nobody's message may cover the screen; the log has all of a long one.</summary>
    private static Element Message(SpeechBubble origin) => new()
    {
        Children =
        {
            new TextSizeLimitNode { Limit = new(110, 36) },
            new TextWithEllipsis
            {
                FontSize = 7, Color = Gray90, Alignment = Alignment.MiddleCenter, IsRich = false,
                [TextWithEllipsis.FontProperty] = Fonts.Regular,
                [TextWithEllipsis.BodyProperty] = Bind(origin, node => node.ChatMessage),
            },
            Tail(),
        },
    };

    /// <summary>The lower half of a square that stands on its corner.</summary>
    private static Element Tail() => new()
    {
        X = Fixed(20), Y = Fixed(20, anchor: 0, position: -BottomPadding, pivot: 1),
        Children =
        {
            new RectMask(),
            new Element
            {
                X = Fixed(10), Y = Fixed(10, anchor: 1), LocalEulerAngles = new(0, 0, 45),
                Children = { new Image { Color = new WhiteFade70() }, Shadows.Edge() },
            },
        },
    };
}
