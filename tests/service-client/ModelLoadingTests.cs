/*
 * Loads models through the two deserializers and checks what they request, keep and evict. A test
 * first arranges cached files, licences or index entries, then calls Load, which queues a licence
 * and a download and waits for the scene object or the error. Afterwards it compares the requests
 * in Seen with the files left in Downloads or Shared. Cached files are named after model and
 * version, so the usual one is m_v2. A test that provokes a logged error must clear it, or the
 * base class fails it.
 */
using System.IO.Compression;
using Kelvo.Engine.Drawing;
using KelvoSDK.Extension.Multiplay;

namespace KelvoSDK.Tests;

public sealed class ModelLoadingTests : ScriptedTest
{
    private const string Future = "2999-01-01T00:00:00+09:00";
    private const string Past = "2001-01-01T00:00:00+09:00";

    private static readonly byte[] Vrm = ForeignFile.Create().ToBytes();

    private static string Downloads => PathUtil.ModelCacheDirectoryPath;

    private static string Shared => PathUtil.MultiplayCharacterModelVersionCacheDirectoryPath;

    /// <summary>
    /// The model's latest version is v2. A file of v1 or a missing file costs two requests, licence
    /// and download; an expired licence costs one, since the file is still good. An expiry that
    /// cannot be parsed, such as soon, counts as expired.
    /// </summary>
    [Theory]
    [InlineData("v2", Future, true, 0)]
    [InlineData("v2", Past, true, 1)]
    [InlineData("v2", "soon", true, 1)]
    [InlineData("v1", Future, true, 2)]
    [InlineData("v2", Future, false, 2)]
    public void Only_what_the_cache_lacks_is_asked_for(string version, string expiry, bool hasFile, int requests)
    {
        new ModelFileSave().Save(License("m", version, expiry), Vrm);
        // Removes the file but leaves its licence, so a valid licence alone must not pass for a
        // cached model.
        if (!hasFile)
            ModelCacheFile.DeleteFile("m_v2");
        var before = DateTime.Now;

        var root = Load(Gzip(Vrm));

        Assert.Contains(root.GetComponentsInTree<Renderer>(), renderer => renderer.Enabled);
        Assert.Equal(requests, Seen.Count);
        Assert.Equal(["m_v2"], FilesIn(Downloads));
        Assert.Equal(Vrm, ModelCacheFile.ReadBytes("m_v2"));
        // Reads the storage back from disk, so the assertion covers what was saved and not what is
        // in memory. The access time must move even when nothing was requested.
        LocalStorage.Reload();
        Assert.True(LicenseManager.LoadExistLicense("m") is { } entry && !entry.IsExpired() && entry.lastAccessTime >= before);
    }

    /// <summary>
    /// With the new model there are five files. A limit of 3 drops a and c, both from 2001; a limit
    /// of 4 drops only a. The new model stays even at 0. At a limit of 1 the folders differ:
    /// Downloads keeps everything, Shared only the new model.
    /// </summary>
    [Theory]
    [InlineData(false, 3u, "b_v d_v m_v2")]
    [InlineData(false, 4u, "b_v c_v d_v m_v2")]
    [InlineData(false, 1u, "a_v b_v c_v d_v m_v2")]
    [InlineData(false, 0u, "m_v2")]
    [InlineData(true, 4u, "b_v c_v d_v m_v2")]
    [InlineData(true, 1u, "m_v2")]
    [InlineData(true, 0u, "m_v2")]
    public void A_download_evicts_what_was_used_longest_ago(bool isShared, uint limit, string left)
    {
        var index = CacheFileInfoStorage.MultiplayCharacterModelVersion;
        // Access times live in the licences for Downloads and in the index for Shared, so both are
        // filled whichever folder is under test.
        foreach (var (id, year) in new[] { ("a", 2001), ("b", 2003), ("c", 2001), ("d", 2002) })
        {
            var used = new DateTime(year, 1, 1, 0, 0, 0, DateTimeKind.Local);
            new CacheFolder(isShared ? Shared : Downloads).Write($"{id}_v", [1]);
            new CachedLicense(License(id, "v")) { lastAccessTime = used }.Save();
            index.SetValue($"{id}_v", new CacheFileInfo { FilePath = $"{id}_v", LastAccessTime = used });
        }

        LocalStorage.Reload();
        Load(Vrm, isShared, limit);
        Assert.Equal(left.Split(' '), FilesIn(isShared ? Shared : Downloads));
    }

    [Fact]
    public void A_download_does_not_evict_the_model_that_another_load_is_about_to_read()
    {
        var index = CacheFileInfoStorage.MultiplayCharacterModelVersion;
        var files = new CacheFolder(Shared);
        new CharacterModelVersionFileSave(index, files).Save(License("m", "v2"), Vrm);
        new CharacterModelVersionFileSave(index, files).Save(License("a", "v"), Vrm);
        // Makes m the oldest entry and so the first candidate for eviction.
        index.GetObject("m_v2")!.LastAccessTime = DateTime.MinValue;

        AnswerData(ServiceJson.Write(License("m", "v2")));
        // Creating the loader is enough to protect m, although its file has not been read yet. The
        // load of a third model with a limit of 2 must then evict a.
        Host.Await<IModelLoader>((done, fail) => MultiplayModelLoaderFactory.Create(
            "l", HubMultiplayModelDeserializer.Instance, new HubModelDeserializerOption(), done,
            error => fail(new(error.message))));
        Load(Vrm, isShared: true, limit: 2, id: "new");

        Assert.Equal(["m_v2", "new_v2"], FilesIn(Shared));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_download_that_is_no_model_or_a_gzip_bomb_is_not_kept(bool isBomb)
    {
        // The bomb packs 257 blocks of 1 MiB into a small body and must be stopped while
        // unpacking. The other body is no model at all and fails with a different message.
        var body = isBomb ? Gzip(new byte[1 << 20], times: 257) : "<html>"u8.ToArray();
        Assert.Equal(isBomb, Assert.Throws<InvalidDataException>(() => Load(body)).Message.Contains("unpacks"));
        Assert.Empty(FilesIn(Downloads));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_damaged_cached_file_fails_once_and_is_dropped(bool isShared)
    {
        Load(Vrm, isShared);
        var folder = isShared ? Shared : Downloads;
        // Cuts the cached file to 50 bytes. The next load reads it and fails, but must delete it
        // so that a later load can fetch it again.
        File.WriteAllBytes(Path.Combine(folder, "m_v2"), Vrm[..50]);
        Assert.Throws<InvalidDataException>(() => Load(Vrm, isShared));
        Assert.Empty(FilesIn(folder));
    }

    [Fact]
    public void A_model_that_cannot_be_cached_is_delivered_and_no_name_leaves_the_folder()
    {
        // The id would put the file outside its folder. Only the caching fails, with a logged
        // error; the model itself is still delivered.
        Assert.True(Load(Vrm, isShared: true, id: "../escaped").IsAlive);
        Assert.Empty(Directory.GetFiles(PathUtil.TemporaryCachePath, "escaped*", SearchOption.AllDirectories));
        ExpectLoggedError();
    }

    [Fact]
    public void A_shared_licence_prolongs_its_own_file_and_expired_files_go()
    {
        var index = CacheFileInfoStorage.MultiplayCharacterModelVersion;
        var cache = new CharacterModelVersionFileSave(index, new CacheFolder(Shared));
        cache.Save(License("m", "v2", Past), Vrm);
        cache.Save(License("old", "v", Past), Vrm);

        // The new licence runs until 2999, so m is kept and its index entry prolonged, while old
        // goes. The empty download would fail as a model, and the single request confirms that it
        // was not used.
        Load([], isShared: true);

        Assert.Equal(["GET /api/download_licenses/l?"], Lines);
        Assert.Equal(["m_v2"], FilesIn(Shared));
        // Midnight at +09:00 on the first day of 2999 still falls in 2998 in UTC, so the pattern
        // accepts any year that begins with 299.
        Assert.Matches(
            """^\{"_data":\[\{"_key":"m_v2","_value":\{"_filePath":"m_v2","_lastAccessTime":".+","_expiresAt":"299.+"}}]}$""",
            File.ReadAllText(PathUtil.TemporaryKeyValueStorageFilePath("multiplay_character_model_version_cache")));
        var reopened = CacheFileInfoStorage.InitializeInstanceForce("multiplay_character_model_version_cache", Shared);
        Assert.Equivalent(index.GetObject("m_v2"), reopened.GetObject("m_v2"));
    }

    [Fact]
    public void Broken_indexes_cost_only_what_was_cached()
    {
        File.WriteAllText(PathUtil.LocalStorageFilePath, "{\"m\":");
        // Not a readable index, so the orphan written next has no entry and must be gone after the
        // loads. The broken local storage, in contrast, is kept under another name.
        Kelvo.Engine.Files.SafeFile.Replace(
            PathUtil.TemporaryKeyValueStorageFilePath("multiplay_character_model_version_cache"), [1]);
        new CacheFolder(Shared).Write("orphan", [1]);

        Load(Vrm);
        Load(Vrm, isShared: true);

        Assert.Equal("{\"m\":", File.ReadAllText($"{PathUtil.LocalStorageFilePath}.broken"));
        Assert.Equal(["m_v2", "m_v2"], [.. FilesIn(Downloads), .. FilesIn(Shared)]);
        ExpectLoggedError();
    }

    [Fact]
    public void Stored_values_come_back_from_the_file_unless_they_are_volatile()
    {
        var now = DateTime.Now;
        // Too large for a double to hold exactly, so a number that passed through one would come
        // back changed.
        LocalStorage.SetValue("long", long.MaxValue);
        LocalStorage.SetValue("time", now);
        LocalStorage.SetVolatilityValue("flag", true);
        // Setting the value normally after a volatile one makes it last, so flag returns from the
        // file while gone falls back to the default 7.
        LocalStorage.SetValue("flag", true);
        LocalStorage.SetVolatilityValue("gone", 1);
        LocalStorage.Save();
        LocalStorage.Reload();

        Assert.Equal(long.MaxValue, LocalStorage.GetLong("long"));
        Assert.Equal(now, LocalStorage.GetDateTime("time"));
        Assert.True(LocalStorage.GetBoolean("flag"));
        Assert.Equal(7, LocalStorage.GetInt("gone", 7));
        Assert.Empty(LocalStorage.GetGenericObjectArray<CachedLicense>());
    }

    [Fact]
    public void The_worker_has_run_all_jobs_in_order_when_it_reports_no_work()
    {
        using var worker = new WorkerTaskQueue();
        // The list has no lock. Reading it is sound only because ExistQueueEvent turns false after
        // the last job has finished, not when it is taken from the queue.
        List<int> done = [];
        foreach (var job in Enumerable.Range(0, 100))
            worker.Enqueue(() => done.Add(job));

        Host.StepUntil(() => !worker.ExistQueueEvent);
        Assert.Equal(Enumerable.Range(0, 100), done);
    }

    private static DownloadLicense License(string id, string version, string expiry = Future) =>
        new() { id = "l", character_model_id = id, character_model_version_id = version, expires_at = expiry };

    /// <summary>
    /// A folder not yet created counts as empty, and sorting makes the result independent of the
    /// file system's order.
    /// </summary>
    private static string[] FilesIn(string folder) =>
        Directory.Exists(folder) ? [.. new DirectoryInfo(folder).GetFiles().Select(file => file.Name).Order()] : [];

    private static byte[] Gzip(byte[] bytes, int times = 1)
    {
        var packed = new MemoryStream();
        // The stream must be closed before the bytes are taken, because the end of the gzip data
        // is written on disposal.
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
        {
            for (var i = 0; i < times; i++)
                gzip.Write(bytes);
        }

        return packed.ToArray();
    }

    private SceneObject Load(byte[] download, bool isShared = false, uint limit = 10, string id = "m")
    {
        // Queued in the order the client asks: licence, then file. On a cache hit one or both stay
        // unused. The shared way starts from licence l and the other from a ready model, so
        // neither requests the model itself.
        AnswerData(ServiceJson.Write(License(id, "v2")));
        AnswerBytes(download);
        var option = new HubModelDeserializerOption { MaxCacheCount = limit };
        var model = new CharacterModel { id = id, latest_character_model_version = { id = "v2" } };
        return Host.Await<SceneObject>((done, fail) =>
        {
            if (isShared)
                HubMultiplayModelDeserializer.Instance.LoadCharacterAsync("l", option, done, null, fail);
            else
                HubModelDeserializer.Instance.LoadCharacterAsync(model, option, done, null, fail);
        });
    }
}
