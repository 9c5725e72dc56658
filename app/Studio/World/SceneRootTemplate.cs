/*
 * Assembles in code the object tree that a world starts from, and hands back its root. Build makes
 * the root and its empty containers, then has the camera hub filled before it attaches the
 * controller that refers to it. Below the hub stand one real camera and two rigs with virtual
 * cameras, for following the avatar and for photos. The parts are joined by direct references, set
 * as each component is added.
 */
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Physics;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World.Camera;
using Kelvo.Studio.World.Camera.PhotoMode;

namespace Kelvo.Studio.World;

/// <summary>Builds the scene root that all worlds share: the controller, the avatars' containers and the cameras.</summary>
public static class SceneRootTemplate
{
    public const string PlayerContainer = "PlayerContainer";

    /// <summary>Below the 10 of a spot's camera, which must stay live when the photo rig is activated after it.</summary>
    private const int RigPriority = 5;

    /// <summary>The light plaster that a camera sees past the end of a room's walls, behind which it may stand.</summary>
    private static readonly Color BehindWalls = new(0.98f, 0.94f, 0.9f);

    /// <param name="shelf">An inactive object, below which nothing wakes.</param>
    public static SceneObject Build(SceneObject shelf, SceneObject placeholder)
    {
        var root = new SceneObject("SceneRoot", shelf);
        _ = new SceneObject(PlayerContainer, root);
        _ = new SceneObject("VrmContainer", root);
        // The initializer runs first, so the whole camera tree exists before the controller is
        // added to the root.
        root.AddComponent(new SceneController { CameraManager = AddCameras(root), PlaceholderTemplate = placeholder });
        return root;
    }

    private static CameraManager AddCameras(SceneObject root)
    {
        // ClearSight tells the user's own cameras from that of a place by whether they lie below
        // this object, so both rigs must stay within it.
        var hub = new SceneObject("CameraManager", root);
        var camera = AddMainCamera(hub);
        var thirdPerson = AddThirdPersonRig(hub);
        AddPhotoRig(hub);
        var workingVolume = PostProcessVolume.Create(hub, PostProcessProfileManager.WorkingPriority);
        // Switched off, the volume adds nothing to the picture, whatever its priority.
        workingVolume.Enabled = false;
        return hub.AddComponent(new CameraManager
        {
            MainCamera = camera,
            ThirdPersonCamera = thirdPerson,
            Focus = hub.AddComponent(new FocusController { Camera = camera }),
            PostProcessProfileManager = hub.AddComponent(new PostProcessProfileManager { Volume = workingVolume }),
        });
    }

    private static Engine.Drawing.Camera AddMainCamera(SceneObject hub)
    {
        // All layers but the UI. Both masks of the culling component below start from this one, so
        // the UI stays out whichever applies.
        var seen = ~Layers.Mask(StageLayers.UI);
        var holder = new SceneObject("MainCamera", hub) { Layer = Layers.Named(StageLayers.IgnoreRaycast) };
        var camera = holder.AddComponent(
            new Engine.Drawing.Camera { CullingMask = seen, Enabled = false, BackgroundColor = BehindWalls });
        // The brain must share the camera's object, where ClearSight looks it up to learn which
        // virtual camera is live. Layers.Default is an index, hence the shift to make a mask.
        holder.AddComponent(new CameraBrain { Walls = 1 << Layers.Default });
        holder.AddComponent<PostProcessLayer>();
        holder.AddComponent(new SphereCollider { IsTrigger = true, Radius = 0.1f });
        holder.AddComponent(new CullingNearestPlayer { ShowPlayer = seen, HidePlayer = seen & ~Layers.Mask(StageLayers.Player) });
        return camera;
    }

    private static ThirdPersonCamera AddThirdPersonRig(SceneObject hub)
    {
        var rig = new SceneObject("ThirdPerson", hub);
        var lens = AddVirtualCamera(rig);
        // The lens starts straight behind the rig, at the distance of a fresh Zoom. As a child of
        // the rig it swings around the pivot when that turns.
        lens.Transform.LocalPosition = -Vector3.UnitZ * new Zoom().Distance;
        lens.Owner.AddComponent(new RigidBody { IsKinematic = true });
        rig.AddComponent(new RigidBody { IsKinematic = true });
        return rig.AddComponent(new ThirdPersonCamera { VirtualCamera = lens });
    }

    private static void AddPhotoRig(SceneObject hub)
    {
        // Inactive by itself, so waking the world does not wake this rig too.
        var rig = new SceneObject("PhotoMode", hub, active: false);
        // Pan and Dolly are of one type on one object, so only these references tell them apart.
        rig.AddComponent(new PhotoModeCamera
        {
            DefaultVirtualCamera = AddVirtualCamera(rig).Owner,
            Rotation = rig.AddComponent(new SmoothRotation { Multiplier = 0.08f }),
            Pan = rig.AddComponent(new SmoothTranslation { Multiplier = -0.003f }),
            Dolly = rig.AddComponent(new SmoothTranslation { FirstDirection = -Vector3.UnitZ }),
        });
    }

    private static VirtualCamera AddVirtualCamera(SceneObject rig) =>
        new SceneObject("VirtualCamera", rig).AddComponent(new VirtualCamera { Priority = RigPriority });
}
