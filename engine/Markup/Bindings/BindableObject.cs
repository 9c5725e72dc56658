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
    private string? memberWrittenByBinding;

    public event PropertyChangedEventHandler? PropertyChanged;

    /// <summary>What bindings read from unless they name another source: the object's own, else its parent's.</summary>
    public object? BindingContext
    {
        get => GetValue(BindingContextProperty);
        set
        {
            HasOwnContext = true;
            SetValue(BindingContextProperty, value);
        }
    }

    internal bool HasOwnContext { get; private set; }

    /// <summary>Its own bindings and those of its parts.</summary>
    internal IEnumerable<LiveBinding> AllBindings => Parts is { Length: > 0 } parts
        ? bindings.Values.Concat(parts.SelectMany(part => part.AllBindings))
        : bindings.Count > 0 ? bindings.Values : [];

    private protected NodePart[] Parts
    {
        get
        {
            NodePart[] parts = [];
            foreach (var value in values.Values)
                parts = value is NodePart part ? [.. parts, part] : parts;

            return parts;
        }
    }

    /// <summary>Binds a property, in a form that fits into an object initializer.</summary>
    public Binding this[BindableProperty property]
    {
        set => SetBinding(property, value);
    }

    /// <summary>The binding context, where it has to be a <typeparamref name="T"/>.</summary>
    public T ContextAs<T>() where T : class => BindingContext as T ?? throw new InvalidOperationException(
        $"This {GetType().Name} needs a {typeof(T).Name} as its context, but has {BindingContext?.GetType().Name ?? "none"}.");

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
        HasOwnContext |= property == BindingContextProperty;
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

    /// <summary>
    /// Stores a value that the user or a component brought about; a binding stays, and a two-way one carries it on.
    /// </summary>
    protected void WriteBack<T>(BindableProperty<T> property, T value) => MainThread.Send(() => Change(property, value));

    /// <summary>Has a bound property take its source's value again, in place of one that the source has not accepted.</summary>
    protected void ReadAgain(BindableProperty property) => bindings.GetValueOrDefault(property)?.Refresh();

    /// <summary>Runs after the context has changed and the object's own bindings have followed it.</summary>
    protected virtual void OnBindingContextChanged()
    {
    }

    /// <summary>A property's value while nothing sets it; a class may differ from the declaration that it inherits.</summary>
    protected internal virtual object? DefaultOf(BindableProperty property) => property.MakeDefault();

    internal object? GetBoxed(BindableProperty property)
    {
        // Most properties keep their default, which is not worth storing unless it was made for this object.
        if (!values.TryGetValue(property, out var value) && (value = DefaultOf(property)) is NodePart)
            values[property] = value;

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

    /// <summary>
    /// Lets another object's binding write a member of this one without ending the binding that the member has.
    /// </summary>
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
        else if (!HasOwnContext)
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
