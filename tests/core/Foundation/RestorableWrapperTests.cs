/*
 * Checks that the wrapper starts a restore once, reports its progress and cleans up once, by
 * wrapping a fake resource that logs its calls and moves to a state chosen by the test.
 */
using KelvoCore.Restorable;

namespace KelvoCore.Tests.Foundation;

public sealed class RestorableWrapperTests
{
    [Fact]
    public void A_resource_that_restores_at_once_comes_from_the_same_call()
    {
        var resource = new Resource(afterAsyncStart: RestorationState.Restored);

        Assert.Equal(RestorationState.Restored, Wrap(resource).GetAsync(out var result));
        Assert.Same(resource, result);
    }

    [Fact]
    public void A_slow_resource_is_started_once_may_be_hurried_and_is_disposed_once()
    {
        var resource = new Resource(afterAsyncStart: RestorationState.Restoring);
        var wrapper = Wrap(resource);

        wrapper.GetAsync(out _);
        // The first call started the restore; this one finds it Restoring, starts nothing and
        // hands out null.
        Assert.Equal((RestorationState.Restoring, null), (wrapper.GetAsync(out var result), result));
        // Finishing through a cast handle changes the shared resource, so the next GetSync finds
        // it Restored and logs no second sync.
        wrapper.Cast<IRestorable>().GetSync();
        wrapper.GetSync();
        wrapper.Dispose();
        wrapper.Dispose();

        Assert.Equal(["async", "sync", "cleanup", "dispose"], resource.Calls);
    }

    /// <summary>
    /// Null can stand for the info because Resource never reads it.
    /// </summary>
    private static RestorableWrapper<Resource> Wrap(Resource resource) => new(null!, resource);

    private sealed class Resource(RestorationState afterAsyncStart) : IRestorable
    {
        public List<string> Calls { get; } = [];
        public RestorationState RestorationState { get; private set; }

        public void RestoreResourcesAsync(RestorationInfo info) => Record("async", afterAsyncStart);

        public void RestoreResourcesSync(RestorationInfo info) => Record("sync", RestorationState.Restored);

        public void Cleanup(RestorationInfo info) => Calls.Add("cleanup");

        public void Dispose() => Calls.Add("dispose");

        private void Record(string call, RestorationState state)
        {
            Calls.Add(call);
            RestorationState = state;
        }
    }
}
