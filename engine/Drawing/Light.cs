using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// A light from far away that shines along its object's forward axis. The brightest one draws the toon shadows.
/// </summary>
public sealed class Light : Component
{
    internal static readonly Color DefaultAmbient = new(0.2f, 0.2f, 0.2f);

    static Light() => FrameLoop.Ended.AddListener(static () => Ambient = DefaultAmbient);

    /// <summary>The light that comes from everywhere.</summary>
    public static Color Ambient { get; set; } = DefaultAmbient;

    [Setting]
    public Color Color { get; set; } = Color.White;

    [Setting]
    public float Intensity { get; set; } = 1;

    /// <summary>It shines for the cameras that see any of these layers.</summary>
    [Setting(IsLayerMask = true)]
    public uint CullingMask { get; set; } = Layers.Everything;

    internal static List<Light> Running { get; } = [];

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
