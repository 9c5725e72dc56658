/*
 * Renders the whole control gallery at two pixel densities and compares the ground colour of
 * fifteen buttons with known values. Each button that carries a name is put into the animator
 * state of that name, forty frames run, and one pixel of each compared button is read from the
 * picture. The names and the order of the buttons in the gallery are thus part of the expected
 * data.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

public sealed class GalleryTests : PageTest
{
    [Theory]
    [InlineData(2)]
    [InlineData(4.5f)]
    public void Every_control_is_drawn_in_every_state(float pixelsPerUnit)
    {
        Host.Resize((int)(ControlGallery.Size.X * pixelsPerUnit), (int)(ControlGallery.Size.Y * pixelsPerUnit), displayScale: 2);
        var page = Show(new ControlGallery());
        var buttons = All<AnimatedButtonTransform>(page).Where(button => button.Name is not null).ToList();
        foreach (var button in buttons)
            All<AnimatorNode>(button)[0].Body!.Play(button.Name!);

        All<InputField>(Named(page, "Filled"))[0].Text = "さくら Sakura";
        Host.Step(40);
        var picture = Gallery.Keep(Host.Draw(), $"app/controls-{pixelsPerUnit:0.0}");

        // Normal, highlighted, pressed, selected and disabled, of the default, primary and danger buttons.
        Color32[] grounds =
        [
            new(245, 245, 245), new(235, 235, 235), new(222, 222, 222), new(235, 235, 235), new(245, 245, 245),
            new(0, 150, 250), new(38, 166, 251), new(0, 128, 218), new(38, 166, 251), new(178, 223, 253),
            new(255, 43, 0), new(255, 75, 38), new(217, 36, 0), new(255, 75, 38), new(255, 191, 179),
        ];
        // Buttons come in document order, so the first fifteen must line up with the rows above;
        // named buttons after them are not compared.
        var seen = buttons.Take(grounds.Length).Select(button => PointOf(button, y: 6))
            .Select(at => picture[(int)at.X, (int)at.Y]);
        Assert.Equal(grounds, seen, (expected, actual) => Gallery.AreAlike(expected, actual));
    }
}
