/*
 * Checks files that the desktop program writes on the device: saved pictures, which must neither
 * overwrite each other nor leave their folder, and the analytics log, which must stay bounded.
 * Each test works in a temporary folder of its own.
 */
namespace Kelvo.Desktop.Tests;

public sealed class DeviceFileTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("kelvo-device-");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void A_picture_never_replaces_another_nor_leaves_the_folder()
    {
        var pictures = new PicturesFolder(Path.Combine(folder.FullName, "Kelvo"));
        string[] paths = [pictures.Add("photo.png", [1]), pictures.Add("photo.png", [2])];

        Assert.Equal(["photo.png", "photo (2).png"], paths.Select(Path.GetFileName));
        Assert.Equal([1, 2], paths.SelectMany(File.ReadAllBytes));
        // The name climbs out of the folder, so it must be refused instead of being shortened to
        // photo.png.
        Assert.Throws<ArgumentException>(() => pictures.Add("../photo.png", [3]));
    }

    [Fact]
    public void The_analytics_log_stays_bounded_and_keeps_the_latest()
    {
        var path = Path.Combine(folder.FullName, "analytics.log");
        var log = new AnalyticsLog(path, limit: 1000);
        for (var i = 0; i < 100; i++)
            log.Add(new(AnalyticsKind.Event, "view", ("id", $"a\n{i}"), ("item_id", null)));

        // The sum covers all files in the folder, so a log split over several files may reach
        // twice the limit of 1000.
        Assert.InRange(folder.GetFiles().Sum(file => file.Length), 1000, 2000);
        // The newest entry must be in the main file. Its line break is written as an escape, so an
        // entry stays on one line.
        Assert.EndsWith("""{"id":"a\n99","item_id":null}}""", File.ReadLines(path).Last());
    }
}
