/*
 * Packs entries with BundleWriter, loads them back from bytes on disk and checks what a bundle
 * gives out, or that it refuses a damaged or oversized file. Asynchronous answers arrive only
 * while the host steps, so LoadFile steps it until the callback has run.
 */
using System.IO.Hashing;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Files;

public sealed class AssetBundleTests : IDisposable
{
    private static readonly Color32[] Pixels = [new(1, 2, 3), new(4, 5, 6, 7)];

    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();

    public void Dispose()
    {
        // The host goes first, so the folders still exist while it shuts down.
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void The_order_of_adding_does_not_change_the_bytes() => Assert.Equal(
        new BundleWriter().AddText("a", "first").AddText("b", "second").ToBytes(),
        new BundleWriter().AddText("b", "second").AddText("a", "first").ToBytes());

    [Fact]
    public void Entries_load_by_exact_name_as_fresh_objects_that_outlive_file_and_bundle()
    {
        var bytes = new BundleWriter()
            .AddText("notes/帽子", "hat")
            .AddTexture("icon", new Picture(1, 2, Pixels).EncodePng())
            .ToBytes();
        var bundle = LoadFile(bytes, Crc32.HashToUInt32(bytes))!;

        Assert.Equal("hat"u8.ToArray(), bundle.LoadText("notes/帽子")!.Bytes);
        Assert.Null(bundle.LoadText("Notes/帽子"));
        // An entry of another kind gives null, not an exception.
        Assert.Null(bundle.LoadText("icon"));

        var icons = new List<EngineObject?> { bundle.Load("icon") };
        bundle.LoadAsync("icon", icons.Add);
        // The callback must not run inside LoadAsync itself; the second icon comes with a later
        // step.
        Assert.Single(icons);
        host.StepUntil(() => icons.Count == 2);
        bundle.DestroyNow();
        // Destroying the first icon must leave the second intact, as each load makes its own
        // object.
        icons[0]!.DestroyNow();
        Assert.Equal(Pixels, ((Texture2D)icons[1]!).GetPixels());
    }

    [Theory]
    [InlineData(0, 1u)]
    [InlineData(10, 0u)]
    public void A_file_with_another_crc_or_without_its_end_gives_no_bundle(int cut, uint crcError)
    {
        var bytes = new BundleWriter().AddText("a", "text").ToBytes()[..^cut];
        // With a cut of 10 the checksum is taken from the shortened bytes and matches, so only the
        // missing end can give the file away.
        Assert.Null(LoadFile(bytes, Crc32.HashToUInt32(bytes) ^ crcError));
        Assert.Contains("test.bundle", Assert.Single(host.Entries).Text);
    }

    [Fact]
    public void An_oversized_file_is_refused_unread()
    {
        var path = Path.Combine(Folders.Cache, "huge.bundle");
        // Setting the length makes the file big without writing its content, and 1L keeps the sum
        // in 64 bits.
        using (var file = File.Create(path))
            file.SetLength(AssetBundle.LargestFile + 1L);

        Assert.Contains("is larger than", Assert.Throws<InvalidDataException>(() => AssetBundle.LoadFromFile(path, 0)).Message);
    }

    private AssetBundle? LoadFile(byte[] bytes, uint crc)
    {
        var path = Path.Combine(Folders.Cache, "test.bundle");
        File.WriteAllBytes(path, bytes);
        // A list tells an answer of null from no answer yet, and Single fails if the callback runs
        // twice.
        var answers = new List<AssetBundle?>();
        AssetBundle.LoadFromFileAsync(path, crc, answers.Add);
        host.StepUntil(() => answers.Count > 0);
        // The file is gone before the caller loads any entry, so the bundle has to manage without
        // it.
        File.Delete(path);
        return answers.Single();
    }
}
