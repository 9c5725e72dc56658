using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>
/// What every model on a stage carries to stand by itself: a body, a head sphere, a look, a shadow and a costume. All of it is
/// off while a player moves the model, since the player's object has its own.
/// </summary>
internal static class StageModels
{
    public const float LookRange = 1.5f;

    /// <summary>What feet and shadows lie on: the world, but no other character.</summary>
    public static readonly uint GroundLayers = 1u << Layers.Default | Layers.Mask(StageLayers.Shell);

    /// <summary>Where a world keeps the models that no player moves.</summary>
    public static SceneObject? Container => Scene.Find("/WorldSession/SceneRoot/VrmContainer");

    public static void Equip(SceneObject model, bool standsAlone)
    {
        PlayerUtil.AdjustVRMSpringBone(model);
        model.AddComponent(new RigidBody { IsKinematic = true });
        PlayerUtil.AdjustCapsuleColliderAndBounds(model.AddComponent(PlayerUtil.NewCapsule()));
        var head = model.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform.Position;
        model.AddComponent(new SphereCollider
        {
            Center = model.Transform.InverseTransformPoint(head),
            Radius = LookRange,
            IsTrigger = true,
        });
        model.AddComponent(new LookAt { Enabled = false });
        model.AddComponent(new PlayerCostume { Enabled = false });
        model.AddComponent(NewShadow());
        model.Tag = StageTags.Vrm;
        SetStandingAlone(model, standsAlone);
    }

    public static void SetStandingAlone(SceneObject model, bool standsAlone)
    {
        foreach (var component in model.Components.ToList())
        {
            if (component is Animator or Collider or LookAt or SoftShadow or PlayerCostume)
                component.Enabled = standsAlone;
        }
    }

    /// <summary>Leaves a copy with nothing that the stage could notice.</summary>
    public static void Strip(SceneObject copy)
    {
        foreach (var component in copy.Components.ToList())
        {
            if (component is RigidBody or Collider or LookAt or SoftShadow or PlayerCostume or Highlighter or ModelInfo)
                component.DestroyNow();
        }
    }

    /// <summary>It is deeper than on a plain backdrop, or it would be lost on shaded paving.</summary>
    public static SoftShadow NewShadow() => new() { GroundLayers = GroundLayers, Tint = new Color(0.5f, 0.45f, 0.62f) };

    /// <summary>Puts a player's head sphere, and with it the costume, where that of its model is.</summary>
    public static void CopyHeadSphere(SceneObject model, SceneObject player)
    {
        var own = player.GetComponent<SphereCollider>()!;
        var models = model.GetComponent<SphereCollider>()!;
        own.Radius = models.Radius;
        own.Center = models.Center;
        player.GetComponent<PlayerCostume>()?.FitToHead();
    }
}
