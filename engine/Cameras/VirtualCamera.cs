using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Cameras;

/// <summary>A place and a lens that a <see cref="CameraBrain"/> can give its camera. It draws nothing itself.</summary>
public sealed class VirtualCamera : Component
{
    /// <summary>The running camera with the highest priority is shown; of several, the one that was enabled last.</summary>
    [Setting]
    public int Priority { get; set; } = 10;

    /// <summary>The angle from the bottom to the top of the picture, in degrees.</summary>
    [Setting]
    public float FieldOfView { get; set; } = 40;

    [Setting]
    public float Near { get; set; } = 0.1f;

    [Setting]
    public float Far { get; set; } = 1000;

    /// <summary>The width over the height of the picture that it would give now.</summary>
    public float Aspect => CameraBrain.Running is [.., var brain] ? brain.Camera.Aspect : 1;

    internal static List<VirtualCamera> Running { get; } = [];

    internal Shot Shot => new(Transform.Position, Transform.Rotation, FieldOfView, Near, Far);

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);
}
