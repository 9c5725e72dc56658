namespace KelvoCore.AssetStorage;

/// <summary>How a request may wait: the time-out, if any, of each download that it starts.</summary>
public sealed class AsyncResourceRequestOption(int? timeoutMilliseconds)
{
    public int? TimeoutMilliseconds => timeoutMilliseconds;
}
