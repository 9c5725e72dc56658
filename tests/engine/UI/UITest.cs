/*
 * Gives UI tests a host, a canvas and helpers to compare places and pixels, and turns errors left
 * in the log into a failure on Dispose.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Tests.UI;

/// <summary>
/// A host with an empty canvas of 190 by 340 units at 2 pixels a unit. A test that leaves errors in the log fails.
/// </summary>
public abstract class UITest : IDisposable
{
    protected static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>
    /// Property initialisers run before this body, so the host exists when the canvas is created.
    /// </summary>
    protected UITest() => Root = UICanvas.Create().Rect;

    protected TestHost Host { get; } = new();

    protected UIRect Root { get; }

    public void Dispose()
    {
        // Taken before the host goes and judged after it, so a failed check still leaves the host
        // disposed.
        var errors = Host.Errors;
        Host.Dispose();
        Assert.Empty(errors);
    }

    protected static ImageGraphic Solid(Color? color = null) => new() { Color = color ?? Color.White };

    /// <summary>
    /// Relative to the parent's lower corner; the rect must have a parent.
    /// </summary>
    protected static Rect PlaceOf(UIRect rect) => new(rect.AreaIn(rect.ParentRect!).Min - rect.ParentRect!.Area.Min, rect.Size);

    protected static void AssertRect(Rect expected, Rect actual) => Assert.True(
        Vector2.Distance(expected.Min, actual.Min) + Vector2.Distance(expected.Size, actual.Size) < 0.01f,
        $"Expected {expected}, got {actual}.");

    protected static void AssertPixel(Color expected, Picture picture, int x, int y) =>
        Assert.True(Gallery.AreAlike((Color32)expected, picture[x, y], 3),
            $"Expected {(Color32)expected} at {x}, {y}, got {picture[x, y]}.");
}
