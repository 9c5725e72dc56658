/*
 * Checks the counted handles that own engine resources: when the deleter runs, on which thread,
 * and what a leak leaves in the log. The leak tests pass a delegate to Leak, which creates and
 * drops a handle through Abandon, forces finalization and then steps the host, because the deleter
 * runs only in that step. The deleter adds to deletionsOnMainThread, so the length of the list
 * counts releases and its values tell the thread.
 */
using System.Runtime.CompilerServices;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using KelvoCore.Common;
using KelvoCore.Common.Engine;

namespace KelvoCore.Tests.Foundation;

public sealed class ReferenceCountedTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly List<bool> deletionsOnMainThread = [];

    public void Dispose()
    {
        // ErrorReporting is static, so a value set by one test would carry over into the next.
        TypeErasedReferenceCounted.ErrorReporting = false;
        host.Dispose();
    }

    [Fact]
    public void The_last_share_of_any_handle_releases_the_resource_for_good()
    {
        var texture = new RenderTexture(1, 1);
        var handle = new ReferenceCounted<RenderTexture>(texture, DeleterUtil.RenderTextureReleaseDestroyDeleter);
        var cast = handle.Cast<GpuTexture>();
        // The cast shares one count with the handle: this raises it from 1 to 2, so the first
        // decrement leaves the body readable and the second releases it for both.
        cast.IncrementReferenceCount();

        handle.DecrementReferenceCount();
        Assert.Same(texture, cast.Body);
        handle.DecrementReferenceCount();
        host.Step();

        Assert.False(texture.IsAlive || cast.IsValid);
        Assert.EndsWith(
            "is already disposed with 0 references", Assert.Throws<InvalidOperationException>(() => cast.Body).Message);
        Assert.Equal(
            $"{typeof(RenderTexture)} already released with 0 references\nstacktrace on creation\n",
            Assert.Throws<InvalidOperationException>(cast.IncrementReferenceCount).Message);
        Assert.Throws<InvalidCastException>(cast.Cast<RenderTexture>);
    }

    [Fact]
    public void A_failing_deleter_is_logged_and_the_resource_counts_as_released()
    {
        var handle = new ReferenceCounted<string>("body", _ => throw new IOException("stuck"));

        handle.DecrementReferenceCount();

        Assert.False(handle.IsValid);
        Assert.Equal("stuck", Assert.Single(host.Errors).Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_leak_is_released_on_the_main_thread_and_reported_on_request(bool isReported)
    {
        TypeErasedReferenceCounted.ErrorReporting = isReported;

        // Creation counts 1 and this adds 1, hence 2 references in the report; the deleter still
        // runs just once.
        Leak(handle => handle.IncrementReferenceCount());

        Assert.Equal([true], deletionsOnMainThread);
        string[] report = ["System.String is not disposed with 2 references\nstacktrace on creation\n"];
        Assert.Equal(isReported ? report : [], host.Errors.Select(entry => entry.Text));
    }

    [Fact]
    public void An_owner_collected_together_with_its_counter_does_not_release_twice()
    {
        // Owner and counter become unreachable together, so either finalizer may run first; the
        // owner's posted decrement must not cause a second deletion.
        Leak(handle => _ = new ForgottenOwner(handle));

        Assert.Single(deletionsOnMainThread);
        Assert.Empty(host.Errors);
    }

    private void Leak(Action<ReferenceCounted<string>> use)
    {
        Abandon(use);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Assert.Empty(deletionsOnMainThread);
        host.Step();
    }

    /// <summary>
    /// Without inlining, the handle lives only in this frame, so no leftover local in Leak keeps it
    /// from being collected.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Abandon(Action<ReferenceCounted<string>> use) =>
        use(new ReferenceCounted<string>("body", _ => deletionsOnMainThread.Add(MainThread.IsCurrent)));

    private sealed class ForgottenOwner(ReferenceCounted<string> share)
    {
        ~ForgottenOwner() => MainThread.Post(share.DecrementReferenceCount);
    }
}
