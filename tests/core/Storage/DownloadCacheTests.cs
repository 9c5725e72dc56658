/*
 * Tests how eager bundles are downloaded into the cache folder and read back from it. A test puts
 * a fault on bundle two or alters its files, prepares again, and then compares Downloads and the
 * bundle's folder with what should have been fetched, kept or removed. Bundles are prepared in the
 * order one, two, three, so a fault in the second leaves the first cached and the third not yet
 * requested.
 */
using System.Diagnostics;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage;

namespace KelvoCore.Tests.Storage;

public sealed class DownloadCacheTests : ServedContent
{
    private const string Second = "/bundles/two.bundle";

    private static string FolderOfSecond => Path.Combine(Folders.Cache, "KelvoCoreAB", "Eager", "two");

    /// <summary>
    /// Directory.GetFiles throws if the folder does not exist, so this is read only after something
    /// has been put there.
    /// </summary>
    private static string[] CachedOfSecond => Directory.GetFiles(FolderOfSecond);

    [Theory]
    [InlineData("absent", "HTTP Error: http://127.0.0.1")]
    [InlineData("cut", "Network Error: http://127.0.0.1")]
    [InlineData("stalled", "Network Error: http://127.0.0.1")]
    [InlineData("swapped", "Failed to load AssetBundle: (path = ")]
    public void A_failed_download_ends_the_preparation_and_does_not_count_as_cached(string fault, string message)
    {
        // The last branch serves two cases with the same body, bundle one in place of two. With
        // status 404 the request itself fails; with 200 the download succeeds but the content
        // cannot be loaded as bundle two.
        if (fault == "cut")
            Services.Faults.Cut(Second);
        else if (fault == "stalled")
            Services.Faults.Stall(Second);
        else
            Services.Faults.Answer(Second, fault == "absent" ? 404 : 200, File.ReadAllBytes($"{Content}/bundles/one.bundle"));

        // The first download of a process may take seconds on a busy machine, and would not be done in the time given below.
        using var storage = NewStorage();
        Assert.Null(AnswerOf<byte[]>((done, fail) => storage.GetAssetBytesAsync("extra", Patient, done, fail)).Error);

        var progress = new List<BundlePreparationProgress>();
        Assert.StartsWith(message, Prepare(storage, progress, timeout: fault == "stalled" ? 2500 : null)!.Message);
        Assert.Equal([new(3, 1)], progress);
        Assert.Equal(["two", "three"], storage.GetEagerBundlePreparationInfo().downloadBundles.Select(entry => entry.bundle));

        // The fault is used up by the first attempt, so this one succeeds. Bundle two appears
        // twice in Downloads, once for each attempt, while bundle one comes from the cache.
        Assert.Null(Prepare(storage));
        Assert.Equal(["presets", "one", "two", "two", "three"], Downloads);
        Assert.Single(CachedOfSecond);
    }

    [Fact]
    public void A_damaged_file_is_downloaded_again_and_a_new_version_replaces_the_old()
    {
        using var storage = NewStorage();
        Prepare(storage);
        var first = Assert.Single(CachedOfSecond);
        Assert.Matches("^[0-9a-f]{32}_[0-9a-f]{8}[.]bundle$", Path.GetFileName(first));

        // The damaged file must lead to a new download and an informational entry in the log, not
        // to a failed preparation.
        File.WriteAllText(first, "damage");
        Assert.Null(Prepare(storage));
        Assert.Contains(Host.Entries, entry =>
            entry.Text.StartsWith("Failed to load from cache: ") && entry.Level == LogLevel.Information);

        Sample(version: 2).WriteTo(Content, Services.Address);
        using var updated = NewStorage();
        Assert.Null(Prepare(updated));
        Assert.Equal(2, updated.GetAssetBytes("image")[0]);
        // A new version gets a new file name, and the single file left shows that the old one was
        // removed.
        Assert.NotEqual(first, Assert.Single(CachedOfSecond));
        // Bundle two is fetched three times: at first, after the damage and for version 2. Bundles
        // one and three are the same in both versions and stay cached.
        Assert.Equal(["one", "two", "three", "two", "two"], Downloads);
    }

    [Fact]
    public void A_download_spares_that_of_another_window_and_relies_on_no_file_which_that_window_may_remove()
    {
        // The id in a part file's name tells whose download it is. The lowest id of another
        // running process stands for a window still at work, int.MaxValue for one that is gone.
        var otherWindow = Process.GetProcesses().Select(process => process.Id).Where(id => id != Environment.ProcessId).Min();
        var (underWay, abandoned) = ($"0_0.bundle.{otherWindow}.part", $"0_0.bundle.{int.MaxValue}.part");
        foreach (var name in new[] { underWay, abandoned })
            SafeFile.Replace(Path.Combine(FolderOfSecond, name), [1]);

        using var storage = NewStorage();
        var prepared = new List<Exception?>();
        storage.PrepareEagerBundlesAsync(Patient, _ => { }, () => prepared.Add(null), prepared.Add);
        Host.StepUntil(() =>
        {
            // Removes finished files on every poll, as another window might, so the preparation
            // must not depend on finding its file again.
            Array.ForEach(Directory.GetFiles(FolderOfSecond, "*.bundle"), File.Delete);
            return prepared.Count > 0;
        });

        Assert.Null(Assert.Single(prepared));
        // The abandoned part file and the test's own are gone; only that of the running process is
        // left.
        Assert.Equal([underWay], CachedOfSecond.Select(Path.GetFileName));
    }

    [Fact]
    public void Without_caching_no_file_is_left()
    {
        using var storage = NewStorage(eagerCache: CacheType.NoCaching);
        Assert.Null(Prepare(storage));
        Assert.Equal(500, storage.GetAssetBytes("note").Length);
        Assert.Empty(Directory.GetFiles(Folders.Temporary, "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_disposed_storage_stops_downloading_and_its_successor_waits_for_what_is_under_way()
    {
        var answers = 0;
        var loggedOut = NewStorage();
        // Each callback counts, so zero at the end proves that disposal silenced all three.
        loggedOut.PrepareEagerBundlesAsync(Patient, _ => answers++, () => answers++, _ => answers++);
        loggedOut.Dispose();

        using var next = NewStorage();
        Assert.Null(Prepare(next));
        // Bundle one appears once although both storages asked for it: the successor took over the
        // download under way.
        Assert.Equal(["one", "two", "three"], Downloads);
        Assert.Equal(0, answers);
    }

    /// <summary>
    /// The name becomes a folder in the cache path, where two dots or a slash would lead elsewhere.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(".")]
    [InlineData("..")]
    [InlineData("...")]
    [InlineData("../files")]
    [InlineData("a b")]
    [InlineData("a\0")]
    public void A_name_that_is_no_plain_folder_name_is_refused(string name)
    {
        var downloader = new AssetBundleDownloader(CacheType.Persistent, "Eager");
        // The callbacks are empty, so the refusal has to be thrown by the call itself.
        var error = Assert.Throws<ArgumentException>(() =>
            downloader.Load(Services.Address, name, new(1), 0, null, _ => { }, _ => { }));
        Assert.Equal($"name is not valid ({name})", error.Message);
    }
}
