using System.Collections;

namespace KelvoSDK.Example;

/// <summary>A value that tells its subscribers of every <see cref="Set"/>, also of one that changes nothing.</summary>
public abstract class ReactivePropertyBase<T>(T initValue) : IDisposable
{
    private T current = initValue;

    public event Action<T>? PropertyChange;

    /// <summary>The handler is not called with the present value.</summary>
    public void Subscribe(Action<T> eventHandle) => PropertyChange += eventHandle;

    public T Get() => current;

    public void Set(T value)
    {
        current = value;
        PropertyChange?.Invoke(value);
    }

    public virtual void Dispose() => PropertyChange = null;
}

public sealed class ReactiveBoolProperty(bool initValue = false) : ReactivePropertyBase<bool>(initValue)
{
    /// <summary>Subscribes a handler that shows and hides the element's object.</summary>
    public void Shows(SceneComponent element) => Subscribe(isShown => element.Show(isShown));
}

public sealed class ReactiveStringProperty(string initValue = "") : ReactivePropertyBase<string>(initValue);

public sealed class ReactiveFloatProperty(float value = 0) : ReactivePropertyBase<float>(value);

/// <summary>A list that tells its subscribers of each item that comes or goes.</summary>
public class ReactiveListProperty<T> : IEnumerable<T>, IDisposable
{
    private readonly List<T> items = [];

    public event Action<T>? AddPropertyChange, RemovePropertyChange;

    public void SubscribeAddCollection(Action<T> eventHandle) => AddPropertyChange += eventHandle;

    public void SubscribeRemoveCollection(Action<T> eventHandle) => RemovePropertyChange += eventHandle;

    public int Count() => items.Count;

    public void Add(T value)
    {
        items.Add(value);
        AddPropertyChange?.Invoke(value);
    }

    /// <summary>The subscribers are told even when the list did not hold the item.</summary>
    public bool Remove(T value)
    {
        var wasHeld = items.Remove(value);
        RemovePropertyChange?.Invoke(value);
        return wasHeld;
    }

    public bool RemoveAt(int n)
    {
        var item = items[n];
        items.RemoveAt(n);
        RemovePropertyChange?.Invoke(item);
        return true;
    }

    public virtual IEnumerator<T> GetEnumerator() => items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void Dispose()
    {
        AddPropertyChange = null;
        RemovePropertyChange = null;
    }
}
