/*
 * Tests how ReadOnlyBundleManager shares one loaded bundle among several openers, with a loader
 * that queues its callbacks until the test answers them by hand. OpenLazy asks for the lazy
 * bundle, Deliver or Fail answers the oldest pending load, and the file systems handed out collect
 * in a list so that a test can choose when each is disposed. The bundle's IsLoaded then shows
 * whether the last holder has let go. The host is created before the manager and disposed after
 * it, and its error log shows what was reported.
 */
using System.Runtime.CompilerServices;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.Common;

namespace KelvoCore.Tests.Storage;

public sealed class BundleSharingTests : IDisposable
{
    private static readonly AsyncResourceRequestOption Option = new(null);

    private readonly TestHost host = new();
    private readonly HandLoader loader = new();
    private readonly ReadOnlyBundleManager manager;
    private readonly List<IReadOnlyFileSystem> opened = [];

    public BundleSharingTests()
    {
        var loaders = new GenericBundleLoader();
        loaders.AddMethod("hand", loader);
        // No loader is registered for the method named other, yet the catalogue accepts the entry;
        // the gap shows only when the bundle odd is opened.
        manager = new ReadOnlyBundleManager(EditableBundleCatalog.FromSerializable(new BundleCatalog
        {
            eagerEntries = [new() { method = "hand", address = { bundle = "eager" } }],
            lazyEntries = [new() { method = "hand", address = { bundle = "lazy" } },
                new() { method = "other", address = { bundle = "odd" } }],
        }), loaders);
    }

    public void Dispose()
    {
        manager.Dispose();
        host.Dispose();
    }

    [Fact]
    public void One_load_serves_all_who_wait_and_lasts_until_the_last_lets_go()
    {
        // The first receiver lets go and then throws, which must neither unload the bundle under
        // the others nor keep them from being answered.
        manager.OpenReadOnlyAsync("lazy", Option, files =>
        {
            files.Dispose();
            throw new TimeoutException();
        }, Log.Exception);
        OpenLazy();
        OpenLazy();
        var bundle = loader.Deliver();
        OpenLazy();
        // Two waiting requests and one made after delivery give three separate file systems, and
        // the late one starts no load.
        Assert.Equal((3, 0), (opened.Distinct().Count(), loader.Pending.Count));

        // The repeated Dispose must count once and be reported. If it counted twice, the disposal
        // of the second file system would use up the last hold and the read from the third would
        // fail.
        opened[0].Dispose();
        opened[0].Dispose();
        opened[1].Dispose();
        Assert.Equal([42], opened[2].GetBytes("thing"));
        opened[2].Dispose();
        Assert.False(bundle.IsLoaded);
        Assert.Equal(
            [typeof(TimeoutException), typeof(InvalidOperationException)],
            host.Errors.Select(entry => entry.Exception!.GetType()));

        OpenLazy();
        Assert.Single(loader.Pending);
    }

    [Fact]
    public void A_failed_load_tells_all_who_wait_and_the_next_request_starts_afresh()
    {
        var (failure, heard) = (new IOException(), new List<Exception>());
        // This error handler throws, and the next one in line must still hear of the failure.
        manager.OpenReadOnlyAsync("lazy", Option, opened.Add, _ => throw new TimeoutException());
        manager.OpenReadOnlyAsync("lazy", Option, opened.Add, heard.Add);
        loader.Pending.Dequeue().Fail(failure);
        Assert.Same(failure, Assert.Single(heard));

        OpenLazy();
        Assert.Single(loader.Pending);

        // An unknown load method is reported through the error callback, where it comes second
        // after the failed load.
        manager.OpenReadOnlyAsync("odd", Option, opened.Add, heard.Add);
        Assert.Equal("BundleLoadMethod not found: other", heard[1].Message);
    }

    [Fact]
    public void Asking_again_from_a_failure_within_the_call_leaves_one_load()
    {
        loader.FailsOnce = true;
        // The load fails before the call returns, so the handler asks again while the first
        // request is still being made. That inner request queues a load, and the one below must
        // join it, not start a second.
        manager.OpenReadOnlyAsync("lazy", Option, opened.Add, _ => OpenLazy());
        OpenLazy();
        Assert.Single(loader.Pending);
    }

    [Fact]
    public void Bundles_that_arrive_after_disposal_are_released_unreported()
    {
        OpenLazy();
        // Two loads are now pending, lazy and eager. Every callback writes to the error log, so an
        // empty log proves that none of them ran after disposal.
        manager.PrepareEagerBundlesAsync(Option, _ => Log.Error("progress"), () => Log.Error("success"), Log.Exception);
        manager.Dispose();
        Assert.False(loader.Deliver().IsLoaded);
        Assert.False(loader.Deliver().IsLoaded);
        Assert.Empty(opened);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Preparing_again_releases_the_earlier_bundle()
    {
        // The tuple is evaluated from left to right, so the second preparation runs while the
        // first bundle is still held.
        var (earlier, later) = (PrepareAndOpen(), PrepareAndOpen());
        Assert.Equal((false, true), (earlier.IsLoaded, later.IsLoaded));
        manager.Dispose();
        Assert.False(later.IsLoaded);

        AssetBundle PrepareAndOpen()
        {
            // The file system is disposed as soon as it is opened, yet the later bundle stays
            // loaded: the manager has its own hold, which ends with the next preparation or its
            // disposal.
            manager.PrepareEagerBundlesAsync(Option, _ => { }, () => manager.OpenReadOnly("eager").Dispose(), Log.Exception);
            return loader.Deliver();
        }
    }

    [Fact]
    public void A_leaked_file_system_is_reported_and_its_bundle_released_once_on_the_main_thread()
    {
        var releases = new List<bool>();
        Leak(releases);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // Finalizers run on a thread of their own, so the release has to be passed to the main
        // thread, which runs it in this step. A release on the finalizer thread would record
        // false.
        host.Step();
        Assert.Equal([true], releases);
        Assert.Contains(host.Errors, entry => entry.Text == "AssetBundleFileSystem is not disposed");
    }

    /// <summary>
    /// Kept out of line so that no local or register of the calling test keeps the file system
    /// reachable during the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Leak(List<bool> releases) =>
        _ = new AssetBundleFileSystem(new ReferenceCounted<AssetBundle>(NewBundle(), _ => releases.Add(MainThread.IsCurrent)));

    private static AssetBundle NewBundle() =>
        AssetBundle.FromBytes("test", new BundleWriter().AddText("thing.bytes", [42]).ToBytes());

    private void OpenLazy() => manager.OpenReadOnlyAsync("lazy", Option, opened.Add, Log.Exception);

    private sealed class HandLoader : AssetBundleLoader
    {
        public Queue<(Action<AssetBundle> Succeed, Action<Exception> Fail)> Pending { get; } = [];

        public bool FailsOnce { get; set; }

        /// <summary>
        /// Answers the oldest pending load and returns its bundle, so that the test can look at
        /// IsLoaded later. Throws if nothing is pending.
        /// </summary>
        public AssetBundle Deliver()
        {
            var bundle = NewBundle();
            Pending.Dequeue().Succeed(bundle);
            return bundle;
        }

        public override bool IsAlreadyPrepared(EditableBundleCatalog.Address address) => false;

        protected override void LoadAssetBundleAsync(
            EditableBundleCatalog.Address address, AsyncResourceRequestOption option,
            Action<AssetBundle> onSuccess, Action<Exception> onError)
        {
            if (!FailsOnce)
            {
                Pending.Enqueue((onSuccess, onError));
                return;
            }

            // Cleared before the callback, because the callback may ask again within this call and
            // that request must be queued, not failed.
            FailsOnce = false;
            onError(new IOException());
        }
    }
}
