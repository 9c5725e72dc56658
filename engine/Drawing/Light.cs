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

    /// <summary>
    /// How much it shares, from 0 to 1, of a camera's turn away from the front view, which looks along −Z. Most of it
    /// keeps a face lit while the shade still moves.
    /// </summary>
    [Setting]
    public float FollowsCamera { get; set; }

    internal static List<Light> Running { get; } = [];

    /// <summary>The way that the light travels in a camera's picture.</summary>
    internal Vector3 DirectionFor(Camera camera)
    {
        if (FollowsCamera <= 0)
            return Transform.Forward;

        // Seen from behind the light has caught up with the camera, so that it does not leap as the angle wraps.
        var view = camera.Transform.Forward;
        var turn = MathF.Atan2(-view.X, -view.Z);
        var followed = turn - (1 - FollowsCamera) * MathF.Sin(turn);
        return Vector3.Transform(Transform.Forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, followed));
    }

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
