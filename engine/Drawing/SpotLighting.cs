using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>A place with a light of its own; <paramref name="Direction"/> is the way that the light travels.</summary>
public readonly record struct LitSpot(Vector3 Position, Vector3 Direction, Color Color);

/// <summary>
/// Turns and tints the <see cref="Light"/> of its object as somebody walks up to a spot, and back as they leave. Away from
/// all spots it leaves the light alone.
/// </summary>
public sealed class SpotLighting : Component, ILateUpdate
{
    /// <summary>Within the first distance a spot's light holds alone; beyond the second it has no share.</summary>
    private const float Inside = 0.8f, Outside = 2.2f;

    private (Quaternion Rotation, Color Color)? usual;

    /// <summary>What the light has had from here. Any other colour that it bears is somebody's new one for it.</summary>
    private Color given;

    [Setting]
    public LitSpot[] Spots { get; set; } = [];

    /// <summary>Whom the light is for.</summary>
    [Setting]
    public SceneObject? Subject { get => field.OrNull(); set; }

    void ILateUpdate.LateUpdate()
    {
        var (spot, share) = Nearest();
        if ((share == 0 && usual is null) || Owner.GetComponent<Light>() is not { } light)
            return;

        var (rotation, color) = usual ?? (Transform.Rotation, light.Color);
        if (light.Color != given)
            color = light.Color;

        usual = share > 0 ? (rotation, color) : null;
        if (share > 0)
            rotation = Quaternion.Slerp(rotation, MathUtil.LookRotation(spot.Direction, Vector3.UnitY), share);

        Transform.Rotation = rotation;
        light.Color = given = Color.Lerp(color, spot.Color, share);
    }

    private (LitSpot Spot, float Share) Nearest()
    {
        (LitSpot Spot, float Share) nearest = default;
        if (Subject is not { } subject)
            return nearest;

        foreach (var spot in Spots)
        {
            var distance = Vector3.Distance(spot.Position, subject.Transform.Position);
            var share = MathUtil.Clamp01((Outside - distance) / (Outside - Inside));
            if (share > nearest.Share)
                nearest = (spot, share);
        }

        return nearest;
    }
}
