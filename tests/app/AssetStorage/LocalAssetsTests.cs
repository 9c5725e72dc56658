/*
 * Tests the local services from outside: how connections share their process, and how built
 * content is read through them. Opening answers through callbacks, so the tests step the host
 * until an answer or an error has come. Both tests close what they opened and then wait until the
 * state folder is free, before Dispose ends the host and the scratch folders.
 */
using System.Net.Sockets;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using Kelvo.Services;
using KelvoCore.AssetStorage;

namespace Kelvo.Tests.AssetStorage;

public sealed class LocalAssetsTests : IDisposable
{
    private readonly ScratchFolders folders = new();
    private readonly TestHost host = new();

    private string Content => Path.Combine(folders.Root, "content");

    private string State => LocalServicesConnection.StateFolderFor(Content);

    public void Dispose()
    {
        host.Dispose();
        folders.Dispose();
    }

    [Fact]
    public void Two_windows_that_start_together_share_one_process_which_ends_after_the_last()
    {
        // As after a crash: the address of services that are gone.
        SafeFile.Replace(Path.Combine(State, "address"), "http://127.0.0.1:1/windows/gone"u8.ToArray());
        var windows = new List<LocalServicesConnection>();
        // No step runs between the two calls, so the second does not wait for the first to be
        // connected.
        LocalServicesConnection.Open(Content, windows.Add, Log.Exception);
        LocalServicesConnection.Open(Content, windows.Add, Log.Exception);
        // Errors count too, so a failed opening ends the wait and is reported by the next check.
        host.StepUntil(() => windows.Count + host.Errors.Count == 2);
        Assert.Empty(host.Errors);
        Assert.Equal(windows[0].Address, windows[1].Address);

        windows[0].Dispose();
        // The pause gives a process that wrongly ends with its first window time to do so; the
        // connection after it throws if nobody listens.
        Thread.Sleep(2000);
        new TcpClient("127.0.0.1", windows[1].Address.Port).Dispose();

        windows[1].Dispose();
        WaitForServicesToEnd();
        Assert.Throws<SocketException>(() => new TcpClient("127.0.0.1", windows[1].Address.Port));
    }

    [Fact]
    public void Built_content_arrives_as_a_prepared_storage()
    {
        var writer = new ContentWriter();
        writer.Eager("core").AddAsset("Recipe", "recipe", [1, 2, 3]);
        writer.Lazy("extras").AddAsset("Hat", "hat", [4]);
        writer.WriteTo(Content);

        LocalAssets? assets = null;
        LocalAssets.Open(Content, _ => { }, opened => assets = opened, Log.Exception);
        host.StepUntil(() => assets is not null || host.Errors.Count > 0);
        Assert.Empty(host.Errors);
        Assert.Equal([1, 2, 3], assets!.Storage.GetAssetBytes("recipe"));

        byte[]? hat = null;
        assets.Storage.GetAssetBytesAsync("hat", new(null), bytes => hat = bytes, Log.Exception);
        host.StepUntil(() => hat is not null);
        Assert.Equal([4], hat);

        assets.Dispose();
        WaitForServicesToEnd();
    }

    /// <summary>
    /// Taking the folder yields null while it is held. A successful try gives it back at once
    /// through using, and after 20 seconds without one the check fails.
    /// </summary>
    private void WaitForServicesToEnd() => Assert.True(SpinWait.SpinUntil(() =>
    {
        using var free = StateFolder.TryTake(State);
        return free is not null;
    }, TimeSpan.FromSeconds(20)));
}
