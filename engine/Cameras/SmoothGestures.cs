using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Cameras;

/// <summary>Takes a gesture's jerky deltas and hands them to a target softly, the same at any frame rate.</summary>
public abstract class SmoothGesture : Component, IUpdate
{
    private Vector2 pending;

    /// <summary>What is moved. What the one before has not yet had is dropped.</summary>
    [Setting]
    public SceneObject? Target
    {
        get => field.OrNull();
        set
        {
            field = value;
            pending = Vector2.Zero;
        }
    }

    /// <summary>The degrees or metres for one unit of input.</summary>
    [Setting]
    public float Multiplier { get; set; } = 1;

    /// <summary>How quickly the target follows: a third is left after 1 / damping seconds. 0 follows at once.</summary>
    [Setting]
    public float Damping { get; set; } = 15;

    public void Update()
    {
        if (pending == Vector2.Zero || Target is not { } target)
            return;

        var step = Damping > 0 && pending.Length() > 1e-4f ? pending * (1 - MathF.Exp(-Damping * Time.Delta)) : pending;
        pending -= step;
        Apply(target.Transform, step);
    }

    protected override void OnDisabled() => pending = Vector2.Zero;

    private protected void Add(Vector2 delta)
    {
        if (IsActiveAndEnabled && float.IsFinite(delta.X + delta.Y))
            pending += delta * Multiplier;
    }

    private protected abstract void Apply(SceneTransform target, Vector2 step);
}

/// <summary>Turns its target: x to the right about the world's vertical, y upwards, but never over the top.</summary>
public sealed class SmoothRotation : SmoothGesture
{
    private const float SteepestPitch = 89;

    public void Rotate(Vector2 delta) => Add(delta);

    private protected override void Apply(SceneTransform target, Vector2 step)
    {
        var angles = target.EulerAngles;
        var pitch = Math.Clamp(MathF.IEEERemainder(angles.X, 360) - step.Y, -SteepestPitch, SteepestPitch);
        target.EulerAngles = new Vector3(pitch, angles.Y + step.X, angles.Z);
    }
}

/// <summary>Moves its target along two directions of the target's own.</summary>
public sealed class SmoothTranslation : SmoothGesture
{
    [Setting]
    public Vector3 FirstDirection { get; set; } = Vector3.UnitX;

    [Setting]
    public Vector3 SecondDirection { get; set; } = Vector3.UnitY;

    public void Translate(Vector2 delta) => Add(delta);

    private protected override void Apply(SceneTransform target, Vector2 step) =>
        target.Position += target.TransformDirection(FirstDirection * step.X + SecondDirection * step.Y);
}
