/*
 * Computes layout faults from the live scene instead of from pixels. Of first collects the
 * graphics of all canvases in drawing order, with their masks and alpha, and then checks the texts
 * and buttons below the given root. An index into that list serves as depth: a higher one is drawn
 * later and may cover a lower one, so the checks need the complete list. Areas are compared in
 * screen coordinates, with tolerances scaled from canvas units.
 */
using System.Text.RegularExpressions;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

/// <summary>
/// The faults of a screen that can be computed: a text that is cut, runs out of its ground or into another, or is no text but a
/// key; and a button that leaves the window or lies under something.
/// </summary>
internal sealed partial class ScreenFaults
{
    /// <summary>How far a text may run out of its ground, in canvas units.</summary>
    private const float Slack = 0.6f;

    /// <summary>What is drawn, from back to front, each with the part of the screen that its masks leave it.</summary>
    private readonly List<(Graphic Graphic, Rect Visible, float Alpha)> drawn = [];

    private readonly List<string> faults = [];
    /// <summary>
    /// Read once when the object is made, which is why Of makes a new one for each look: the value
    /// would be out of date after a resize.
    /// </summary>
    private readonly float unit = Screen.PixelsPerUnit;

    private static Rect Whole => new(Vector2.Zero, Screen.Size);

    /// <summary>
    /// Collects from all canvases even if root is a small part, because something outside root may
    /// cover what is in it.
    /// </summary>
    public static IReadOnlyList<string> Of(UIRect root, float smallestButton)
    {
        var screen = new ScreenFaults();
        foreach (var canvas in UICanvas.All)
            screen.Collect(canvas.Rect, Whole, 1);

        screen.CheckTexts(root.Owner);
        screen.CheckButtons(root.Owner, smallestButton);
        return screen.faults;
    }

    /// <summary>
    /// Adds a parent's graphics before those of its children and takes siblings in order, which
    /// makes the list run from back to front.
    /// </summary>
    private void Collect(UIRect rect, Rect visible, float alpha)
    {
        // Alpha multiplies down the tree: a group of 0.5 within another of 0.5 leaves 0.25, enough
        // for a text to be checked (0.1) but too little for a ground (0.3).
        if (rect.Owner.GetComponent<GraphicGroup>() is { IsActiveAndEnabled: true } group)
            alpha *= group.Alpha;

        foreach (var graphic in rect.Owner.GetComponents<Graphic>().Where(graphic => graphic.IsActiveAndEnabled))
            drawn.Add((graphic, visible, alpha * graphic.Color.A * graphic.Tint.A));

        // Narrowed only after the object's own graphics were added, so a mask limits its children
        // and not itself.
        if (rect.Owner.GetComponent<RectClip>() is { IsActiveAndEnabled: true }
            || rect.Owner.GetComponent<ShapeMask>() is { IsActiveAndEnabled: true })
            visible = Overlap(visible, rect.WorldArea);

        foreach (var child in rect.Owner.Children.Where(child => child.IsActiveInHierarchy))
        {
            if (child.Transform is UIRect below)
                Collect(below, visible, alpha);
        }
    }

    private void CheckTexts(SceneObject root)
    {
        var seen = new List<(TextGraphic Text, Rect Ink, int Place)>();
        foreach (var (place, (graphic, visible, alpha)) in drawn.Index())
        {
            if (graphic is not TextGraphic { Text: not "" } text || alpha < 0.1f || !text.Owner.IsWithin(root))
                continue;

            var ink = InkOf(text).ToList();
            // A text is passed over if no line of it shows, such as one scrolled away or behind an
            // opaque page.
            if (ink.Count == 0 || ink.All(line => !IsSeen(line, visible, place)))
                continue;

            if (IsIcon(text))
            {
                // An icon is tested for overlap alone, by its first line, with the box drawn in by
                // a fifth of its height.
                seen.Add((text, ink[0].Grown(-0.2f * ink[0].Height), place));
                continue;
            }

            CheckWords(text);
            CheckGround(text, ink, place);
            if (ink.Any(line => IsCut(text, line, visible)))
                Report($"{Quote(text)} is cut");

            // Keeps only the visible part of the lines that show, so hidden text is not reported
            // as lying on another.
            seen.AddRange(ink.Where(line => IsSeen(line, visible, place)).Select(line => (text, Overlap(line, visible), place)));
        }

        // The list keeps the drawing order, so the entry at j is the lower one of the pair.
        for (var i = 0; i < seen.Count; i++)
        {
            for (var j = 0; j < i; j++)
                CheckOverlap(seen[j], seen[i]);
        }
    }

    /// <summary>Icons are put together from several.</summary>
    private void CheckOverlap((TextGraphic Text, Rect Ink, int Place) lower, (TextGraphic Text, Rect Ink, int Place) upper)
    {
        // Both sides of the common area must exceed one canvas unit: with 2 pixels to the unit, a
        // strip of 1.5 by 10 is let pass. Lines of the same text are not compared, and a cover
        // drawn between the two texts hides the lower one.
        var common = Overlap(lower.Ink, upper.Ink);
        if (lower.Text != upper.Text && common.Width > unit && common.Height > unit && !(IsIcon(lower.Text) && IsIcon(upper.Text))
            && !IsCovered(common.Center, lower.Place, upper.Place))
            Report($"{Quote(upper.Text)} lies on {Quote(lower.Text)}");
    }

    private void CheckWords(TextGraphic text)
    {
        // A text that equals a key of the dictionary was shown without being looked up.
        if (Texts.CurrentDictionary.ContainsKey(text.Text) || Placeholder().IsMatch(text.Text))
            Report($"{Quote(text)} is not meant to be read");

        // Trailing white space may be missing from the layout. Texts with an ellipsis may end
        // early, and so may those in a text field.
        if (!text.Ellipsis && text.Owner.GetComponentInParents<TextField>() is null
            && text.Layout.VisibleCharacters < text.Text.TrimEnd().Length)
            Report($"{Quote(text)} ends early");
    }

    /// <summary>A text that begins on a button, a card or a bar must end there too.</summary>
    private void CheckGround(TextGraphic text, List<Rect> ink, int place)
    {
        var whole = ink.Aggregate((a, b) => a.Including(b));
        // Goes back from the text to the nearest graphic that can be its ground: not a text,
        // visible enough, beside or above it in the tree, under its centre and in the same scroll
        // view.
        for (var i = place - 1; i >= 0; i--)
        {
            var (graphic, _, alpha) = drawn[i];
            var ground = graphic.Rect.WorldArea;
            if (graphic is TextGraphic || alpha < 0.3f || !text.Owner.IsWithin(graphic.Owner.Parent ?? graphic.Owner)
                || !ground.Contains(whole.Center)
                || graphic.Owner.GetComponentInParents<ScrollView>() != text.Owner.GetComponentInParents<ScrollView>())
                continue;

            if (Exceeds(whole, ground, Slack * unit))
                Report($"{Quote(text)} runs out of {graphic.Owner.Name} in {graphic.Owner.PathOfNames()}");

            // Only the nearest ground is judged, whether it fits or not; larger ones behind it do
            // not count.
            return;
        }
    }

    private void CheckButtons(SceneObject root, float smallest)
    {
        foreach (var button in root.GetComponentsInTree<Control>().Where(one => one.IsUsable && one is not ScrollbarControl))
        {
            var name = button.Owner.PathOfNames();
            var area = button.Rect.WorldArea;
            var isInList = button.Owner.GetComponentInParents<ScrollView>() is not null;
            var visible = Overlap(area, Whole);
            // Controls in a scroll view may lie outside the window, since scrolling brings them
            // in.
            if (!isInList && Exceeds(area, Whole, unit) && button.TargetGraphic is not null)
                Report($"{name} leaves the window");

            // Rect.Size is in canvas units, so the limit holds at both display scales; a smallest
            // of 0 turns this check off.
            if (button is ButtonControl && Math.Min(button.Rect.Size.X, button.Rect.Size.Y) < smallest)
                Report($"{name} is only {button.Rect.Size} large");

            if (!isInList && visible is { Width: > 0, Height: > 0 } && Coverer(button, visible) is { } coverer)
                Report($"{name} lies under {coverer.PathOfNames()}");
        }
    }

    /// <summary>What takes all clicks that are meant for the control, unless that closes off the whole window.</summary>
    private static SceneObject? Coverer(Control button, Rect visible)
    {
        SceneObject? coverer = null;
        // Tests the centres of a grid of five by five. For i = 7 that is column 2, row 1, so the
        // point at 0.5 of the width and 0.3 of the height. One point that reaches the control, or
        // hits nothing, is enough to clear it.
        for (var i = 0; i < 25; i++)
        {
            var point = visible.Min + visible.Size * new Vector2(i % 5 + 0.5f, i / 5 + 0.5f) / 5;
            var hit = HitTest.Topmost(point);
            // A hit area that fills the window up to a twentieth of its height, 36 pixels of 720,
            // counts as a dialog's backdrop and not as a fault.
            if (hit is null || hit.Owner.IsWithin(button.Owner) || !Exceeds(Whole, hit.Rect.WorldArea, Screen.Size.Y / 20))
                return null;

            coverer = hit.Owner;
        }

        return coverer;
    }

    /// <summary>The lines of a text on the screen, from the height of a capital down to the baseline.</summary>
    private static IEnumerable<Rect> InkOf(TextGraphic text)
    {
        var (world, area) = (text.Rect.WorldArea, text.Rect.Area);
        // Also keeps the division below from meeting a size of zero.
        if (area.Width <= 0 || area.Height <= 0)
            yield break;

        var scale = world.Size / area.Size;
        foreach (var line in text.Layout.Lines.Where(line => line.Width > 0))
        {
            var height = text.Layout.FontSize * 0.75f;
            // The baseline is measured from the top, the rectangle from the bottom: in an area 40
            // high, a baseline of 30 and a font size of 20 give ink from 10 to 25.
            var corner = new Vector2(line.Left, area.Height - line.Baseline);
            yield return new Rect(world.Min + corner * scale, new Vector2(line.Width, height) * scale);
        }
    }

    /// <summary>The cells of a list may be cut where it scrolls.</summary>
    private bool IsCut(TextGraphic text, Rect line, Rect visible)
    {
        if (text.Owner.GetComponentInParents<TextField>() is not null)
            return false;

        var list = text.Owner.GetComponentInParents<ScrollView>();
        var cutX = line.X < visible.X - unit || line.XMax > visible.XMax + unit;
        var cutY = line.Y < visible.Y - unit || line.YMax > visible.YMax + unit;
        // A list excuses a cut only in the direction in which it scrolls; a cell cut at the side
        // of a vertical list is still a fault.
        return (cutX && list is not { Horizontal: true }) || (cutY && list is not { Vertical: true });
    }

    /// <summary>
    /// Decides by one point, the centre of the visible part, against all that is drawn after the
    /// text.
    /// </summary>
    private bool IsSeen(Rect line, Rect visible, int place) =>
        Overlap(line, visible) is { Width: > 0, Height: > 0 } part && !IsCovered(part.Center, place, drawn.Count);

    /// <summary>
    /// Both ends are left out, so neither text of a pair covers itself. Only nearly opaque graphics
    /// count, so a half transparent veil hides nothing, and their whole rectangle is taken as
    /// filled.
    /// </summary>
    private bool IsCovered(Vector2 point, int from, int to)
    {
        for (var i = from + 1; i < to; i++)
        {
            var (graphic, visible, alpha) = drawn[i];
            if (alpha > 0.85f && graphic is not TextGraphic && visible.Contains(point) && graphic.Rect.WorldArea.Contains(point))
                return true;
        }

        return false;
    }

    private void Report(string fault) => faults.Add(fault);

    private static string Quote(TextGraphic text) =>
        $"\"{(text.Text.Length > 40 ? text.Text[..40] + "…" : text.Text).ReplaceLineEndings("/")}\"";

    /// <summary>
    /// The range is Unicode's private use area. An empty text would pass as an icon, but CheckTexts
    /// has skipped those before.
    /// </summary>
    private static bool IsIcon(TextGraphic text) => text.Text.All(letter => letter is >= '\uE000' and <= '\uF8FF');

    private static bool Exceeds(Rect inner, Rect outer, float slack) =>
        inner.X < outer.X - slack || inner.XMax > outer.XMax + slack
        || inner.Y < outer.Y - slack || inner.YMax > outer.YMax + slack;

    /// <summary>
    /// Without a common area the result has no size, so callers test the width and height and need
    /// no null.
    /// </summary>
    private static Rect Overlap(Rect a, Rect b) =>
        a.Intersection(b) is { Width: > 0, Height: > 0 } common ? common : new Rect(a.Min, Vector2.Zero);

    /// <summary>
    /// Finds "{0}" anywhere in a text, "New Text" only as the whole and "Lorem" only at the start.
    /// </summary>
    [GeneratedRegex(@"\{\d\}|^New Text$|^Lorem")]
    private static partial Regex Placeholder();
}
