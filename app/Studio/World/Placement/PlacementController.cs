using System.Collections;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.Placement;

/// <summary>Holds a further model where the middle of the view meets the world, until the user confirms the place.</summary>
public sealed class PlacementController : Component, ISceneLoadReceiver, IPhysicsUpdate
{
    /// <summary>How far from a place nobody else may stand, in metres, for it to be offered first.</summary>
    private const float FreeRadius = 0.3f;

    /// <summary>Somewhat longer than the view takes from one camera to another.</summary>
    private const float BlendSeconds = 0.6f;

    /// <summary>In a wide window, the drawer from which friends are picked hides whoever stands at 2.</summary>
    private static readonly float[] Sides = [1, -1, -2, 1.5f, -1.5f, 2, 0.5f, -0.5f];

    /// <summary>From the farthest to the nearest. The last lies below the picture, which cuts off the feet there.</summary>
    private static readonly float[] Rows = [1, 1.3f, 1.6f, 2.4f];

    private Engine.Drawing.Camera? raycastCamera;
    private PenetrationChecker? checker;
    private Highlighter? highlighter;
    private bool isValidAngle;

    /// <summary>In shares of <see cref="RayOffset"/>. With an x of -1 it is the other side of the view.</summary>
    private Vector2 aim = Vector2.One;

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
        Owner.GetComponent<PlayerCore>()!.OnPlayerStateChanged.AddListener(_ => StartTask(AimAnew()));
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
        aim = FreeAim();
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

        if (FindGround(aim, out var hit))
        {
            model.Transform.Position = hit.Point;
            isValidAngle = IsLevel(hit);
        }

        // The checker is the player's child, so it is brought back to the model after a miss too.
        checker!.Transform.Position = model.Transform.Position;
        highlighter.TweenGradient = CanPlacement ? HighlighColors.DefaultGradient : HighlighColors.ErrorGradient;
    }

    /// <summary>Whoever sits down or gets up sees another part of the world, once the camera has arrived.</summary>
    private IEnumerator AimAnew()
    {
        yield return Wait.Seconds(BlendSeconds);
        if (PlaceObject is not null)
            aim = FreeAim();
    }

    /// <summary>
    /// In one and the same view, each further model would appear inside the last, and beside a seat perhaps in a wall. It keeps
    /// its aim meanwhile, so a turn of the view still brings two as close together as the user likes.
    /// </summary>
    private Vector2 FreeAim() => Rows.SelectMany(_ => Sides, static (row, side) => new Vector2(side, row)).FirstOrDefault(
        next => FindGround(next, out var ground) && IsLevel(ground) && !IsTaken(ground.Point) && !HidesPlayer(ground.Point)
            && !IsWalledOff(ground.Point) && !checker!.WouldPenetrateAt(ground.Point),
        defaultValue: Vector2.One);

    private bool FindGround(Vector2 aim, out RaycastHit hit)
    {
        hit = default;
        var point = new Vector2(0.5f) + RayOffset * aim;
        return raycastCamera is not null
            && PhysicsWorld.Raycast(raycastCamera.ViewportToRay(point), out hit, RayDistance, RayLayerMask, withTriggers: false);
    }

    private bool IsLevel(in RaycastHit ground) => MathUtil.Angle(Vector3.UnitY, ground.Normal) < PlaceAngleLimit;

    private static bool IsTaken(Vector3 point) =>
        PhysicsWorld.OverlapSphere(point + Vector3.UnitY / 2, FreeRadius, Layers.Mask(StageLayers.PlacedPlayer))
            .Exists(solid => solid is CapsuleCollider { IsTrigger: false });

    private bool HidesPlayer(Vector3 point)
    {
        var eye = raycastCamera!.Transform.Position with { Y = point.Y };
        var way = Transform.Position with { Y = point.Y } - eye;
        var share = Math.Clamp(Vector3.Dot(point - eye, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(point, eye + share * way) < 2 * PlayerUtil.CapsuleRadius;
    }

    /// <summary>The ray that finds the ground passes through walls that are seen from one side only.</summary>
    private bool IsWalledOff(Vector3 point)
    {
        var way = point - Transform.Position;
        return PhysicsWorld.Raycast(
            new Ray(Transform.Position + Vector3.UnitY / 2, way), out _, way.Length(), Layers.Mask(StageLayers.Shell));
    }
}
