using Kelvo.Engine.Files;

namespace Kelvo.Main.Studio;

/// <summary>An asset that is loaded once for all who ask for it, and afresh after a failure or an unload.</summary>
internal sealed class SharedAsset<T>(string address) where T : class
{
    private LoadHandle<T>? handle;

    /// <summary>Null until it has arrived, and after <see cref="Unload"/>.</summary>
    public T? Value => handle?.Result;

    public void Load(Action<T>? onCompleted, Action<Exception>? onFailed)
    {
        if (handle is not { IsValid: true, Status: not LoadStatus.Failed })
            handle = Start();

        handle.OnCompleted(outcome =>
        {
            if (outcome.Exception is { } error)
                onFailed?.Invoke(error);
            else
                onCompleted?.Invoke(outcome.Result!);
        });
    }

    public void Unload() => handle?.Release();

    private LoadHandle<T> Start()
    {
        var started = AddressLoader.LoadAsset<T>(address);
        return started.OnCompleted(outcome =>
        {
            if (outcome.Exception is not null)
                started.Release();
        });
    }
}
