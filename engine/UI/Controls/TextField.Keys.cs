/*
 * Turns key presses into caret moves, edits and signals for a text field. OnKey settles
 * composition, Tab, the keys that end editing, line breaks and pasting first; the rest go to
 * Destination, Erase or RunShortcut, which work on the shared editor. After those, Announce gets
 * the text from before the key to compare with.
 */
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.UI;

// The keys of editing, as every desktop has them.
public partial class TextField
{
    protected internal override bool OnKey(KeyChanged key)
    {
        // While it composes, the keys are the input method's: Escape cancels the word and must not leave the page.
        if (composition is not null)
            return true;

        if (key.Key == Key.Tab)
            return false;

        var former = Text;
        var (shift, control) = (key.Modifiers.HasFlag(KeyModifiers.Shift), key.Modifiers.HasFlag(KeyModifiers.Control));
        var byWord = OperatingSystem.IsMacOS() ? key.Modifiers.HasFlag(KeyModifiers.Alt) : control;
        if (key.Key == Key.Escape || (key.Key == Key.Enter && !IsMultiline))
        {
            // A key that is still held from opening the field's dialog answers nothing there.
            if (!key.IsRepeat)
                EndEditWith(key.Key == Key.Enter ? Submitted : Escaped);
        }
        else if (key.Key == Key.Enter)
            Type("\n");
        else if (key.Key == Key.V && IsShortcut(key))
            Type(Clipboard.Text);
        else
        {
            // Movement is tried before shortcuts, so Control with an arrow moves by word. Index 0
            // counts as a destination; only null falls through.
            if (Destination(key.Key, shift, byWord) is { } index)
                editor.MoveTo(index, shift);
            else if (key.Key is Key.Backspace or Key.Delete)
                Erase(key.Key == Key.Delete ? 1 : -1, byWord);
            else if (IsShortcut(key))
                RunShortcut(key.Key, shift);

            Announce(former);
        }

        return true;
    }

    /// <summary>Control with Alt is how some keyboards type their third level of characters.</summary>
    private static bool IsShortcut(KeyChanged key) => (key.Modifiers & ~KeyModifiers.Shift) == KeyModifiers.Control;

    private static void EndEditWith(Signal reason)
    {
        // Focus goes first, so that a listener which moves the focus elsewhere has the last word.
        Focus.Set(null);
        reason.Invoke();
    }

    /// <summary>
    /// Without Shift, a selection collapses to its near end: from 2 to 5, Left gives 2 and Right
    /// gives 5, even by word. Up from the first line goes to the start of the text, Down from the
    /// last to its end.
    /// </summary>
    private int? Destination(Key key, bool selects, bool byWord)
    {
        var collapses = !selects && Selection.Start != Selection.End;
        return key switch
        {
            Key.Left => collapses ? Selection.Start : editor.Neighbour(-1, byWord),
            Key.Right => collapses ? Selection.End : editor.Neighbour(1, byWord),
            Key.Home => byWord ? 0 : IndexNearCaret(0, -1e5f) ?? 0,
            Key.End => byWord ? Text.Length : IndexNearCaret(0, 1e5f) ?? Text.Length,
            Key.Up => IndexNearCaret(-1, 0) ?? 0,
            Key.Down => IndexNearCaret(1, 0) ?? Text.Length,
            _ => null,
        };
    }

    /// <summary>Null where there is no such line.</summary>
    private int? IndexNearCaret(int linesDown, float across)
    {
        if (Label?.Layout is not { } layout)
            return null;

        // The horizontal place is taken from the present caret; none is remembered from earlier
        // moves.
        var row = layout.LineOf(editor.Caret) + linesDown;
        return row >= 0 && row < layout.Lines.Count
            ? layout.IndexAt(new(CaretIn(layout).Left + across, layout.Lines[row].Baseline))
            : null;
    }

    private void Erase(int direction, bool byWord)
    {
        // With nothing selected, the neighbour is selected first: in "abc" with the caret at 2,
        // Backspace selects 1 to 2 and removes "b". At an end of the text the selection stays
        // empty, and Replace then adds no history.
        if (Selection.Start == Selection.End)
            editor.MoveTo(editor.Neighbour(direction, byWord), selects: true);

        editor.Replace("");
    }

    private void RunShortcut(Key key, bool shift)
    {
        // Copying comes before the cut below, which empties the selection. With nothing selected
        // the clipboard keeps what it has.
        if (key is Key.C or Key.X && editor.Selected != "")
            Clipboard.Text = editor.Selected;

        if (key == Key.X)
            editor.Replace("");
        else if (key == Key.A)
            editor.SelectAll();
        else if (key == Key.Z && !shift)
            editor.Undo();
        else if (key is Key.Z or Key.Y)
            editor.Redo();
    }
}
