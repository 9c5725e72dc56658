namespace Kelvo.Engine;

/// <summary>An event that is an object: listeners run in the order added, and one that throws does not stop the rest.</summary>
public class Signal
{
    private Action? listeners;

    public void AddListener(Action listener) => listeners += listener;

    public void RemoveListener(Action listener) => listeners -= listener;

    public void RemoveAllListeners() => listeners = null;

    public void Invoke()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Callback.Run(listener);
    }
}

/// <summary>A <see cref="Signal"/> with one argument.</summary>
public class Signal<T>
{
    private Action<T>? listeners;

    public void AddListener(Action<T> listener) => listeners += listener;

    public void RemoveListener(Action<T> listener) => listeners -= listener;

    public void RemoveAllListeners() => listeners = null;

    public void Invoke(T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Callback.Run(argument, listener);
    }
}
