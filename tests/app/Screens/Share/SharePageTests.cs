/*
 * Clicks through the share sheet as a user would, checking that entries without an upload close it
 * at once and that uploads begin at zero, end at one and return to Home.
 */
using Kelvo.Main;

namespace Kelvo.Tests;

public sealed class SharePageTests : ScreenTest
{
    [Fact]
    public void The_cross_the_link_and_a_broadcaster_close_the_sheet_without_an_upload()
    {
        StartPastHint();
        foreach (var text in new[] { Glyphs.Close, "Find other apps", "Stream as your character" })
        {
            App.Click("Home/Share");
            App.ClickText(text);
            Assert.Equal((Mode.Home, Overlay.None), (Main.Mode, Main.ActiveOverlay));
        }

        // Three clicks give two addresses, because the cross opens none; AbsolutePath leaves out
        // the query.
        Assert.Equal(["/apps", "/apps/streaming"], App.Device.OpenedAddresses.Select(address => new Uri(address).AbsolutePath));
    }

    [Fact]
    public void Every_share_starts_with_an_empty_bar_and_ends_on_Home()
    {
        StartPastHint();
        // "Games" comes twice, so the second round starts after a progress of 1 and shows that it
        // is set back.
        foreach (var receiver in new[] { "Publish a character on Kelvo Hub", "Games", "Games" })
        {
            App.Click("Home/Share");
            Host.Click(App.FindText(receiver));
            Assert.Equal((Mode.ShareVRMUpload, Overlay.None), (Main.Mode, Main.ActiveOverlay));
            // Lays out without stepping the host, so the bar is measured before the upload can
            // move on.
            UILayout.Run();
            var bar = App.Find("ProgressBarTransform/Bar");
            Assert.Equal(0, bar.Size.X);

            Host.StepUntil(() => Main.ModeIsHome);
            Assert.Equal((Overlay.None, 1f), (Main.ActiveOverlay, Main.Share.SelectedReceiver!.VRMUploadProgress));
            App.Settle();
        }
    }
}
