using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Placement;

/// <summary>Holds a further model where the middle of the view meets the world, until the user confirms the place.</summary>
public sealed class PlacementController : Component, ISceneLoadReceiver, IPhysicsUpdate
{
    private Engine.Drawing.Camera? raycastCamera;
    private PenetrationChecker? checker;
    private Highlighter? highlighter;
    private bool isValidAngle;

    [Setting(IsLayerMask = true)]
    public uint RayLayerMask { get; set; } = 1;

    /// <summary>From the middle of the view, in shares of its size.</summary>
    [Setting]
    public Vector2 RayOffset { get; set; }

    [Setting]
    public float RayDistance { get; set; } = 50;

    /// <summary>Ground that is this steep, in degrees, takes no model.</summary>
    [Setting]
    public float PlaceAngleLimit { get; set; } = 45;

    /// <summary>The model that waits for its place.</summary>
    public SceneObject? PlaceObject { get => field.OrNull(); private set; }

    public bool CanPlacement => isValidAngle && checker is { IsPenetrated: false } && PlaceObject is not null;

    public void SceneLoadCompleted(SceneController sceneController)
    {
        raycastCamera = sceneController.CameraManager.MainCamera;
        checker = new SceneObject(nameof(PenetrationChecker), Owner).AddComponent<PenetrationChecker>();
    }

    /// <exception cref="InvalidOperationException">The model has no capsule.</exception>
    public void SetPlaceObject(SceneObject model)
    {
        PlaceObject = model;
        isValidAngle = false;
        highlighter?.DestroyNow();
        highlighter = model.GetComponent<Highlighter>() ?? model.AddComponent<Highlighter>();
        highlighter.TweenGradient = HighlighColors.ErrorGradient;
        highlighter.IsTweenOn = true;
        checker?.SetUpChecker(model);
    }

    public bool TryPlacement()
    {
        if (!CanPlacement)
            return false;

        highlighter?.DestroyNow();
        PlaceObject = null;
        return true;
    }

    void IPhysicsUpdate.PhysicsUpdate()
    {
        if (raycastCamera is null || PlaceObject is not { } model || !highlighter.Exists())
            return;

        var ray = raycastCamera.ViewportToRay(new Vector2(0.5f) + RayOffset);
        if (PhysicsWorld.Raycast(ray, out var hit, RayDistance, RayLayerMask, withTriggers: false))
        {
            model.Transform.Position = hit.Point;
            isValidAngle = MathUtil.Angle(Vector3.UnitY, hit.Normal) < PlaceAngleLimit;
        }

        // The checker is the player's child, so it is brought back to the model after a miss too.
        checker!.Transform.Position = model.Transform.Position;
        highlighter.TweenGradient = CanPlacement ? HighlighColors.DefaultGradient : HighlighColors.ErrorGradient;
    }
}
