/*
 * Checks the connection to the local services when they run as a process of their own: how windows
 * share it, how it is replaced when it dies and when it ends. The content folder determines a
 * state folder, whose address file tells a new window where running services are. Tests write that
 * file themselves to stage crashes and strangers on a port. They then step the host until the
 * connection has settled, and finally wait until the state folder is free again, which shows that
 * the process is gone.
 */
using System.Net.Sockets;
using System.Text;
using Kelvo.AssetStorage;
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace Kelvo.Tests;

public sealed class ServicesProcessTests : IDisposable
{
    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();

    /// <summary>
    /// Defaults to a scratch folder. The state folder and the address file are derived from it on
    /// each use, so a test that wants other content must set it before it connects.
    /// </summary>
    private string Content { get => field ?? Path.Combine(folders.Root, "content"); set; }

    private string State => LocalServicesConnection.StateFolderFor(Content);

    private string AddressFile => Path.Combine(State, "address");

    public void Dispose()
    {
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void Two_windows_that_start_together_share_one_process_which_ends_after_the_last()
    {
        // As after a crash: the address of services that are gone, and whose port a stranger has now.
        using var stranger = ServiceHost.Start(Content);
        Announce(new Uri(stranger.Address, "windows/gone"));
        var windows = new List<LocalServicesConnection>();
        LocalServicesConnection.Open(Content, windows.Add, Log.Exception);
        LocalServicesConnection.Open(Content, windows.Add, Log.Exception);
        // Errors count towards the two awaited answers, so a failed opening ends the wait and is
        // then shown by the next assertion.
        host.StepUntil(() => windows.Count + host.Errors.Count == 2);
        Assert.Empty(host.Errors);
        Assert.Equal(windows[0].Address, windows[1].Address);
        Assert.NotEqual(stranger.Address, windows[0].Address);

        windows[0].Dispose();
        // Gives the process time to end wrongly after the first window has left. The connection
        // made next succeeds only if it still listens for the second window.
        Thread.Sleep(2000);
        new TcpClient("127.0.0.1", windows[1].Address.Port).Dispose();

        windows[1].Dispose();
        WaitForServicesToEnd();
        Assert.Throws<SocketException>(() => new TcpClient("127.0.0.1", windows[1].Address.Port));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Services_that_die_come_back_and_the_open_storage_finds_them(bool isPortTaken)
    {
        NeedOwners();
        var writer = new ContentWriter();
        // A lazy bundle is not among the eager ones that OpenStorage prepares, so its bytes are
        // still to be fetched when the first services are gone.
        writer.Lazy("extras").AddAsset("Hat", "hat", [4]);
        writer.WriteTo(Content);
        var dying = ServiceHost.Start(new ServiceOptions(Content) { Port = RunningProgram.LastingPort });
        var address = dying.ConnectAddress;
        Announce(address);
        var services = Connect();
        using var storage = OpenStorage(services);

        // The next services ask for the announced port, so this stands for a stranger who has taken theirs meanwhile.
        using var stranger = ServiceHost.Start(Content);
        // If the port is free, the old address stays announced and the new services are expected
        // on the same port. If it is taken, the announcement names the stranger's port and they
        // must end up on another.
        var last = isPortTaken ? new Uri(stranger.Address, "windows/gone") : address;
        // This has to be in the file before the services die, because their successors go by the
        // announced address.
        Announce(last);
        dying.Dispose();
        // Three things must hold: the file has a new address, the connection has moved to that
        // address's port, and this port differs from the old one exactly when the port was taken.
        // With a free port only the rest of the address changes.
        host.StepUntil(() => File.ReadAllText(AddressFile) is var now && now != last.AbsoluteUri
            && new Uri(now).Port == services.Address.Port && (services.Address.Port != address.Port) == isPortTaken);
        // The storage was opened on the old address, so this succeeds only if it asks the
        // connection for the current one.
        Assert.Equal([4], host.Await<byte[]>((done, fail) => storage.GetAssetBytesAsync("hat", new(null), done, fail)));

        services.Dispose();
        WaitForServicesToEnd();
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Services_that_cannot_start_again_at_first_are_tried_until_they_can()
    {
        NeedOwners();
        var dying = ServiceHost.Start(Content);
        Announce(dying.ConnectAddress);
        var announced = File.ReadAllText(AddressFile);
        var services = Connect();
        // A file in the place of the folder makes each start fail until it is deleted below.
        File.WriteAllText(LocalServicesConnection.RecordsFolder, "A file where the folder should be.");
        dying.Dispose();
        host.StepUntil(() => host.Errors.Count > 0);

        File.Delete(LocalServicesConnection.RecordsFolder);

        // The file may be absent while no services run, so its existence is checked before it is
        // read.
        host.StepUntil(() => File.Exists(AddressFile) && File.ReadAllText(AddressFile) != announced);
        new TcpClient("127.0.0.1", new Uri(File.ReadAllText(AddressFile)).Port).Dispose();
        services.Dispose();
        WaitForServicesToEnd();
        // Starting is tried repeatedly, but the trouble is expected to be reported just once.
        Assert.Single(host.Errors);
    }

    [Fact]
    public void The_starter_pack_arrives_whole_through_the_services_process()
    {
        Content = LocalServicesConnection.BuiltContentFolder;
        using var built = ContentFolder.Open(Content);
        // The connection must be closed at the end of this block, since the process stays as long
        // as a window is open and the wait below would run out.
        using (var services = Connect())
        {
            using var storage = OpenStorage(services);
            Assert.All(built.AssetCatalog.AssetEntries, asset =>
                Assert.True(built.GetAssetBytes(asset.id).SequenceEqual(storage.GetAssetBytes(asset.id))));

            // Presets and thumbnails are in the lazy bundles.
            foreach (var type in new[] { "F00", "M00" })
                Assert.NotEmpty(
                    host.Await<Model>((done, fail) => DefaultCharacter.Create(storage, type, done, fail)).Transferables);

            var thumbnails = storage.AssetCatalog.TransferableGroupEntries.Select(group => group.thumbnailAddress);
            // One thumbnail for each bundle is enough to make every bundle that holds thumbnails
            // load.
            foreach (var thumbnail in thumbnails.OfType<BundleContentAddress>().DistinctBy(address => address.bundle))
                host.Await<Texture2D>((done, fail) => storage.GetObjectAsync(thumbnail, new(null), done, fail));
        }

        WaitForServicesToEnd();
        Assert.Empty(host.Errors);
    }

    /// <summary>A window trusts services without its user's key, as these tests start them, only if the system vouches.</summary>
    private static void NeedOwners() => Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux tells whose a socket is.");

    private LocalServicesConnection Connect() =>
        host.Await<LocalServicesConnection>((done, fail) => LocalServicesConnection.Open(Content, done, fail));

    /// <summary>
    /// Opens a remote storage on the connection and returns it with its eager bundles loaded. The
    /// two URLs are fixed now and rely on the address ending in a slash, while the origin is given
    /// as a callback so that it follows the connection to new services.
    /// </summary>
    private IBundleAssetStorage OpenStorage(LocalServicesConnection services)
    {
        var settings = AssetStorageSettings.Create(
            $"{services.Address}catalog.json.gz", $"{services.Address}catalog.sha256",
            currentOrigin: () => services.Address.GetLeftPart(UriPartial.Authority));
        var storage = host.Await<IBundleAssetStorage>((done, fail) =>
            AssetStorageUtil.CreateRemoteBundleAssetStorage(settings, done, fail));
        host.Await((done, fail) => storage.PrepareEagerBundlesAsync(new(null), _ => { }, done, fail));
        return storage;
    }

    private void Announce(Uri address) => SafeFile.Replace(AddressFile, Encoding.UTF8.GetBytes(address.AbsoluteUri));

    /// <summary>
    /// TryTake gives null while a process holds the state folder, so getting it means that the
    /// services have ended. The using lets go of it at once. The wait blocks this thread without
    /// stepping the host, and fails after twenty seconds.
    /// </summary>
    private void WaitForServicesToEnd() => Assert.True(SpinWait.SpinUntil(() =>
    {
        using var free = StateFolder.TryTake(State);
        return free is not null;
    }, TimeSpan.FromSeconds(20)));
}
