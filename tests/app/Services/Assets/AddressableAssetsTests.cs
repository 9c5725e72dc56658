/*
 * Loads scenes and assets by address from bundles that a local service hands out over HTTP. The
 * constructor writes an address table and two bundles to a scratch folder, starts the service on
 * it and points AddressableAssets there. A test then loads through AddressLoader, and Wait runs
 * the host until the handle has an outcome, be it a result or an exception. Several tests damage,
 * replace or delete files in the served folder between loads to see what fails, what is cached and
 * what stays in memory.
 */
using System.IO.Compression;
using System.IO.Hashing;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.LocalServices;
using Kelvo.ResourceProviders;

namespace Kelvo.Tests;

public sealed class AddressableAssetsTests : IDisposable
{
    private const string Hash = "0123456789abcdef0123456789abcdef";

    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();
    private readonly ServiceHost services;

    public AddressableAssetsTests()
    {
        // The floor is only the model that the writer stores. It is destroyed once the bundles are
        // written, because tests expect the main scene to have no roots.
        var floor = new SceneObject("Floor");
        floor.AddComponent(new MeshRenderer { Mesh = new GpuMesh("Floor") });
        var writer = new AddressTableWriter();
        writer.Bundle("world").AddScene("Town", [floor]).AddTemplate("Tile", floor);
        writer.Bundle("common").AddText("Note", "Hello");
        // The last argument makes the town depend on the "common" bundle, so damage to that bundle
        // fails the town as well, though its scene lies in "world".
        writer.Add("worlds/town", "world", "Town", "common");
        writer.Add("tile", "world", "Tile");
        writer.Add("note", "common", "Note");
        writer.WriteTo(Served);
        floor.DestroyNow();
        // The service gets the parent of the served folder as its root, so the table's own folder
        // remains part of the requested path.
        services = ServiceHost.Start(Path.GetDirectoryName(Served)!);
        AddressableAssets.Use(() => services.Address.AbsoluteUri);
    }

    private string Served => Path.Combine(folders.Root, "content", AddressTable.Folder);

    /// <summary>
    /// The services stop before the scratch folders go, as they serve files from them.
    /// </summary>
    public void Dispose()
    {
        host.Dispose();
        services.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void A_scene_that_is_loaded_and_unloaded_twenty_times_leaves_nothing_behind()
    {
        Assert.Null(Wait(AddressLoader.DownloadDependencies("worlds/town")).Exception);
        // ToList makes the twenty visits happen here. Without it the lazy query would run only
        // inside the assertion, after the garbage collection.
        var meshes = Enumerable.Range(0, 20).Select(_ => VisitTown()).ToList();

        GC.Collect();
        Assert.DoesNotContain(meshes, mesh => mesh.IsAlive);
        Assert.Equal([Scene.Main], Scene.All);
        Assert.Empty(Scene.Main.Roots);
        Assert.Empty(host.Entries);
    }

    [Fact]
    public void A_released_asset_stays_whole_while_a_copy_lives_and_then_comes_from_the_cache()
    {
        var first = AddressLoader.LoadAsset<SceneObject>("tile");
        var second = AddressLoader.LoadAsset<SceneObject>("tile");
        var template = Wait(first).Result!;
        Assert.Same(template, Wait(second).Result);
        first.Release();
        // The second release of the same handle must not use up the hold of the other handle, so
        // the template has to survive the unloading that follows.
        first.Release();
        UnloadUnused();
        Assert.True(template.IsAlive);

        // Once the second handle is released, only the clone still uses the mesh. That use alone
        // must keep the mesh alive until the clone is destroyed.
        var copy = template.Clone();
        var mesh = copy.GetComponent<Renderer>()!.Mesh!;
        second.Release();
        UnloadUnused();
        Assert.True(mesh.IsAlive);

        copy.DestroyNow();
        UnloadUnused();
        Assert.False(mesh.IsAlive || template.IsAlive);

        // With the bundle gone from the served folder, a load can succeed only from what was
        // cached earlier.
        File.Delete(Path.Combine(Served, "world.bundle"));
        Assert.True(Wait(AddressLoader.LoadAsset<SceneObject>("tile")).Result.Exists());
    }

    [Fact]
    public void Steps_run_in_order_outside_the_call_and_hear_of_a_failure_after_the_first_has_released_the_handle()
    {
        var heard = new List<string>();
        var handle = AddressLoader.LoadAsset<TextAsset>("nothing");
        // The first step releases the handle while its steps are running, and the second must
        // still get the exception.
        handle.OnCompleted(_ => handle.Release()).OnCompleted(outcome => heard.Add(outcome.Exception!.Message));
        Wait(handle);
        // A step added after completion does not run inside this call, which is why the list still
        // has a single entry below. It runs in the next Step, even though the handle is no longer
        // valid.
        handle.OnCompleted(_ => heard.Add("late"));
        Assert.Contains("\"nothing\"", Assert.Single(heard));
        Assert.False(handle.IsValid);

        host.Step();
        Assert.Equal("late", heard[1]);
        // The address exists but names a text, so the load fails by type and not by a missing
        // address.
        Assert.Contains("\"note\" is no Scene", Wait(AddressLoader.LoadScene("note")).Exception!.Message);
    }

    [Theory]
    [InlineData("table.json", 0)]
    [InlineData("common.bundle", 2)]
    public void A_damaged_file_fails_the_load_after_its_retries_and_the_next_load_starts_afresh(string name, int retries)
    {
        var file = Path.Combine(Served, name);
        var sound = File.ReadAllBytes(file);
        // Twenty bytes are too few for either file to be read. A damaged table fails without a
        // retry, a damaged bundle after two, and both end in the same exception type.
        File.WriteAllBytes(file, sound[..20]);
        Assert.IsType<InvalidDataException>(Wait(AddressLoader.LoadScene("worlds/town")).Exception);
        Assert.Equal(retries, host.Entries.Count(entry => entry.Text.Contains("retrying (")));

        // The restored file must be enough for success, so neither the failure nor the damaged
        // bytes may be kept from the first load.
        File.WriteAllBytes(file, sound);
        Assert.Equal("Town", Wait(AddressLoader.LoadScene("worlds/town")).Result!.Name);
    }

    /// <summary>
    /// The three replacements break the JSON itself by dropping a closing quote, name a component
    /// type that does not exist, and change the number of a resource reference.
    /// </summary>
    [Theory]
    [InlineData("\"objects\"", "\"objects")]
    [InlineData("MeshRenderer", "Nonsense")]
    [InlineData("resource/0", "resource/9")]
    public void A_damaged_scene_in_a_sound_bundle_fails_by_name_and_leaves_nothing_open(string sound, string damaged)
    {
        // The archive gets its directory only when it is disposed, so the nested usings have to
        // end before the bytes are taken from the stream.
        using var file = new MemoryStream();
        using (var original = ZipFile.OpenRead(Path.Combine(Served, "world.bundle")))
        using (var reader = new StreamReader(original.GetEntry("scene/Town")!.Open()))
        using (var zip = new ZipArchive(file, ZipArchiveMode.Create))
        using (var writer = new StreamWriter(zip.CreateEntry("scene/Town").Open()))
            writer.Write(reader.ReadToEnd().Replace(sound, damaged));

        var bytes = file.ToArray();
        // The checksum is computed from the damaged bytes. The bundle therefore passes as sound,
        // and the failure has to come from reading the scene.
        var table = new AddressTable([new("torn", Hash, Crc32.HashToUInt32(bytes))], [new("worlds/Town", "torn", "Town", [])]);
        File.WriteAllBytes(Path.Combine(Served, "torn.bundle"), bytes);
        File.WriteAllBytes(Path.Combine(Served, AddressTable.FileName), table.ToBytes());

        var error = Wait(AddressLoader.LoadScene("worlds/Town")).Exception;
        Assert.Contains("Town", Assert.IsType<InvalidDataException>(error).Message);
        // A scene that fails halfway must be closed again and must not leave objects in the main
        // scene.
        Assert.Equal([Scene.Main], Scene.All);
        Assert.Empty(Scene.Main.Roots);
    }

    [Fact]
    public void A_provider_that_throws_fails_the_load()
    {
        var table = new AddressTable([new("no good", Hash, 0)], [new("odd", "no good", "Odd", [])]);
        File.WriteAllBytes(Path.Combine(Served, AddressTable.FileName), table.ToBytes());
        // The exception has to arrive as the outcome of the handle. If it escaped from the load
        // instead, Wait would not return it.
        Assert.IsType<ArgumentException>(Wait(AddressLoader.LoadAsset<object>("odd")).Exception);
    }

    [Theory]
    [InlineData("file:///a.bundle", Hash, "a", "Invalid path for KelvoAssetBundleProvider: file:///a.bundle")]
    [InlineData("http://localhost/a", null, "a", "No option for KelvoAssetBundleProvider: http://localhost/a")]
    [InlineData("http://[", Hash, "a", "Invalid path for KelvoAssetBundleProvider: http://[")]
    [InlineData("http://localhost/a", "xyz", "a", "Invalid hash for KelvoAssetBundleProvider: xyz")]
    [InlineData("http://localhost/a", Hash, "", "No bundle name for asset bundle")]
    public void A_request_that_makes_no_sense_fails_at_once(string path, string? hash, string name, string message)
    {
        Exception? failure = null;
        // A null hash stands for a location without any options, which has a message of its own.
        var location = new ResourceLocation(path, hash is null ? null : new AssetBundleRequestOptions(name, hash, 0));
        // The host is not stepped afterwards, so the failure must be reported before Provide
        // returns.
        new KelvoAssetBundleProvider().Provide(new ProvideHandle(location, (_, error) => failure = error));
        Assert.Equal(message, failure?.Message);
    }

    /// <summary>
    /// Loads the town, unloads it and returns only a weak reference to its mesh, since a strong one
    /// would keep the mesh alive and spoil the caller's check.
    /// </summary>
    private WeakReference VisitTown()
    {
        var handle = AddressLoader.LoadScene("worlds/town");
        var scene = Scene.Active = Wait(handle).Result!;
        var mesh = new WeakReference(Assert.Single(scene.Roots).GetComponent<Renderer>()!.Mesh);
        // The town is the active scene, so this object is created in it and must vanish with it.
        // Left in the main scene, it would show up among the roots there.
        _ = new SceneObject("Visitor");
        host.Await((done, _) => AddressLoader.UnloadScene(handle, done));
        UnloadUnused();
        return mesh;
    }

    /// <summary>
    /// The failure callback of Await is ignored because the outcome carries the exception itself,
    /// which lets tests inspect failed loads.
    /// </summary>
    private LoadOutcome<T> Wait<T>(LoadHandle<T> handle) where T : class =>
        host.Await<LoadOutcome<T>>((done, _) => handle.OnCompleted(done));

    private void UnloadUnused() => host.Await((done, _) => UnusedAssets.Unload(done));
}
