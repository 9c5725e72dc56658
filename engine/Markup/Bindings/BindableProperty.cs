using System.ComponentModel;

namespace Kelvo.Engine.Markup;

/// <summary>
/// The declaration of a value that every <see cref="BindableObject"/> of a class holds and that a page can bind.
/// </summary>
public abstract class BindableProperty(string name, Type valueType, Type ownerType, BindingMode defaultMode)
{
    public string Name => name;

    public Type ValueType => valueType;

    public Type OwnerType => ownerType;

    public BindingMode DefaultMode => defaultMode;

    /// <summary>Whether only the holder of its <see cref="BindablePropertyKey{T}"/> may write it.</summary>
    public bool IsReadOnly { get; private set; }

    /// <summary>
    /// Whether the change handler also hears of a value that is set again, as a list that was changed in place needs.
    /// </summary>
    internal bool HearsRepeats { get; init; }

    internal PropertyChangedEventArgs ChangedArgs { get; } = new(name);

    /// <summary>
    /// Declares a property; <paramref name="changed"/> gets the owner, the old and the new value when they differ.
    /// </summary>
    public static BindableProperty<T> Create<TOwner, T>(
        string name, T defaultValue = default!, BindingMode mode = BindingMode.OneWay, Action<TOwner, T, T>? changed = null)
        where TOwner : BindableObject =>
        new(name, typeof(TOwner), mode, Always(defaultValue), Untyped(changed));

    /// <summary>Declares a property that its class alone writes and that a binding hands to its source.</summary>
    public static BindablePropertyKey<T> CreateReadOnly<TOwner, T>(string name, T defaultValue = default!)
        where TOwner : BindableObject
    {
        var property = Create<TOwner, T>(name, defaultValue, BindingMode.OneWayToSource);
        property.IsReadOnly = true;
        return new BindablePropertyKey<T>(property);
    }

    public override string ToString() => $"{OwnerType.Name}.{Name}";

    internal abstract object? MakeDefault();

    internal abstract void OnChanged(BindableObject owner, object? oldValue, object? newValue);

    /// <summary>A default that all owners share, boxed once.</summary>
    internal static Func<object?> Always(object? value) => () => value;

    private static Action<BindableObject, T, T>? Untyped<TOwner, T>(Action<TOwner, T, T>? changed)
        where TOwner : BindableObject =>
        changed is null ? null : (owner, oldValue, newValue) => changed((TOwner)owner, oldValue, newValue);
}

/// <summary>A <see cref="BindableProperty"/> with the type of its value.</summary>
public class BindableProperty<T> : BindableProperty
{
    private readonly Func<object?> makeDefault;
    private readonly Action<BindableObject, T, T>? changed;

    internal BindableProperty(
        string name, Type ownerType, BindingMode mode, Func<object?> makeDefault, Action<BindableObject, T, T>? changed)
        : base(name, typeof(T), ownerType, mode)
    {
        this.makeDefault = makeDefault;
        this.changed = changed;
    }

    internal override object? MakeDefault() => makeDefault();

    internal override void OnChanged(BindableObject owner, object? oldValue, object? newValue) =>
        changed?.Invoke(owner, (T)oldValue!, (T)newValue!);
}

/// <summary>The right to write a read-only property.</summary>
public sealed class BindablePropertyKey<T>
{
    internal BindablePropertyKey(BindableProperty<T> property) => Property = property;

    public BindableProperty<T> Property { get; }
}
