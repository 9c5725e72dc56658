using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Camera;

/// <summary>Turns a rig towards the direction that the user's swipes have added up to.</summary>
public sealed class LookTarget
{
    /// <summary>The yaw and the pitch that are wanted, in degrees.</summary>
    [Setting]
    public Vector2 Rotation { get; set; } = new(180, 0);

    /// <summary>The share of the remaining turn that a second is worth.</summary>
    [Setting]
    public float Speed { get; set; } = 15;

    /// <summary>Degrees for each pixel of a swipe.</summary>
    [Setting]
    public Vector2 Sensitivity { get; set; } = new(0.15f, -0.15f);

    [Setting]
    public float MinimumY { get; set; } = -60;

    [Setting]
    public float MaximumY { get; set; } = 60;

    public void SetRotation(float yaw, float pitch) => Rotation = new Vector2(yaw, pitch);

    public void OnRotate(Vector2 input) => Rotation += input * Sensitivity;

    public void Update(SceneTransform rig)
    {
        SetRotation(Rotation.X, Math.Clamp(Rotation.Y, MinimumY, MaximumY));
        var wanted = MathUtil.Euler(Rotation.Y, Rotation.X, 0);
        rig.Rotation = Quaternion.Slerp(rig.Rotation, wanted, MathUtil.Clamp01(Speed * Time.PhysicsStep));
    }
}
