using System.Collections;
using System.ComponentModel;
using System.Runtime.CompilerServices;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Tests.Markup;

/// <summary>A view model that announces every write and keeps a list of those it has had since it was last asked.</summary>
internal sealed class Person : INotifyPropertyChanged
{
    private readonly List<string> writes = [];

    public event PropertyChangedEventHandler? PropertyChanged;

    public string? Name { get; set => Set(ref field, value); }
    public float Height { get; set => Set(ref field, value); }
    public Rect Room { get; set => Set(ref field, value); }
    public Person? Friend { get; set => Set(ref field, value); }
    public Person Mother => null!;
    public IEnumerable? Friends { get; set => Set(ref field, value); }
    public UIRect? Portrait { get; set => Set(ref field, value); }

    /// <summary>Like a tab: it cannot be switched off, and says so.</summary>
    public bool IsSelected { get; set => Set(ref field, true); } = true;

    public int Listeners => PropertyChanged?.GetInvocationList().Length ?? 0;

    public string TakeWrites()
    {
        var taken = string.Join(' ', writes);
        writes.Clear();
        return taken;
    }

    public void Announce(string? name) => PropertyChanged?.Invoke(this, new PropertyChangedEventArgs(name));

    private void Set<T>(ref T stored, T value, [CallerMemberName] string name = "")
    {
        stored = value;
        writes.Add(name);
        Announce(name);
    }
}
