using Kelvo.Engine.Files;

namespace Kelvo.Main.Studio;

/// <summary>What is loaded once for all who ask for it, and afresh after a failure or an unload.</summary>
internal sealed class SharedAsset<T>(Func<LoadHandle<T>> start) where T : class
{
    private LoadHandle<T>? handle;

    public SharedAsset(string address) : this(() => AddressLoader.LoadAsset<T>(address)) { }

    /// <summary>Null until it has arrived, and after <see cref="Unload"/>.</summary>
    public T? Value => handle?.Result;

    public void Load(Action<T>? onCompleted, Action<Exception>? onFailed)
    {
        if (handle is not { IsValid: true, Status: not LoadStatus.Failed })
            handle = start();

        handle.OnCompleted(outcome =>
        {
            if (outcome.Exception is { } error)
                onFailed?.Invoke(error);
            else
                onCompleted?.Invoke(outcome.Result!);
        });
    }

    public void Unload() => handle?.Release();
}
