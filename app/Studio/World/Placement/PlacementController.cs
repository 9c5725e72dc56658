using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Placement;

/// <summary>Holds a further model where the middle of the view meets the world, until the user confirms the place.</summary>
public sealed class PlacementController : Component, ISceneLoadReceiver, IPhysicsUpdate
{
    /// <summary>How far from a place nobody else may stand, in metres, for it to be offered first.</summary>
    private const float FreeRadius = 0.3f;

    private Engine.Drawing.Camera? raycastCamera;
    private PenetrationChecker? checker;
    private Highlighter? highlighter;
    private bool isValidAngle;

    /// <summary>1 is the side of the view to which <see cref="RayOffset"/> leads, -1 the other; 2 is twice as far out.</summary>
    private float modelSide = 1;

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
        modelSide = FreeSide();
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

        if (FindGround(modelSide, out var hit))
        {
            model.Transform.Position = hit.Point;
            isValidAngle = IsLevel(hit);
        }

        // The checker is the player's child, so it is brought back to the model after a miss too.
        checker!.Transform.Position = model.Transform.Position;
        highlighter.TweenGradient = CanPlacement ? HighlighColors.DefaultGradient : HighlighColors.ErrorGradient;
    }

    /// <summary>
    /// In one and the same view, each further model would appear inside the last. It keeps its side until it is fixed, so a turn
    /// of the view still brings two as close together as the user likes.
    /// </summary>
    private float FreeSide() => new[] { 1, -1, 2, -2, 1.5f, -1.5f, 0.5f, -0.5f }.FirstOrDefault(
        side => FindGround(side, out var hit) && IsLevel(hit) && !IsTaken(hit.Point), defaultValue: 1);

    private bool FindGround(float side, out RaycastHit hit)
    {
        hit = default;
        var point = new Vector2(0.5f) + RayOffset * new Vector2(side, 1);
        return raycastCamera is not null
            && PhysicsWorld.Raycast(raycastCamera.ViewportToRay(point), out hit, RayDistance, RayLayerMask, withTriggers: false);
    }

    private bool IsLevel(in RaycastHit ground) => MathUtil.Angle(Vector3.UnitY, ground.Normal) < PlaceAngleLimit;

    private static bool IsTaken(Vector3 point) =>
        PhysicsWorld.OverlapSphere(point + Vector3.UnitY / 2, FreeRadius, Layers.Mask(StageLayers.PlacedPlayer))
            .Exists(solid => solid is CapsuleCollider { IsTrigger: false });
}
