namespace Kelvo.LocalServices;

/// <summary>
/// Takes in uploads and makes thumbnails, a few at a time: one picture can need half a second and 140 MB. Who waits holds no
/// thread, so all other requests are answered meanwhile.
/// </summary>
internal sealed class HeavyWork
{
    private readonly SemaphoreSlim free = new(Math.Clamp(Environment.ProcessorCount - 1, 1, 2));

    public async Task<T> Run<T>(Func<T> work, CancellationToken cancel)
    {
        await free.WaitAsync(cancel);
        try
        {
            return await Task.Run(work, cancel);
        }
        finally
        {
            free.Release();
        }
    }
}
