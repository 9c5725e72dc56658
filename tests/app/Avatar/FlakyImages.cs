using System.Reflection;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;

namespace Kelvo.Tests;

/// <summary>A storage that fails background reads of images on demand, but never the same one twice in a row.</summary>
public class FlakyImages : DispatchProxy
{
    public const string Failure = "The disk has a hiccup.";

    private readonly HashSet<string> justFailed = [];
    private IAssetStorage storage = null!;
    private Func<bool> fails = null!;

    /// <summary>An image that cannot be read at all.</summary>
    public string? LostId { get; set; }

    public static IAssetStorage Before(IAssetStorage storage, Func<bool> fails)
    {
        var proxy = Create<IAssetStorage, FlakyImages>();
        (((FlakyImages)proxy).storage, ((FlakyImages)proxy).fails) = (storage, fails);
        return proxy;
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        if (LostId is not null && args is [string asked, ..] && asked == LostId)
            throw new IOException(Failure);

        if (targetMethod!.Name != nameof(IAssetStorage.GetAssetBytesAsync)
            || args is not [string id, .., Action<Exception> onError] || justFailed.Remove(id) || !fails())
            return targetMethod.Invoke(storage, args);

        justFailed.Add(id);
        MainThread.Post(() => onError(new IOException(Failure)));
        return null;
    }
}
