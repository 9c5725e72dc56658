using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>
/// What a place does to the characters and lit surfaces in it, besides its <see cref="Light"/>s. Unlit scenery carries its
/// own light and haze, and is left alone. The one enabled last holds.
/// </summary>
public sealed class Atmosphere : Component
{
    private static readonly List<Atmosphere> Running = [];
    private static Color ambientWithout;

    /// <summary>Becomes <see cref="Light.Ambient"/> when the atmosphere comes to hold, and lights what faces up.</summary>
    [Setting]
    public Color SkyLight { get; set; } = Light.DefaultAmbient;

    /// <summary>Lights what faces down.</summary>
    [Setting]
    public Color GroundLight { get; set; } = Light.DefaultAmbient;

    /// <summary>Tints the side that the sun does not reach; only its hue counts, since materials bring their own shade.</summary>
    [Setting]
    public Color Shade { get; set; } = Color.White;

    /// <summary>A gleam along the edges that face the sun.</summary>
    [Setting]
    public Color Rim { get; set; } = Color.Black;

    /// <summary>Alpha is the most that the fog hides, from <see cref="FogEnd"/> on.</summary>
    [Setting]
    public Color Fog { get; set; } = Color.Clear;

    [Setting]
    public float FogStart { get; set; }

    [Setting]
    public float FogEnd { get; set; } = 100;

    internal static Atmosphere? Current => Running is [.., var last] ? last : null;

    protected override void OnEnabled()
    {
        if (Running.Count == 0)
            ambientWithout = Light.Ambient;

        Running.Add(this);
        Light.Ambient = SkyLight;
    }

    protected override void OnDisabled()
    {
        Running.Remove(this);
        Light.Ambient = Current?.SkyLight ?? ambientWithout;
    }
}
