using System.Globalization;

namespace Kelvo.Engine.UI;

/// <summary>A text with a caret, a selection and a history. No step ever parts what a reader sees as one character.</summary>
internal sealed class TextEditor
{
    private readonly Stack<(string Text, int Caret, int Anchor)> done = new(), undone = new();

    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The end of the selection that stays where it is.</summary>
    public int Anchor { get; private set; }

    public (int Start, int End) Selection => (Math.Min(Caret, Anchor), Math.Max(Caret, Anchor));

    public string Selected => Text[Selection.Start..Selection.End];

    /// <summary>The longest beginning of <paramref name="text"/> within a number of UTF-16 units.</summary>
    public static string Cut(string text, int room) =>
        text.Length <= room ? text : text[..StringInfo.ParseCombiningCharacters(text).Last(start => start <= Math.Max(room, 0))];

    /// <summary>Takes a text from outside; the history is of no use for it.</summary>
    public void Load(string text)
    {
        var wasAtEnd = Caret == Text.Length;
        Text = text;
        MoveTo(wasAtEnd ? text.Length : Cut(text, Caret).Length, selects: false);
        done.Clear();
        undone.Clear();
    }

    public void MoveTo(int index, bool selects)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        if (!selects)
            Anchor = Caret;
    }

    public void SelectAll()
    {
        Anchor = 0;
        Caret = Text.Length;
    }

    public void SelectWord()
    {
        var at = Math.Min(Caret, Text.Length - 1);
        if (at >= 0)
        {
            Anchor = RunEnd(at, -1);
            Caret = RunEnd(at, 1);
        }
    }

    /// <summary>The caret position one character or one word before (-1) or after (1) the present one.</summary>
    public int Neighbour(int direction, bool byWord)
    {
        if (direction < 0 ? Caret == 0 : Caret == Text.Length)
            return Caret;

        if (!byWord)
            return direction < 0 ? Cut(Text, Caret - 1).Length : Caret + StringInfo.GetNextTextElementLength(Text, Caret);

        var at = direction < 0 ? Caret - 1 : Caret;
        while (char.IsWhiteSpace(Text[at]) && at + direction >= 0 && at + direction < Text.Length)
            at += direction;

        return RunEnd(at, direction);
    }

    /// <summary>Puts text in the selection's place.</summary>
    public void Replace(string text)
    {
        var (start, end) = Selection;
        if (start == end && text == "")
            return;

        done.Push((Text, Caret, Anchor));
        undone.Clear();
        Text = Text[..start] + text + Text[end..];
        MoveTo(start + text.Length, selects: false);
    }

    public void Undo() => Travel(done, undone);

    public void Redo() => Travel(undone, done);

    private static int KindOf(char character) => character switch
    {
        >= '\u3040' and <= '\u309F' => 3,
        >= '\u30A0' and <= '\u30FF' => 4,
        _ when LineBreaks.IsWide(character) && char.IsLetter(character) => 5,
        _ when char.IsLetterOrDigit(character) || char.GetUnicodeCategory(character) == UnicodeCategory.NonSpacingMark => 1,
        _ => char.IsWhiteSpace(character) ? 0 : 2,
    };

    private int RunEnd(int at, int direction)
    {
        while (at + direction >= 0 && at + direction < Text.Length && KindOf(Text[at + direction]) == KindOf(Text[at]))
            at += direction;

        var start = Cut(Text, at).Length;
        return direction < 0 ? start : start + StringInfo.GetNextTextElementLength(Text, start);
    }

    private void Travel(Stack<(string, int, int)> from, Stack<(string, int, int)> to)
    {
        if (!from.TryPop(out var state))
            return;

        to.Push((Text, Caret, Anchor));
        (Text, Caret, Anchor) = state;
    }
}
