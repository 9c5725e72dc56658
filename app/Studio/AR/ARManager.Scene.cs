using Kelvo.Engine.AR;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Studio.AR;

// The part of the scene that belongs to AR. It is built once and is switched off between visits.
public sealed partial class ARManager
{
    private const string StillRoom = "Pictures/StillRoom.jpg";

    /// <summary>The toon materials take all of the room's ambient light.</summary>
    private const float IndirectLightIntensity = 1;

    private readonly SceneObject root;
    private readonly ARSession session;
    private readonly ARSessionOrigin sessionOrigin;
    private readonly ARCameraBackground background;
    private readonly FocusController focus;

    /// <summary>Is put on the floor that was found, facing the camera; the player and its shadow are its children.</summary>
    private readonly SceneObject sceneOrigin;

    private readonly SceneObject templates;

    private ARManager(SceneObject owner)
    {
        session = owner.AddComponent(new ARSession { Enabled = false });
        templates = new SceneObject("Templates", owner, active: false);
        root = new SceneObject("ARRoot", owner);
        sessionOrigin = ARSessionOrigin.Create(root, session);
        sceneOrigin = new SceneObject("SceneOrigin", sessionOrigin.Owner);

        var eye = Camera.Owner;
        Camera.CullingMask = ~Layers.Mask(StageLayers.UI);
        eye.AddComponent<PostProcessLayer>();
        PostProcessProfileManager = eye.AddComponent(new PostProcessProfileManager
        {
            Volume = PostProcessVolume.Create(eye, PostProcessProfileManager.WorkingPriority),
        });
        focus = eye.AddComponent(new FocusController { Camera = Camera });
        focus.Initialize();

        // Far or tiny, it is the only avatar, and has nothing else to look at.
        LookAt.AddPhotoTarget(eye).GetComponent<SphereCollider>()!.Radius = 2 * ARSessionOrigin.FloorReach;

        // The photo studio asks for its parameters before the stage is entered, so the above had to be in play once.
        root.IsActive = false;
        background = eye.AddComponent(new ARCameraBackground
        {
            Origin = sessionOrigin, StillPicture = StillRoom, OpenFeed = static () => Desktop.Device.Current.OpenCamera(),
        });
        AddDaylight();
    }

    public Camera Camera => sessionOrigin.Camera;

    public PostProcessProfileManager PostProcessProfileManager { get; }

    public ARSessionState SessionState => session.State;

    private SceneObject Placeholder => field ??= PlaceholderAvatar.Create(templates);

    /// <summary>Makes the program's one manager. It raises <see cref="OnAvailabilityRetrievedEvent"/> soon after.</summary>
    public static ARManager Create()
    {
        var owner = new SceneObject("AR");
        return owner.AddComponent(new ARManager(owner));
    }

    /// <summary>Soft light from the viewer's left, where the still room has its windows.</summary>
    private void AddDaylight()
    {
        var sun = new SceneObject("Daylight", root);
        sun.Transform.LocalEulerAngles = new Vector3(28, 30, 0);
        sun.AddComponent(new Light { Color = new Color(1, 0.98f, 0.95f), Intensity = 0.9f });
        sun.AddComponent(new Atmosphere { SkyLight = new Color(0.1f, 0.1f, 0.12f), GroundLight = new Color(0.12f, 0.1f, 0.08f) });
    }
}
