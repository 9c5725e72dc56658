/*
 * Builds the string that the label shows, the field's text with any unfinished input in place of
 * the selection, and paints its marks, glyphs and caret. ShowText rebuilds that string and
 * restarts the blink, so it has to follow a change of text, selection or composition. Scroll
 * stores the offset that keeps the caret in view; Paint and CaretOnScreen refresh it, and IndexAt
 * reads it to turn a pointer's position into an index.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using SkiaSharp;

namespace Kelvo.Engine.UI;

// What the label shows for a field: its text with the unfinished part, the selection and the caret, scrolled into view.
public partial class TextField
{
    private const double BlinkSeconds = 1.06;

    /// <summary>The width in canvas units, which is also the weight of the underline.</summary>
    private const float CaretWidth = 0.5f;

    private string shown = "";
    private Vector2 scrolled;
    private double caretMovedAt;

    [Setting] public Color CaretColor { get; set; } = new Color32(0, 150, 250);
    [Setting] public Color SelectionColor { get; set; } = new Color32(0, 150, 250, 72);

    /// <summary>
    /// Counts in the shown string, not in Text: with a selection that starts at 4 and 3 unfinished
    /// units whose caret says 9, the clamp gives 7.
    /// </summary>
    private int ShownCaret =>
        composition is { } unfinished ? Selection.Start + Math.Clamp(unfinished.Caret, 0, unfinished.Text.Length) : editor.Caret;

    internal void Paint(Painter painter, TextGraphic label)
    {
        var layout = label.Layout;
        var origin = new Vector2(painter.ExactBox.Left, painter.ExactBox.Top) - Scroll(label) * painter.Scale;
        var weight = MathF.Max(MathF.Round(CaretWidth * painter.Scale), 1);
        painter.Canvas.Save();
        // A caret at the end of a scrolled line lies on the box's edge and is drawn outward from
        // it, so the clip is wider by its weight. A single line never scrolls vertically and gets
        // a font size of room above and below.
        painter.Canvas.ClipRect(SKRect.Inflate(painter.Box, weight, IsMultiline ? weight : label.FontSize * painter.Scale));
        if (composition is { } unfinished)
        {
            Mark(ShownCaret, ShownCaret + unfinished.SelectionLength, SelectionColor, underlines: false);
            Mark(Selection.Start, Selection.Start + unfinished.Text.Length, label.Color, underlines: true);
        }
        else if (HasFocus)
        {
            Mark(Selection.Start, Selection.End, SelectionColor, underlines: false);
        }

        label.PaintGlyphs(painter, origin);
        // Lit for the first 0.53 seconds of each period, counted from the last ShowText, so the
        // caret shows right after an edit.
        var blinksOn = (Time.RealNow - caretMovedAt) % BlinkSeconds < BlinkSeconds / 2;
        if (HasFocus && Screen.HasFocus && blinksOn && (composition is not null || Selection.Start == Selection.End))
        {
            var caret = InPixels(CaretIn(layout));
            painter.Canvas.DrawRect(caret with { Right = caret.Left + weight }, painter.Brush(CaretColor));
        }

        painter.Canvas.Restore();

        void Mark(int start, int end, Color color, bool underlines)
        {
            for (var row = layout.LineOf(start); start < end && row <= layout.LineOf(end); row++)
            {
                var line = layout.Lines[row];
                var box = InPixels(new SKRect(layout.PenAt(line, start), line.Top, layout.PenAt(line, end), line.Bottom));
                painter.Canvas.DrawRect(underlines ? box with { Top = box.Bottom - weight } : box, painter.Brush(color));
            }
        }

        SKRect InPixels(SKRect box)
        {
            // Rounds edges and not sizes, so rows that touch in the layout also touch in pixels.
            var pixels = Vector4.Round(
                new Vector4(box.Left, box.Top, box.Right, box.Bottom) * painter.Scale + new Vector4(origin, origin.X, origin.Y));
            return new SKRect(pixels.X, pixels.Y, pixels.Z, pixels.W);
        }
    }

    protected override void OnLaidOut() => ClaimParts();

    private void ShowText()
    {
        shown = composition is { } unfinished ? Text[..Selection.Start] + unfinished.Text + Text[Selection.End..] : Text;
        // Update compares this with the current time to decide whether a multiline field must
        // reveal its caret.
        caretMovedAt = Time.RealNow;
        ClaimParts();
    }

    /// <summary>Label and placeholder are the field's, whatever a page that sets them up later writes into them.</summary>
    private void ClaimParts()
    {
        Label?.Text = shown;
        // Tests the shown string, so unfinished input hides the placeholder while Text is still
        // empty.
        Placeholder?.Enabled = shown == "";
    }

    private SKRect CaretIn(TextLayout layout)
    {
        var line = layout.Lines[layout.LineOf(ShownCaret)];
        var x = layout.PenAt(line, ShownCaret);
        return new SKRect(x, line.Top, x, line.Bottom);
    }

    /// <summary>Moves the text no further than it takes to keep the caret in view; at rest its beginning shows.</summary>
    private Vector2 Scroll(TextGraphic label)
    {
        var layout = label.Layout;
        var box = label.Rect.Size;
        var (first, last) = (layout.Lines[0], layout.Lines[^1]);
        var caret = HasFocus ? CaretIn(layout) : new SKRect(first.Left, first.Top, first.Left, first.Top);
        return scrolled = IsMultiline
            ? new Vector2(0, Follow(scrolled.Y, (caret.Top, caret.Bottom), (first.Top, last.Bottom), box.Y))
            : new Vector2(Follow(scrolled.X, (caret.Left, caret.Right), (first.Left, first.Left + first.Width), box.X), 0);

        // With room 100, text from 0 to 250 and offset 0, a caret at 180 moves the offset to 80;
        // going back to 120 leaves it there, and going to 60 makes it 60. The outer clamp, here 0
        // to 150, pulls the text back when it has become shorter.
        static float Follow(float offset, (float From, float To) caret, (float From, float To) text, float room) => Math.Clamp(
            MathF.Min(MathF.Max(offset, caret.To - room), caret.From), MathF.Min(text.From, 0), MathF.Max(text.To - room, 0));
    }

    private int IndexAt(Vector2 screenPoint)
    {
        if (Label is not { } label)
            return Text.Length;

        var local = label.Rect.ScreenToLocal(screenPoint);
        // The element's y runs up and the layout's runs down, hence the subtraction; the offset is
        // the one last stored by Scroll.
        return label.Layout.IndexAt(new Vector2(local.X - label.Rect.Area.X, label.Rect.Area.YMax - local.Y) + scrolled);
    }

    /// <summary>A field that grows with its text may have grown out of the list in which it lies.</summary>
    private void RevealCaret()
    {
        if (Owner.GetComponentInParents<ScrollView>() is not { } list)
            return;

        // The caret is measured from the label's rectangle, which the changed text may have
        // resized, so layout comes first.
        UILayout.Run();
        var caret = CaretOnScreen();
        var foot = list.View.ScreenToLocal(caret.Min);
        list.Reveal(new Rect(foot, list.View.ScreenToLocal(caret.Max) - foot));
    }

    private Rect CaretOnScreen()
    {
        if (Label is not { } label)
            return Rect.WorldArea;

        var caret = CaretIn(label.Layout);
        var offset = Scroll(label);
        var area = label.Rect.Area;
        // The caret's lower left corner, since screen y runs up.
        var foot = label.Rect.TransformPoint(new Vector3(area.X + caret.Left - offset.X, area.YMax - caret.Bottom + offset.Y, 0));
        return new Rect(foot.X, foot.Y, 1, caret.Height * MathF.Abs(label.Rect.LocalToWorld.M22));
    }
}
