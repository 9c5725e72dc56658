/*
 * Lays out a notice whose text decides the size of the plate behind it. Text and plate both start
 * disabled; the Announcement component enables them together in Show and disables them once its
 * time is up.
 */
using Kelvo.Studio.UI.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The line in the middle of the stage that tells who has joined the room. Clicks go through it.</summary>
public sealed class AnnouncementLineTransform : Element
{
    public AnnouncementLineTransform()
    {
        // Made ahead of the tree because the plate hands its body to this node's Ground. The node
        // itself must sit beside the label, as the component looks for its text on its own object.
        var announcement = new AnnouncementNode { [AnnouncementNode.BodyProperty] = OfStage(stage => stage.Announcement) };
        Build(
            new CanvasGroup { BlocksRaycasts = false },
            new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
            new VerticalLayoutGroup { Padding = new(Left: 6, Right: 6, Top: 2, Bottom: 2) },
            new CornerRadius
            {
                Radius = 5.5f, Color = new BlackFade60(), Enabled = false,
                [CornerRadius.BodyProperty] = Bind(announcement, node => node.Ground),
            },
            new Element
            {
                Children =
                {
                    new TextSizeLimitNode { Limit = new(130, 24) },
                    new Label("", 6, White, Fonts.Bold) { Alignment = Alignment.MiddleCenter, IsRich = false, Enabled = false },
                    announcement,
                },
            });
    }
}
