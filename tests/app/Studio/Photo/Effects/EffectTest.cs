/*
 * Sets up what effect tests share: a host, a rig with a camera, and a record of the passes that
 * effects ask for. Drawing clears the record and then fills it, so a test draws first and reads
 * the passes or their values afterwards. The painted pictures serve as cards to hold before the
 * camera.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;

namespace Kelvo.Tests;

/// <summary>A stage camera of 320 by 180 pixels, and the passes that its last drawing asked for.</summary>
public abstract class EffectTest : IDisposable
{
    protected EffectTest()
    {
        Rig = new EffectRig(320, 180);
        Rig.Camera.BeforeRender.AddListener(Passes.Clear);
        Rig.Layer.OnPass.AddListener(Passes.Add);
    }

    protected TestHost Host { get; } = new();

    protected EffectRig Rig { get; }

    protected List<EffectPass> Passes { get; } = [];

    /// <summary>The values of the last pass.</summary>
    protected RenderMaterial Sheet => Passes[^1].Sheet;

    public void Dispose()
    {
        // The errors are read while the host still exists and asserted after it is disposed, so a
        // failing check cannot leave it running.
        var errors = Host.Errors;
        Host.Dispose();
        Assert.Empty(errors);
    }

    /// <summary>
    /// Pixels are numbered row by row: index 321 becomes x 1, y 1.
    /// </summary>
    protected static Picture Paint(Func<int, int, Color> paint) =>
        new(320, 180, [.. Enumerable.Range(0, 320 * 180).Select(i => (Color32)paint(i % 320, i / 320))]);

    protected static Picture Plain(float grey) => Paint((_, _) => new Color(grey, grey, grey));

    /// <summary>Tiles of many colours, some nearly white.</summary>
    protected static Picture Tiles() => Paint((x, y) => (x / 20 + y / 20) % 3 == 0
        ? new Color(0.95f, 0.93f, 0.9f)
        : new Color(0.2f + x / 20 * 0.04f, 0.6f - y / 20 * 0.05f, 0.3f));

    /// <summary>
    /// The grey is given from 0 to 1 and compared as bytes, by default within two steps to allow
    /// for rounding.
    /// </summary>
    protected static void AssertGrey(float expected, Color32 actual, int tolerance = 2) => Assert.True(
        Gallery.AreAlike((Color32)new Color(expected, expected, expected), actual, tolerance), $"{actual} is not {expected}.");
}
