using static Kelvo.Main.View.Studio.Stage.StageParts;
using AnnouncementNode = Kelvo.Engine.Markup.ComponentNode<Kelvo.Studio.UI.Announcement>;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The line in the middle of the stage that tells who has joined the room.</summary>
public sealed class AnnouncementLineTransform : Element
{
    public AnnouncementLineTransform()
    {
        X = Fill();
        Y = Fill();
        Build(
            new Shadow { Color = new Color32(11, 37, 64), Offset = new(0, -0.2f), Blur = 0.6f },
            new Label("", 6, Color.White, Fonts.Bold)
            {
                Alignment = Alignment.MiddleCenter, IsRich = false, RaycastTarget = false, Enabled = false,
            },
            new AnnouncementNode { [AnnouncementNode.BodyProperty] = OfStage(stage => stage.Announcement) });
    }
}
