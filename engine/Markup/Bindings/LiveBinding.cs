using System.ComponentModel;
using System.Globalization;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Markup;

/// <summary>
/// A <see cref="Binding"/> at work on one property. It never writes back a value that came from the source, and it
/// applies every notification, also one that the source raises while it is being written.
/// </summary>
internal sealed class LiveBinding(BindableObject target, BindableProperty property, Binding binding)
{
    /// <summary>For each step, the object that it is read from; null from where the path breaks off.</summary>
    private readonly object?[] owners = new object?[binding.Steps.Length];

    private object? source;
    private bool isPushing;
    private bool hasEnded;
    private bool hasComplained;

    public BindingMode Mode { get; } = property.IsReadOnly ? BindingMode.OneWayToSource : binding.Mode ?? property.DefaultMode;

    /// <summary>Whether the path leads all the way to its last member.</summary>
    public bool IsResolved => (owners.Length > 0 ? owners[^1] : source) is not null;

    private bool FollowsContext => binding is { Source: null, SourceName: null };

    public void Start(object? context)
    {
        source = FollowsContext ? context : binding.Source;
        if (source is not null)
            Refresh();
    }

    public void FollowContext(object? context)
    {
        if (!FollowsContext)
            return;

        source = context;
        Refresh();
    }

    public void ResolveName(NameScope names)
    {
        if (binding.SourceName is not { } id || source is not null)
            return;

        source = names.Find(id);
        if (source is null)
            Complain("its page has nothing of that name");
        else
            Refresh();
    }

    /// <summary>
    /// Names a path that has nothing to start from, or breaks off at a member that is declared never to be null.
    /// </summary>
    /// <param name="isContextGiven">Whether someone has set a context, if only one that is null for now.</param>
    public void Verify(bool isContextGiven)
    {
        if (IsResolved || hasComplained)
            return;

        if (source is not null && binding.Steps[Array.IndexOf(owners, null) - 1] is { IsOptional: false } link)
            Complain($"\"{link.Name}\" is missing");
        else if (source is null && !(FollowsContext && isContextGiven))
            Complain("it has no source");
    }

    public void OnTargetChanged()
    {
        if (Mode != BindingMode.OneWay && !isPushing)
            WriteToSource();
    }

    public void Refresh()
    {
        if (hasEnded)
            return;

        var formerOwner = owners.LastOrDefault();
        Walk();
        if (Mode != BindingMode.OneWayToSource)
            Push();
        else if (!ReferenceEquals(formerOwner, owners.LastOrDefault()) && target.GetBoxed(property) is not null)
            WriteToSource();
    }

    public void End()
    {
        hasEnded = true;
        for (var step = 0; step < owners.Length; step++)
            Observe(step, null);
    }

    public override string ToString() => $"\"{binding}\" of {target.GetType().Name}.{property.Name}";

    /// <summary>Follows the path up to the owner of its last member, and listens to every object on the way.</summary>
    private void Walk()
    {
        var reached = source;
        for (var step = 0; step < owners.Length; step++)
        {
            if (step > 0 && reached is not null)
                reached = Alive(binding.Steps[step - 1].Read(reached));

            if (reached is not null && !binding.Steps[step].IsMemberOf(reached))
            {
                Complain($"a {reached.GetType().Name} has no such \"{binding.Steps[step].Name}\"");
                reached = null;
            }

            Observe(step, reached);
        }
    }

    private void Push()
    {
        if (!IsResolved && binding.KeepsLastValue)
            return;

        var value = IsResolved && TryRead(out var read) ? read : target.DefaultOf(property);
        var wasPushing = isPushing;
        isPushing = true;
        try
        {
            target.Store(property, value);
        }
        finally
        {
            isPushing = wasPushing;
        }
    }

    private bool TryRead(out object? value)
    {
        var read = Alive(owners is [.., { } owner] ? binding.Steps[^1].Read(owner) : source);
        if (binding.Format is { } format)
            read = string.Format(CultureInfo.CurrentCulture, format, read);

        if (ValueConversion.TryConvert(read, property.ValueType, out value))
            return true;

        if (read is not null)
            Complain($"a {read.GetType().Name} is no {property.ValueType.Name}");

        return false;
    }

    private void WriteToSource()
    {
        // A link may have been replaced without a word; the write belongs to what the path leads to now.
        Walk();
        if (owners is not [.., { } owner])
            return;

        if (binding.Steps[^1] is not { CanWrite: true } member)
        {
            // A two-way binding is still of use: it shows the member.
            if (Mode == BindingMode.OneWayToSource)
                Complain("its last member cannot be written");

            return;
        }

        var value = target.GetBoxed(property);
        if (!ValueConversion.TryConvert(value, member.ValueType, out var converted))
        {
            // Half-typed text is no fault of the page.
            if (value is not (null or string))
                Complain($"a {value.GetType().Name} is no {member.ValueType.Name}");

            return;
        }

        if (owner is BindableObject element)
            element.WriteAsSource(member, converted);
        else
            member.Write(owner, converted);
    }

    private void Observe(int step, object? owner)
    {
        var former = owners[step];
        if (ReferenceEquals(former, owner))
            return;

        owners[step] = null;
        if (former is INotifyPropertyChanged left && !IsObserved(left))
            left.PropertyChanged -= OnSourceChanged;

        if (owner is INotifyPropertyChanged joined && !IsObserved(joined))
            joined.PropertyChanged += OnSourceChanged;

        owners[step] = owner;
    }

    private bool IsObserved(object owner) => owners.AsSpan().Contains(owner, ReferenceEqualityComparer.Instance);

    private void OnSourceChanged(object? sender, PropertyChangedEventArgs change)
    {
        if (string.IsNullOrEmpty(change.PropertyName) || IsOnPath(sender, change.PropertyName))
            MainThread.Send(Refresh);
    }

    private bool IsOnPath(object? owner, string member)
    {
        for (var step = 0; step < owners.Length; step++)
        {
            if (ReferenceEquals(owners[step], owner) && binding.Steps[step].Name == member)
                return true;
        }

        return false;
    }

    private void Complain(string reason)
    {
        var text = $"The binding {this} does not work: {reason}.";
        if (Binding.IsStrict)
            throw new InvalidOperationException(text);

        if (!hasComplained)
            Log.Warning(text);

        hasComplained = true;
    }

    private static object? Alive(object? value) => value is EngineObject { IsAlive: false } ? null : value;
}
