using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.AR;

/// <summary>
/// The player of one visit to the AR stage, with the unseen patch of floor that goes wherever it goes and takes its shadow.
/// </summary>
internal sealed class ARPlayer
{
    /// <summary>Between a thimble and a tower; beyond them the avatar is lost from view.</summary>
    private const float SmallestScale = 0.02f, LargestScale = 50;

    /// <summary>The floor's scale under an avatar of its own size, where it is four metres wide.</summary>
    private const float FloorScale = 0.1f;

    /// <summary>Here a face fills the view.</summary>
    private const float NearestDistance = 0.7f;

    /// <summary>The share of the picture's width in which the avatar walks: in the rest it would soon be cut off.</summary>
    private const float WalkableWidth = 0.8f;

    private readonly SceneTransform body;
    private readonly SceneTransform floor;
    private readonly SoftShadow shadow;
    private readonly PlayerCostume costume;
    private readonly float defaultJumpHeight;
    private ModelProportions? proportions;

    public ARPlayer(SceneObject origin)
    {
        var ground = new SceneObject("Shadow", origin);
        floor = ground.Transform;
        ground.AddComponent(new BoxCollider { Size = new Vector3(40, 10, 40), Center = new Vector3(0, -5, 0) });

        var player = PlayerTemplate.AR(origin);
        body = player.Transform;
        shadow = player.GetComponent<SoftShadow>()!;
        costume = player.GetComponent<PlayerCostume>()!;
        Core = player.GetComponent<PlayerCore>()!;
        Emotions = player.GetComponent<EmotionController>()!;
        defaultJumpHeight = Core.PlayerController.BaseJumpHeight;
        ground.AddComponent(new SimpleShadow { reference = player.GetComponent<CharacterMovement>()! });
        Scale = 1;
    }

    public PlayerCore Core { get; }

    public EmotionController Emotions { get; }

    /// <summary>Outlines, springs, speed and jump keep in proportion with it. What is no number is ignored.</summary>
    public float Scale
    {
        get;
        set
        {
            field = float.IsNaN(value) ? field : Math.Clamp(value, SmallestScale, LargestScale);
            body.LocalScale = new Vector3(field);
            floor.LocalScale = new Vector3(field * FloorScale);
            proportions?.Apply(field);
            Core.PlayerController.BaseJumpHeight = field * defaultJumpHeight;
            Core.PlayerController.globalSpeed = field;
        }
    }

    /// <summary>Gives a new model the present scale.</summary>
    public void Fit(SceneObject model)
    {
        // Copies of the placeholder share their materials, and the next must find them as they were.
        proportions?.Apply(1);
        proportions = new ModelProportions(model);
        proportions.Apply(Scale);
    }

    public void Show(bool isShown)
    {
        shadow.Enabled = isShown;
        costume.Enabled = isShown;
        Core.VRMObject?.IsActive = isShown;
    }

    public void Turn(float degrees) => body.LocalRotation *= MathUtil.AngleAxis(degrees, Vector3.UnitY);

    public void Lift(float metres)
    {
        floor.LocalPosition += new Vector3(0, metres, 0);
        body.LocalPosition += new Vector3(0, metres, 0);
    }

    /// <summary>Ends a walk at the edges of the picture, since the camera cannot turn after the avatar, and at a wall.</summary>
    public void StayInView(Camera camera, float farthest)
    {
        var way = body.Position - camera.Transform.Position;
        var ahead = MathUtil.Normalize(camera.Transform.Forward with { Y = 0 });
        var distance = Vector3.Dot(way, ahead);
        var allowedDistance = Math.Clamp(distance, NearestDistance, farthest);

        var aside = Vector3.Dot(way, camera.Transform.Right);
        var halfWidth = WalkableWidth * allowedDistance / camera.Projection.M11;
        var allowedAside = Math.Clamp(aside, -halfWidth, halfWidth);

        var back = (allowedDistance - distance) * ahead + (allowedAside - aside) * camera.Transform.Right;
        if (back != Vector3.Zero)
            body.Position += back;
    }

    public void ReturnToOrigin()
    {
        floor.LocalPosition = Vector3.Zero;
        body.LocalPosition = Vector3.Zero;
        body.Owner.GetComponent<RigidBody>()!.Velocity = Vector3.Zero;
    }

    public void Reset()
    {
        ReturnToOrigin();
        body.LocalRotation = Quaternion.Identity;
        Scale = 1;
    }

    public void Destroy()
    {
        proportions?.Apply(1);
        body.Owner.DestroyNow();
        floor.Owner.DestroyNow();
    }
}
