using System.Collections.Concurrent;

namespace Kelvo.LocalServices;

/// <summary>
/// Takes in uploads and makes thumbnails, a few at a time: one picture can need half a second and 140 MB. Who waits holds no
/// thread, so all other requests are answered meanwhile.
/// </summary>
internal sealed class HeavyWork(bool isShared)
{
    private readonly SemaphoreSlim places = new(Math.Clamp(Environment.ProcessorCount - 1, 1, 2));
    private readonly ConcurrentDictionary<string, SemaphoreSlim> queues = [];

    /// <param name="queue">
    /// In shared services, only the first of each queue waits for a place, so that one account's many pictures do not hold up
    /// everybody else's.
    /// </param>
    public Task<T> Run<T>(string queue, Func<T> work, CancellationToken cancel)
    {
        return isShared ? Wait(queues.GetOrAdd(queue, _ => new SemaphoreSlim(1)), RunInPlace, cancel) : RunInPlace();

        Task<T> RunInPlace() => Wait(places, () => Task.Run(work, cancel), cancel);
    }

    private static async Task<T> Wait<T>(SemaphoreSlim free, Func<Task<T>> work, CancellationToken cancel)
    {
        await free.WaitAsync(cancel);
        try
        {
            return await work();
        }
        finally
        {
            free.Release();
        }
    }
}
