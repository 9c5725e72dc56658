using System.Collections;

namespace Kelvo.Engine;

/// <summary>An event that is an object: listeners run in the order added, and one that throws does not stop the rest.</summary>
/// <remarks>It is enumerable only because C# asks that of whatever takes its listeners in a collection initialiser.</remarks>
public class Signal : IEnumerable
{
    private event Action? Listeners;

    public void AddListener(Action listener) => Listeners += listener;

    public void RemoveListener(Action listener) => Listeners -= listener;

    public void RemoveAllListeners() => Listeners = null;

    public void Invoke()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Listeners))
            Callback.Run(listener);
    }

    IEnumerator IEnumerable.GetEnumerator() => (Listeners?.GetInvocationList() ?? []).GetEnumerator();
}

/// <summary>A <see cref="Signal"/> with one argument.</summary>
public class Signal<T> : IEnumerable
{
    private event Action<T>? Listeners;

    public void AddListener(Action<T> listener) => Listeners += listener;

    public void RemoveListener(Action<T> listener) => Listeners -= listener;

    public void Invoke(T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Listeners))
            Callback.Run(argument, listener);
    }

    IEnumerator IEnumerable.GetEnumerator() => (Listeners?.GetInvocationList() ?? []).GetEnumerator();
}
