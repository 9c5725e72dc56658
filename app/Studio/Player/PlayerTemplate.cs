using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Network;
using Kelvo.Studio.World.Placement;

namespace Kelvo.Studio.Player;

/// <summary>
/// Builds the player objects of all stages, without a model. Each wakes when it is complete; below an inactive parent it stays
/// asleep, as a template to be copied or packed.
/// </summary>
public static class PlayerTemplate
{
    /// <summary>The player of a world that is visited alone.</summary>
    public static SceneObject Single(SceneObject? parent = null) => Wake(InWorld("SinglePlayModePlayer", parent));

    /// <summary>The player that every member of a room has a copy of.</summary>
    public static SceneObject Networked(SceneObject? parent = null)
    {
        var player = InWorld("MultiPlayModePlayer", parent);
        player.Layer = Layers.Named(StageLayers.PlayerRaycastTarget);
        player.AddComponent<NetworkView>();
        player.AddComponent<NetworkVRMView>();
        player.AddComponent<NetworkTransform>();
        player.AddComponent(new NetworkAnimator { Parameters = AnimatorParameters.Names });
        player.AddComponent<NetworkEmote>();
        return Wake(player);
    }

    /// <summary>It needs a collider to stand on, like the others.</summary>
    public static SceneObject AR(SceneObject? parent = null) => Wake(Build("ARPlayer", parent));

    private static SceneObject InWorld(string name, SceneObject? parent)
    {
        var player = Build(name, parent);
        player.AddComponent<PlayerVrmPlacer>();
        player.AddComponent<PlayerVrmSwicher>();

        // In the middle of the view, the user's own avatar would hide the model that is to be placed.
        player.AddComponent(new PlacementController { RayOffset = new Vector2(0.2f, -0.3f) });
        player.AddComponent<InteractionRpcSender>();
        return player;
    }

    private static SceneObject Build(string name, SceneObject? parent)
    {
        var player = new SceneObject(name, parent, active: false)
        {
            Tag = StageTags.Player,
            Layer = Layers.Named(StageLayers.Player),
        };
        player.AddComponent<PlayerCore>();
        player.AddComponent<PlayerVrmReplacer>();
        player.AddComponent<PlayerHighlighter>();
        player.AddComponent(StageModels.NewShadow());

        player.AddComponent(new RigidBody { UsesGravity = false });
        player.AddComponent(PlayerUtil.NewCapsule());
        player.AddComponent<PlayerGroundDetection>();
        player.AddComponent<CharacterMovement>();
        player.AddComponent<StandAloneDebugInput>();

        // A flight suits places that are some thirty metres across.
        player.AddComponent(new PlayerController
        {
            FlySpeed = 8,
            FlyAwayPower = 0.4f,
            FlyRiseSpeed = 5,
            FlyAcceleration = 20,
            FlyDeceleration = 16,
        });
        player.AddComponent<PlayerCollider>();
        player.AddComponent<PlayerFooting>();

        player.AddComponent<Animator>();
        player.AddComponent<PlayerAnimator>();
        player.AddComponent<EmotionController>();
        player.AddComponent(new SphereCollider { Center = new(0, 1.4f, 0), Radius = StageModels.LookRange, IsTrigger = true });
        player.AddComponent<LookAt>();
        player.AddComponent<PlayerCostume>();
        return player;
    }

    private static SceneObject Wake(SceneObject player)
    {
        player.IsActive = true;
        return player;
    }
}
