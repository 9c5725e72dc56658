/*
 * Base for tests of the stage: sizes the host to 570 by 1020 pixels and adds a camera with a plain
 * sky colour to the canvas of the page test. Its helpers convert between pixels and units by the
 * fixed density, so derived tests can state places in units.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Tests;

/// <summary>An empty stage of 190 by 340 units at 3 pixels each.</summary>
public abstract class HudTest : PageTest
{
    protected const float Density = 3;

    protected HudTest()
    {
        Host.Resize(570, 1020);
        Camera = new SceneObject("Camera").AddComponent(new Camera { BackgroundColor = Sky });
    }

    protected static Color32 Sky => new(110, 160, 200);

    protected static Color32 White => new(255, 255, 255);

    protected Camera Camera { get; }

    /// <summary>The element's place on the screen, in units.</summary>
    protected static Rect AreaOf(Element element) => AreaOf(element.Body!);

    protected static Rect AreaOf(Component component)
    {
        // Rounding to hundredths of a unit lets tests compare areas exactly despite float error.
        var area = ((UIRect)component.Transform).WorldArea;
        return new(Vector2.Round(area.Min / Density * 100) / 100, Vector2.Round(area.Size / Density * 100) / 100);
    }

    protected static Color32 ColorAt(Picture picture, Vector2 point) =>
        picture[(int)(point.X * Density), (int)(point.Y * Density)];

    protected Picture Draw(string name) => Gallery.Keep(Host.Draw(), $"studio/{name}");
}
