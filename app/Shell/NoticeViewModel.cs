namespace Kelvo.Main;

/// <summary>
/// Tells of trouble that the user must not miss. A notice lies above every overlay, is replaced by none, and stays until it is
/// closed; further ones wait behind it.
/// </summary>
public sealed class NoticeViewModel(Resources resources) : ViewModel(resources)
{
    private const int LongestDetail = 300;

    private readonly OrderedDictionary<string, string> waiting = [];

    public bool IsShown => waiting.Count > 0;

    public string Title => IsShown ? waiting.GetAt(0).Key : "";

    public string Text => IsShown ? waiting.GetAt(0).Value : "";

    /// <summary>Trouble that repeats itself under one title is told once.</summary>
    /// <param name="detail">A path or a cause, shown below the description.</param>
    public void Show(string title, string description, string detail)
    {
        waiting[title] = $"{description}\n\n{(detail.Length > LongestDetail ? detail[..LongestDetail] + "…" : detail)}";
        OnChanged();
    }

    public void Close()
    {
        if (IsShown)
            waiting.RemoveAt(0);

        OnChanged();
    }

    /// <summary>Takes back the notice of that title, if there is one, because its trouble is over.</summary>
    public void Withdraw(string title)
    {
        if (waiting.Remove(title))
            OnChanged();
    }

    private void OnChanged()
    {
        OnPropertyChanged(nameof(Title));
        OnPropertyChanged(nameof(Text));
        OnPropertyChanged(nameof(IsShown));
    }
}
