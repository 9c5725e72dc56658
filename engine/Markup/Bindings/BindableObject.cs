using System.ComponentModel;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Markup;

/// <summary>
/// Holds the values of <see cref="BindableProperty"/>s and the bindings set on them. Values may be set from any thread:
/// the change is made on the main thread, and the setter returns when it is done.
/// </summary>
public abstract class BindableObject : INotifyPropertyChanged
{
    /// <summary>A binding set on this property reads from the inherited context.</summary>
    public static readonly BindableProperty<object?> BindingContextProperty =
        BindableProperty.Create<BindableObject, object?>(nameof(BindingContext), changed: (owner, _, _) => owner.ApplyContext());

    private readonly Dictionary<BindableProperty, object?> values = [];
    private readonly OrderedDictionary<BindableProperty, LiveBinding> bindings = [];
    private object? inheritedContext;
    private bool hasOwnContext;
    private string? memberWrittenByBinding;

    public event PropertyChangedEventHandler? PropertyChanged;

    /// <summary>What bindings read from unless they name another source: the object's own, else its parent's.</summary>
    public object? BindingContext
    {
        get => GetValue(BindingContextProperty);
        set
        {
            hasOwnContext = true;
            SetValue(BindingContextProperty, value);
        }
    }

    internal IEnumerable<LiveBinding> Bindings => bindings.Values;

    private protected IEnumerable<object?> Values => values.Values;

    /// <summary>Binds a property, in a form that fits into an object initializer.</summary>
    public Binding this[BindableProperty property]
    {
        set => SetBinding(property, value);
    }

    public T GetValue<T>(BindableProperty<T> property) => (T)GetBoxed(property)!;

    /// <summary>Sets a value from code, which ends a one-way binding of that property.</summary>
    public void SetValue<T>(BindableProperty<T> property, T value)
    {
        if (property.IsReadOnly)
            throw new InvalidOperationException($"{property} is read-only.");

        MainThread.Send(() =>
        {
            if (memberWrittenByBinding != property.Name && bindings.GetValueOrDefault(property) is { Mode: BindingMode.OneWay })
                RemoveBinding(property);

            Change(property, value);
        });
    }

    public void SetValue<T>(BindablePropertyKey<T> key, T value) => WriteBack(key.Property, value);

    public void SetBinding(BindableProperty property, Binding binding)
    {
        if (!property.OwnerType.IsInstanceOfType(this))
            throw new ArgumentException($"A {GetType().Name} has no property {property}.", nameof(property));

        RemoveBinding(property);
        hasOwnContext |= property == BindingContextProperty;
        var live = new LiveBinding(this, property, binding);
        bindings.Add(property, live);
        live.Start(property == BindingContextProperty ? inheritedContext : BindingContext);
    }

    /// <summary>Ends a binding; the property keeps the value that it has.</summary>
    public void RemoveBinding(BindableProperty property)
    {
        if (bindings.Remove(property, out var live))
            live.End();
    }

    /// <summary>Stores a value that the user or a component brought about; a binding stays, and a two-way one carries it on.</summary>
    protected void WriteBack<T>(BindableProperty<T> property, T value) => MainThread.Send(() => Change(property, value));

    /// <summary>Runs after the context has changed and the object's own bindings have followed it.</summary>
    protected virtual void OnBindingContextChanged()
    {
    }

    /// <summary>A property's value while nothing sets it; a class may differ from the declaration that it inherits.</summary>
    protected internal virtual object? DefaultOf(BindableProperty property) => property.DefaultFor(this);

    internal object? GetBoxed(BindableProperty property)
    {
        if (!values.TryGetValue(property, out var value))
            values[property] = value = DefaultOf(property);

        return value;
    }

    /// <summary>Stores and announces a value without telling the property's binding; false when it was there already.</summary>
    internal bool Store(BindableProperty property, object? value)
    {
        var old = GetBoxed(property);

        // Two view models that call themselves equal are still two objects to listen to.
        var isSame = value is ValueType or string ? value.Equals(old) : ReferenceEquals(value, old);
        if (isSame && !property.HearsRepeats)
            return false;

        values[property] = value;
        property.OnChanged(this, old, value);
        PropertyChanged?.Invoke(this, property.ChangedArgs);
        return true;
    }

    /// <summary>Lets another object's binding write a member of this one without ending the binding that the member has.</summary>
    internal void WriteAsSource(PathStep member, object? value)
    {
        var outer = memberWrittenByBinding;
        memberWrittenByBinding = member.Name;
        try
        {
            member.Write(this, value);
        }
        finally
        {
            memberWrittenByBinding = outer;
        }
    }

    internal void Inherit(object? context)
    {
        inheritedContext = context;
        if (bindings.TryGetValue(BindingContextProperty, out var live))
            live.FollowContext(context);
        else if (!hasOwnContext)
            Store(BindingContextProperty, context);
    }

    internal void RemoveAllBindings()
    {
        foreach (var live in bindings.Values)
            live.End();

        bindings.Clear();
    }

    private void Change(BindableProperty property, object? value)
    {
        if (Store(property, value))
            bindings.GetValueOrDefault(property)?.OnTargetChanged();
    }

    private void ApplyContext()
    {
        foreach (var (property, live) in bindings.ToArray())
        {
            if (property != BindingContextProperty)
                live.FollowContext(BindingContext);
        }

        OnBindingContextChanged();
    }
}
