namespace Kelvo.Engine.Files;

/// <summary>
/// Lets all who ask for one key share one load, which is released with the last of their handles. A load that has failed
/// is forgotten, so that the next to ask starts afresh.
/// </summary>
internal sealed class SharedLoads<TKey, T>(Func<TKey, LoadHandle<T>> start) where TKey : notnull where T : class
{
    private readonly Dictionary<TKey, Share> shares = [];

    public LoadHandle<T> Acquire(TKey key)
    {
        if (!shares.TryGetValue(key, out var share) || share.Load.Status == LoadStatus.Failed)
            shares[key] = share = new Share(start(key));

        share.Holders++;
        var handle = new LoadHandle<T>();
        share.Load.OnCompleted(outcome =>
        {
            if (outcome.Exception is { } error)
                handle.Fail(error);
            else
                handle.Succeed(outcome.Result!, Leave);
        });
        return handle;

        void Leave()
        {
            if (--share.Holders > 0)
                return;

            shares.Remove(key);
            share.Load.Release();
        }
    }

    private sealed class Share(LoadHandle<T> load)
    {
        public LoadHandle<T> Load => load;

        public int Holders { get; set; }
    }
}
