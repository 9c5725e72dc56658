using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>What may be typed into a field.</summary>
public enum FieldContent
{
    Any,
    WholeNumber,
    DecimalNumber,
}

/// <summary>
/// A text that the user edits, shown by a <see cref="TextGraphic"/>. What an input method has not finished stands
/// underlined at the caret, and is no part of <see cref="Text"/>.
/// </summary>
public partial class TextField : Control, IDragHandler
{
    private readonly TextEditor editor = new();
    private TextComposed? composition;
    private long focusedInFrame = -1;

    /// <summary>Raised whenever <see cref="Text"/> changes, by the user or by code.</summary>
    public Signal<string> Changed { get; } = new();

    /// <summary>Raised when the field loses the keyboard, as by Enter in a single line.</summary>
    public Signal<string> EditEnded { get; } = new();

    /// <summary>Follows <see cref="EditEnded"/> when it was Enter that ended the edit.</summary>
    public Signal Submitted { get; } = new();

    /// <summary>Follows <see cref="EditEnded"/> when it was Escape that ended the edit.</summary>
    public Signal Escaped { get; } = new();

    /// <summary>The most UTF-16 units that it takes; 0 is no limit.</summary>
    [Setting] public int CharacterLimit { get; set; }
    [Setting] public FieldContent Content { get; set; }

    /// <summary>Whether it wraps, and Enter begins a new line.</summary>
    [Setting]
    public bool IsMultiline
    {
        get;
        set
        {
            field = value;
            Label?.Editor = this;
        }
    }

    [Setting, AllowNull]
    public string Text
    {
        get => editor.Text;
        set
        {
            var former = Text;
            SetSilently(value);
            Announce(former);
        }
    }

    [Setting]
    public TextGraphic? Label
    {
        get => field.OrNull();
        set
        {
            Label?.Editor = null;
            field = value;
            Label?.Editor = this;
            ShowText();
        }
    }

    /// <summary>The graphic that is seen while the field is empty.</summary>
    [Setting]
    public Graphic? Placeholder
    {
        get => field.OrNull();
        set
        {
            field = value;
            ShowText();
        }
    }

    /// <summary>The selected part of <see cref="Text"/>; an empty one is the caret.</summary>
    public (int Start, int End) Selection => editor.Selection;

    private int Room => CharacterLimit > 0 ? CharacterLimit : int.MaxValue;

    /// <summary>Sets the text without raising <see cref="Changed"/>.</summary>
    public void SetSilently(string? text)
    {
        text = TextEditor.Cut(Cleaned(text ?? ""), Room);
        if (text == Text)
            return;

        editor.Load(text);
        ShowText();
    }

    /// <summary>Takes the keyboard with nothing selected, so that typing goes on after the text.</summary>
    public void FocusAtEnd()
    {
        Focus.Set(this);
        editor.MoveTo(Text.Length, selects: false);
        ShowText();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!HasFocus)
            return;

        var index = IndexAt(pointer.Position);
        if (composition is not null)
        {
            KeepComposition();
            index = Math.Min(index, Text.Length);
        }

        // Whoever clicks into a number means to replace it.
        var takesNumber = Content != FieldContent.Any && (focusedInFrame == Time.Frame || pointer.ClickCount == 2);
        editor.MoveTo(index, selects: false);
        if (takesNumber || pointer.ClickCount > 2)
            editor.SelectAll();
        else if (pointer.ClickCount == 2)
            editor.SelectWord();

        ShowText();
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!HasFocus || composition is not null)
            return;

        editor.MoveTo(IndexAt(pointer.Position), selects: true);
        ShowText();
    }

    public override void Update()
    {
        if (HasFocus && !IsUsable)
            Focus.Set(null);

        base.Update();
        ClaimParts();
        if (!HasFocus)
            return;

        if (IsMultiline && caretMovedAt == Time.RealNow)
            RevealCaret();

        TextInput.Start(CaretOnScreen());
    }

    protected internal override void OnFocusGained()
    {
        focusedInFrame = Time.Frame;
        editor.SelectAll();
        ShowText();
        TextInput.Start(CaretOnScreen());
    }

    protected internal override void OnFocusLost()
    {
        KeepComposition();
        TextInput.Stop();
        editor.MoveTo(Text.Length, selects: false);
        ShowText();
        EditEnded.Invoke(Text);
    }

    internal void Type(string typed)
    {
        var former = Text;
        composition = null;
        var (start, end) = Selection;
        var accepted = Content == FieldContent.Any ? Cleaned(typed) : DigitsOf(typed, Text[..start], Text[end..]);
        accepted = TextEditor.Cut(accepted, Room - (Text.Length - (end - start)));
        if (accepted != "")
            editor.Replace(accepted);

        Announce(former);
    }

    internal void Compose(TextComposed composed)
    {
        composition = composed.Text == "" ? null : composed;
        ShowText();
    }

    /// <summary>A press elsewhere finishes the unfinished text as it stands, as it does in other programs.</summary>
    private void KeepComposition()
    {
        if (composition is not { } unfinished)
            return;

        TextInput.Stop();
        Type(unfinished.Text);
    }

    private void Announce(string former)
    {
        ShowText();
        if (Text != former)
            Changed.Invoke(Text);
    }

    private string Cleaned(string text) => string.Concat(text
        .ReplaceLineEndings(IsMultiline ? "\n" : " ")
        .Replace('\t', ' ')
        .Where(unit => unit == '\n' || !char.IsControl(unit)));

    /// <summary>
    /// What a Japanese input method or a foreign number pad makes of the keys of a number counts as the plain key.
    /// </summary>
    private static char PlainKey(char unit) => unit switch
    {
        '.' or ',' or '．' or '，' or '。' => CultureInfo.CurrentCulture.NumberFormat.NumberDecimalSeparator[0],
        'ー' or '−' => '-',
        >= '！' and <= '～' => (char)(unit - '！' + '!'),
        _ => unit,
    };

    /// <summary>What of a typed text keeps a number well formed.</summary>
    private string DigitsOf(string typed, string before, string after)
    {
        var accepted = new StringBuilder();
        foreach (var unit in typed.Select(PlainKey))
        {
            var isFirst = before == "" && accepted.Length == 0;
            var fits = unit switch
            {
                _ when isFirst && after.StartsWith('-') => false,
                '-' => isFirst,
                '.' or ',' =>
                    Content == FieldContent.DecimalNumber && !$"{before}{accepted}{after}".AsSpan().ContainsAny('.', ','),
                _ => char.IsAsciiDigit(unit),
            };
            if (fits)
                accepted.Append(unit);
        }

        return accepted.ToString();
    }
}
