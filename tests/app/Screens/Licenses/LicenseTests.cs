/*
 * Checks the licence notices and the screen that shows them. The notices in License.items are
 * compared with the packages that the programs' dependency manifests list, and with the notices
 * file of the repository, which is rewritten when it differs. The other tests cover the cutting of
 * a long body into blocks and the scrolling of the list by wheel, keys and bar.
 */
using System.Text.Json.Nodes;
using Kelvo.Engine.Hosting;
using Kelvo.Main;
using Kelvo.Main.License;

namespace Kelvo.Tests;

public sealed class LicenseTests : ScreenTest
{
    /// <summary>
    /// A line counts with one line feed at its end, whatever ended it before. So 100 lines of 100
    /// letters make 10100, and the last 50 make 5050. The line of 12000 letters is not split: with
    /// two empty lines before it, its block has 2 + 12001 = 12003. An empty body still gives one
    /// block, of a lone line feed.
    /// </summary>
    public static TheoryData<string, int[]> Bodies => new()
    {
        { string.Join("\r\n", Enumerable.Repeat(new string('a', 100), 250)), [10100, 10100, 5050] },
        { $"\n\n{new string('a', 12000)}\nb", [12003, 2] },
        { "a\r\nb\rc\n\nd", [9] },
        { "", [1] },
    };

    [Theory]
    [MemberData(nameof(Bodies))]
    public void A_body_is_cut_into_blocks_of_whole_lines(string body, int[] lengths) => Assert.Equal(
        lengths, new LicenseViewModel(new Resources(), new License("", body)).BodyBlocks.Select(block => block.Text.Length));

    [Theory]
    [InlineData("Kelvo")]
    [InlineData("Kelvo.LocalServices")]
    public void Every_package_that_is_shipped_has_a_notice(string program)
    {
        var manifest = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, $"{program}.deps.json")))!;
        var packages = manifest["libraries"]!.AsObject()
            .Where(library => (string?)library.Value!["type"] == "package").Select(library => library.Key).ToList();
        var covered = License.items.SelectMany(license => license.packages).ToList();

        // Assert.All passes on an empty list, so a manifest that was read wrongly would go
        // unnoticed without this.
        Assert.NotEmpty(packages);
        // The manifest's keys end in a version, as in "Name/1.0", so a notice names only the start
        // of a key.
        Assert.All(packages, package => Assert.Contains(covered, start => package.StartsWith(start, StringComparison.Ordinal)));
    }

    [Fact]
    public void The_repository_has_the_same_notices_as_the_screen()
    {
        var notices = string.Concat(License.items.Select(license =>
            $"{license.title.Replace("<i>", "").Replace("</i>", "")}\n{new string('=', 80)}\n\n{license.body}\n\n\n"));
        var expected = $"""
            Kelvo is shipped with the work of others. These are their notices, as the program's licences screen shows them.


            {notices}
            """.ReplaceLineEndings("\n").TrimEnd() + "\n";
        var file = Path.GetFullPath("../../THIRD-PARTY-NOTICES.txt", RunningProgram.Content);
        if (File.Exists(file) && File.ReadAllText(file).ReplaceLineEndings("\n") == expected)
            return;

        // The run that rewrites the file still fails, so that the change gets seen. The next run
        // finds the file equal and passes.
        File.WriteAllText(file, expected);
        Assert.Fail($"{Path.GetFileName(file)} was out of date. It has been written anew: look at it, and commit it.");
    }

    [Fact]
    public void The_wheel_leads_from_the_first_notice_to_the_end_of_the_last()
    {
        App.FinishLogin();
        Main.PushMode(Mode.Licenses);
        App.Settle();
        var content = App.Find("List/Content");
        // Y grows upwards here: at the start the top edges of content and list meet, and at the
        // end the content's lower edge lies at 0.
        Assert.Equal(App.Find("List").WorldArea.Max.Y, content.WorldArea.Max.Y, tolerance: 1f);

        Host.Do(new WheelTurned(new Vector2(0, -1e5f), Screen.Size / 2));
        Host.Step(300);

        Assert.Equal(0, content.WorldArea.Min.Y, tolerance: 1f);
        App.Keep("screens/licenses-end");
    }

    [Fact]
    public void Keys_and_the_bar_scroll_too()
    {
        App.FinishLogin();
        Main.PushMode(Mode.Licenses);
        App.Settle();
        var (list, content, bar) = (App.Find("List"), App.Find("List/Content"), App.Find("List/Scrollbar"));
        foreach (var key in new[] { Key.PageDown, Key.Down, Key.PageUp })
            Host.Press(key);

        // Page Down and Page Up cancel out, so what remains is the small step of the Down key.
        Assert.InRange(content.WorldArea.Max.Y - list.WorldArea.Max.Y, 1, list.WorldArea.Height / 4);

        Host.Click(new Vector2(bar.WorldArea.Center.X, bar.WorldArea.Min.Y + 1));
        Assert.Equal(0, content.WorldArea.Min.Y, tolerance: 1f);
    }
}
