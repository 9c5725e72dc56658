/*
 * Checks how settings.json is read: a missing file or setting leaves the default, and a fault is
 * reported with its line. Load writes the text into a scratch folder and reads it back through
 * DesktopSettings.
 */
using Kelvo.Engine.Files;

namespace Kelvo.Desktop.Tests;

public sealed class DesktopSettingsTests : IDisposable
{
    private readonly ScratchFolders folders = new();

    public void Dispose() => folders.Dispose();

    [Fact]
    public void The_file_is_optional_and_changes_only_what_it_names()
    {
        // Has to come before the helper below writes a file, as it checks the case without one.
        Assert.Null(DesktopSettings.Load(folders.Root).Services);
        // A byte order mark, a comment and a trailing comma are all accepted.
        var settings = Load("\uFEFF{ // At my friend's\n \"services\": \"https://kelvo.example:8443\", }");
        Assert.Equal(new Uri("https://kelvo.example:8443/"), settings.Services);
        Assert.Equal(new DesktopSettings().TokenPassword, settings.TokenPassword);
    }

    [Theory]
    [InlineData("[]", 1, "object")]
    [InlineData("{\n\"camera\": \"日本語\"\n\"services\": 1 }", 3, "invalid")]
    [InlineData("{\n\"camera\": \"a\",\n\"servces\": \"b\" }", 3, "no setting \"servces\"")]
    [InlineData("{\n\"services\": \"http://kelvo.example\" }", 2, "https://")]
    [InlineData("{\n\"services\": \"https://kelvo.example/path\" }", 2, "without a path")]
    [InlineData("{ \"titleData\": {\n\n\"UpdateRequired\": 1.2 } }", 3, "double quotes")]
    [InlineData("{ \"tokenPassword\": \"short\" }", 1, "32 printable")]
    [InlineData("{}\n{}", 2, "invalid")]
    public void A_fault_is_reported_with_its_line(string text, int line, string fault)
    {
        var error = Assert.Throws<SettingsException>(() => Load(text));
        Assert.Contains($"settings.json, line {line}: ", error.Message);
        Assert.Contains(fault, error.Message);
    }

    private DesktopSettings Load(string text)
    {
        File.WriteAllText(Path.Combine(folders.Root, "settings.json"), text);
        return DesktopSettings.Load(folders.Root);
    }
}
