/*
 * Checks how invitations reach the window, by link, clipboard or command line. Links.Find turns a
 * web invitation inside a text into the short kelvo form, IncomingLinks passes links to a
 * listener, and CommandLine accepts one link and a device name.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;

namespace Kelvo.Desktop.Tests;

public sealed class LinkTests
{
    /// <summary>
    /// Ends with an empty asset id, so a case can append one. Without it the short link has no
    /// assetId. The plus sign stands for a space, which the short form writes as %20.
    /// </summary>
    private const string Query = "/app/?type=world&worldType=Sky+Park&regionCode=jp&roomId=ab12&roomVersion=3&assetId=";
    private const string Link = "kelvo://world/3/Sky%20Park/jp/ab12";

    private static readonly Uri Site = new("https://kelvo.example/");

    /// <summary>
    /// The second case passes over a foreign link, accepts another port and drops the closing
    /// bracket and full stop. In the third, the Japanese text ends the id. Two later hosts only
    /// look like ours: one goes on after our name, and the other has it as user information before
    /// the @.
    /// </summary>
    [Theory]
    [InlineData($"https://kelvo.example{Query}a%261", $"{Link}?assetId=a%261")]
    [InlineData($"See https://other.example/ and join (https://kelvo.example:8{Query}).", Link)]
    [InlineData($"来てね https://kelvo.example{Query}a1で待ってます", $"{Link}?assetId=a1")]
    [InlineData($" {Link}\n", Link)]
    [InlineData($"https://kelvo.example.other.example{Query}", null)]
    [InlineData($"https://kelvo.example@other.example{Query}", null)]
    [InlineData("https://kelvo.example/app/?type=world&worldType=Park", null)]
    public void A_link_is_found_in_a_text_and_only_our_own_invitations_count(string text, string? link) =>
        Assert.Equal(link, Links.Find(text, Site));

    [Fact]
    public void Links_wait_for_a_listener_and_can_be_pasted()
    {
        using var host = new TestHost();
        List<string> links = [];
        // Arrives before there is a listener, so it must be kept until Listen is called.
        IncomingLinks.Receive("kelvo://first");
        IncomingLinks.Listen(Site, links.Add);
        Clipboard.Text = $"https://kelvo.example{Query}";
        // V alone must not paste; only the press with Control adds the second link.
        host.Press(Key.V);
        host.Press(Key.V, KeyModifiers.Control);

        Assert.Equal(["kelvo://first", Link], links);
    }

    [Fact]
    public void A_device_has_a_folder_of_its_own_and_may_be_given_a_link()
    {
        var command = CommandLine.Parse([Link, "--device", "Ada"]);

        // The device's name is put in lower case for its folder.
        Assert.Equal((Link, Path.Combine("data", "devices", "ada")), (command.Link, command.FolderIn("data")));
    }

    /// <summary>
    /// In turn: a missing name, a name that climbs out of the folder, a misspelt option, something
    /// that is no link, and two links.
    /// </summary>
    [Theory]
    [InlineData("--device")]
    [InlineData("--device ../other")]
    [InlineData("--devise a")]
    [InlineData("notes.txt")]
    [InlineData("kelvo://a kelvo://b")]
    public void A_command_line_that_is_not_understood_is_refused(string line) =>
        Assert.Throws<FormatException>(() => CommandLine.Parse(line.Split(' ')));
}
