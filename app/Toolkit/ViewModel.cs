using System.ComponentModel;
using System.Runtime.CompilerServices;

namespace Kelvo;

/// <summary>
/// What pages bind to. A setter stores its value, then announces its own name and the name of every property derived from
/// it; derived properties keep no value of their own.
/// </summary>
public abstract class ViewModel(Resources resources) : INotifyPropertyChanged
{
    public event PropertyChangedEventHandler? PropertyChanged;

    public Resources Resources { get; } = resources;

    /// <summary>The texts of the language that is current now.</summary>
    public Messages.Messages Messages => Kelvo.Messages.Messages.Current;

    protected void OnPropertyChanged([CallerMemberName] string name = "") =>
        PropertyChanged?.Invoke(this, new PropertyChangedEventArgs(name));

    protected void Announce(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            OnPropertyChanged(name);
    }

    /// <summary>Stores a property's value and announces it, changed or not.</summary>
    protected void Set<T>(ref T stored, T value, [CallerMemberName] string name = "")
    {
        stored = value;
        OnPropertyChanged(name);
    }
}
