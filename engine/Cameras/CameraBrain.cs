using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Cameras;

/// <summary>Gives the camera beside it the place and lens of the live <see cref="VirtualCamera"/>, and blends changes.</summary>
public sealed class CameraBrain : Component, ILateUpdate
{
    private Shot? shown;
    private Shot blendStart;
    private float blendSecondsLeft;
    private (object Director, VirtualCamera? From, VirtualCamera? To, float Share)? directed;

    /// <summary>How long a change takes; 0 cuts.</summary>
    [Setting]
    public float BlendSeconds { get; set; } = 0.5f;

    /// <summary>The layers of the solids that no change glides through; it cuts instead.</summary>
    [Setting(IsLayerMask = true)]
    public uint Walls { get; set; }

    public VirtualCamera? Live { get => field.OrNull(); private set; }

    /// <summary>Raised when another virtual camera becomes live, while the real one still has its old pose.</summary>
    public Signal<(VirtualCamera Live, VirtualCamera? Previous)> Activated { get; } = new();

    public Camera Camera => field = field.OrNull() ?? Owner.GetComponent<Camera>()
        ?? throw new InvalidOperationException($"{this} needs a camera on its object.");

    internal static List<CameraBrain> Running { get; } = [];

    public void LateUpdate()
    {
        var chosen = HighestPriority();
        if ((directed?.To.OrNull() ?? chosen) is not { } live)
            return;

        if (live != Live)
            Activate(live);
        if (!live.IsAlive)
            return;

        if (directed is { } cut)
            Show((cut.From.OrNull() ?? chosen ?? live).Shot.Towards(live.Shot, cut.Share));
        else
        {
            blendSecondsLeft = MathF.Min(blendSecondsLeft - Time.Delta, BlendSeconds);
            var share = blendSecondsLeft > 0 ? MathUtil.SmoothStep(1 - blendSecondsLeft / BlendSeconds) : 1;
            Show(blendStart.Towards(live.Shot, share));
        }
    }

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);

    /// <summary>Lets a timeline choose the shot. A camera that is missing stands for the one with the highest priority.</summary>
    internal void Direct(object director, VirtualCamera? from, VirtualCamera? to, float share) =>
        directed = (director, from, to, share);

    internal void EndDirecting(object director)
    {
        if (directed?.Director == director)
            directed = null;
    }

    private static VirtualCamera? HighestPriority()
    {
        VirtualCamera? best = null;
        foreach (var camera in VirtualCamera.Running)
        {
            if (best is null || camera.Priority >= best.Priority)
                best = camera;
        }

        return best;
    }

    private void Activate(VirtualCamera live)
    {
        var previous = Live;
        Live = live;
        blendStart = shown.GetValueOrDefault();
        blendSecondsLeft = shown is null || directed is not null || IsBehindWall(live) ? 0 : BlendSeconds;
        Activated.Invoke((live, previous));
    }

    private bool IsBehindWall(VirtualCamera live)
    {
        var step = live.Transform.Position - blendStart.Position;
        var way = new Ray(blendStart.Position, MathUtil.Normalize(step));
        return Walls != 0 && way.Direction != Vector3.Zero
            && PhysicsWorld.Raycast(way, out _, step.Length(), Walls, withTriggers: false);
    }

    private void Show(Shot shot)
    {
        shown = shot;
        Transform.Position = shot.Position;
        Transform.Rotation = shot.Rotation;
        Camera.FieldOfView = shot.FieldOfView;
        Camera.Near = shot.Near;
        Camera.Far = shot.Far;
    }
}
