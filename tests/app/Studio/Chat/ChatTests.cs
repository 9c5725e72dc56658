/*
 * Builds a small chat display from speech bubbles, a scrolling log and a notice, and checks their
 * places, lifetimes and colours. The constructor shows three trees of elements, which share the
 * nodes held in the fields, and the tests then act through the Body of those nodes. Bubbles and
 * log lines are made from inactive templates that BubbleLayer and LogPanel bind to their lists.
 * Time and layout advance with Host.Step, so a test steps before it measures what it has changed.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.UI;
using Hud = Kelvo.Studio.UI.View;

namespace Kelvo.Tests;

public sealed class ChatTests : HudTest
{
    private readonly Hud.SpeechBubbles bubbles = new();
    private readonly Hud.Logs logs = new();
    private readonly ScrollRect scroll = new() { Horizontal = false };
    private readonly ComponentNode<Announcement> announcement = new();
    private readonly Text notice =
        new() { Enabled = false, Color = Color.White, FontSize = 6, Alignment = Alignment.MiddleCenter };
    private readonly Element logPanel;
    private readonly SceneObject head = new("Head");

    public ChatTests()
    {
        head.Transform.Position = new Vector3(0, 0.5f, 4);
        Show(BubbleLayer());
        logPanel = Show(LogPanel());
        Show(new Element { X = Fill(), Y = Fill(), Children = { new Shadow(), notice, announcement } });
    }

    /// <summary>
    /// Searched anew at each use, as bubbles come and go between the steps.
    /// </summary>
    private List<SpeechBubble> Bubbles => bubbles.Body!.Owner.GetComponentsInTree<SpeechBubble>();

    private List<Kelvo.Studio.UI.Log> Lines => logs.Body!.Owner.GetComponentsInTree<Kelvo.Studio.UI.Log>();

    [Fact]
    public void A_bubble_follows_its_speaker_in_screen_pixels_and_stays_when_the_speaker_has_gone()
    {
        // The picture is 200 pixels high and shows 2 units, which makes 100 pixels a unit with the
        // middle at 100. The factor 2 given with the bubble turns that into 200, and half a unit
        // to the right adds 50 pixels, doubled to 100, which gives 300.
        Camera.Target = new RenderTexture(200, 200);
        Camera.IsOrthographic = true;
        Camera.OrthographicSize = 1;
        head.Transform.Position = new Vector3(0, -1.1f, 5);
        bubbles.Body!.Add(new SpeechBubbleData(Camera, 2, head, "Hi"));
        Assert.Equal(new Vector3(200, 100, 0), Vector3.Round(Bubbles[0].Transform.Position));

        head.Transform.Position += Vector3.UnitX / 2;
        Host.Step();
        // The bubble must keep the last place it followed to, and not fail for want of a speaker.
        head.DestroyNow();
        Host.Step();
        Assert.Equal(new Vector3(300, 100, 0), Vector3.Round(Bubbles[0].Transform.Position));
    }

    [Fact]
    public void Each_bubble_lasts_just_over_five_seconds_and_a_second_notice_starts_them_anew()
    {
        // Message "one" comes at 0 s and "two" at 1 s, and the loop ends at 2 s.
        foreach (var message in (string[])["one", "two"])
        {
            bubbles.Body!.Add(new SpeechBubbleData(Camera, 1, head, message));
            announcement.Body!.Show(message);
            Host.Step(4, seconds: 0.25f);
        }

        // The first look is at 5.25 s, the others 0.25 s apart. Bubble "one" is there at 5.25 s
        // and gone at 5.5 s, and "two" goes one second later. The notice lasts until 6 s, five
        // seconds after its second start; counted from the first it would be gone at the first
        // look. The steps run only as ToList goes through the sequence, so it must be read once.
        var seen = Enumerable.Range(0, 6).Select(step =>
        {
            Host.Step(step == 0 ? 13 : 1, seconds: 0.25f);
            var bubbles = string.Join('+', Bubbles.Select(bubble => bubble.ChatMessage!.Text));
            return $"{bubbles} {(notice.Body!.Enabled ? notice.Body.Text : "-")}";
        });
        Assert.Equal(["one+two two", "two two", "two two", "two two", "two -", " -"], seen.ToList());
    }

    [Theory]
    [InlineData(0.3f, true)]
    [InlineData(0.31f, false)]
    public void A_log_left_near_the_bottom_opens_at_the_line_that_came_meanwhile(float leftAt, bool jumps)
    {
        for (var i = 0; i < 20; i++)
            logs.Body!.Add($"Line {i}", "Aoi");

        // The position is a share of the way from the bottom, and 0.3 is the last that still
        // counts as near it.
        scroll.Body!.ScrollTo(Axis.Y, leftAt);
        var scrolled = scroll.Body.Content!.AnchoredPosition;
        logPanel.IsActive = false;
        logs.Body!.Add("Newest", "Ren");
        logPanel.IsActive = true;
        Host.Step();

        // One of two things must happen: the newest line rests on the lower margin of 4, or the
        // content hasn't moved at all.
        Assert.Equal((jumps, !jumps), (AreaOf(Lines[^1]).Y == 4, scroll.Body.Content.AnchoredPosition == scrolled));
    }

    [Fact]
    public void A_short_log_that_has_filled_while_hidden_opens_at_its_end()
    {
        logPanel.IsActive = false;
        for (var i = 0; i < 20; i++)
            logs.Body!.Add($"Line {i}", "Aoi");

        // This step passes with the panel still hidden, so the jump to the end can't depend on
        // showing it in the same frame.
        Host.Step();
        logPanel.IsActive = true;
        Host.Step();

        Assert.Equal(4, AreaOf(Lines[^1]).Y);
    }

    [Fact]
    public void A_conversation_shows_in_bubble_log_and_notice_until_the_log_is_cleared()
    {
        logs.Body!.Add("Joined", "Notifications");
        logs.Body.Add("Shall we take one together by the fountain? The light is lovely over there right now.", "Aoi");
        logs.Body.Add("いいね、すぐ行く！", "れん");
        bubbles.Body!.Add(new SpeechBubbleData(Camera, 1, head, "いいね、すぐ行く！"));
        announcement.Body!.Show("Hinata joined.");

        var picture = Draw("chat");
        Assert.Equal(["Notifications", "Aoi", "れん"], Lines.Select(line => line.UserText));
        // The point 3 pixels in from the corner lies inside the rounding of 4 and outside the
        // text, which the padding keeps further in, so it shows the plain background.
        Assert.Equal(White, ColorAt(picture, AreaOf(Bubbles[0]).Min + new Vector2(3)));
        Assert.Equal(new Color32(245, 245, 245), ColorAt(picture, AreaOf(Lines[2]).Min + new Vector2(3)));

        logs.Body.Clear();
        logs.Body.Add("Again", "Aoi");
        Host.Step();
        // The panel is 120 high with a margin of 4, so the top of the first line is at 116. After
        // clearing, the log must begin there again and not where the old lines ended.
        Assert.Equal(("Again", 116), (Lines.Single().MessageText, MathF.Round(AreaOf(Lines[0]).YMax)));
    }

    private Element BubbleLayer()
    {
        var bubble = new Hud.SpeechBubble();
        var message = new Text { FontSize = 7, [Text.BodyProperty] = Bind(bubble, node => node.ChatMessage) };
        // The template stays inactive and serves only as the pattern for new bubbles. Its size
        // follows from the text, through the fitter and the padding.
        var template = new Element
        {
            IsActive = false,
            Children =
            {
                bubble,
                new ContentSizeFitter { Horizontal = ContentFit.Preferred, Vertical = ContentFit.Preferred },
                new CornerRadius { Radius = 4 },
                new VerticalLayoutGroup { PaddingLeft = 12, PaddingRight = 12, PaddingTop = 5, PaddingBottom = 5 },
                new Element { Children = { message } },
            },
        };
        var layer = new Element { X = Fill(), Y = Fill(), Children = { bubbles, template } };
        // Set only now because the binding needs the finished layer, whose scene object is where
        // the bubbles are placed.
        bubbles[Hud.SpeechBubbles.SpeechBubbleCanvasProperty] = Bind(layer, node => node.Body!.Owner);
        bubbles[Hud.SpeechBubbles.SpeechBubbleOriginProperty] = Bind(bubble, node => node.Body);
        return layer;
    }

    private Element LogPanel()
    {
        var line = new Hud.Log();
        var template = new Element
        {
            IsActive = false,
            Children =
            {
                line,
                new CornerRadius { Radius = 4, Color = Kelvo.UI.Colors.Gray10 },
                new VerticalLayoutGroup
                {
                    PaddingLeft = 4, PaddingRight = 4, PaddingTop = 4, PaddingBottom = 4, ExpandsHeight = false,
                },
                new Element
                {
                    Children = { new Text { FontSize = 4, [Text.BodyProperty] = Bind(line, node => node.UserTextComponent) } },
                },
                new Element
                {
                    Children = { new Text { FontSize = 5, [Text.BodyProperty] = Bind(line, node => node.MessageTextComponent) } },
                },
            },
        };
        // Anchor and pivot of 1 hold the content at the top, so it grows downwards with its lines
        // and a short log starts at the upper edge.
        var content = new Element
        {
            X = Fill(), Y = Fixed(0, anchor: 1, pivot: 1), [Element.BodyProperty] = Bind(scroll, node => node.Content),
            Children =
            {
                new ContentSizeFitter { Vertical = ContentFit.Preferred },
                new VerticalLayoutGroup { Spacing = 4, ExpandsWidth = false, ExpandsHeight = false },
                template,
            },
        };
        logs[Hud.Logs.LogOriginProperty] = Bind(line, node => node.Body);
        // The inset of 4 on all sides is what the tests measure against, and the mask cuts off
        // lines that are scrolled out of it.
        var list = new Element { X = Fill(4, -4), Y = Fill(4, -4), Children = { new RectMask(), scroll, logs, content } };
        return new Element { X = Fill(), Y = Fixed(120, anchor: 0, pivot: 0), Children = { new Image(), list } };
    }
}
