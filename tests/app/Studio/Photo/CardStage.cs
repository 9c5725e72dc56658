/*
 * Stands in for a stage in tests of the photo screen: the camera, its effects, focus and captures
 * work, while avatars and movement do nothing. A test calls FinishLoading to announce the stage,
 * lets the code under test resize the camera's target or take captures, and ends with Exit. One
 * texture manager serves both the live view and the captures, and must be released by that last
 * call.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Logo;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Tests;

/// <summary>A stage that has a real camera with its effects, and nothing to see but the cards that a test holds up.</summary>
internal sealed class CardStage : IStageModel
{
    /// <summary>
    /// Owns the camera's target texture between ChangeCameraTargetTexture and Exit.
    /// </summary>
    private readonly CameraTargetTextureManager textures = new();

    public event Action? onLoad;
    public event Action? onExit;
    /// <summary>
    /// Events with empty accessors accept subscribers and forget them, since this stage never
    /// raises them. Only onLoad and onExit reach their listeners.
    /// </summary>
    public event Action? onExportedHostVRM { add { } remove { } }
    public event Action<string>? onAssetBundleLoadError { add { } remove { } }
    public event Action<string>? onModelLoadError { add { } remove { } }
    public event Action<SceneObject>? onModelLoadCompleted { add { } remove { } }
    public event Action<SceneObject>? onModelInitialized { add { } remove { } }
    public event Action<SceneObject>? onModelDestroyed { add { } remove { } }
    public event Action<string, string>? onCriticalError { add { } remove { } }
    public event Action<PlayerState>? onPlayerStateChanged { add { } remove { } }
    public event Action<SceneObject>? onInstantiateVRM { add { } remove { } }
    public event Action<bool>? onInteractableChanged { add { } remove { } }

    public EffectRig Rig { get; } = new(400, 200);

    /// <summary>Runs before each photo or tile is drawn.</summary>
    public Action? OnCapture { get; set; }

    /// <summary>
    /// Filled by the test and handed out as the same list, so later additions are seen by whoever
    /// already holds it.
    /// </summary>
    public List<string> ModelIds { get; } = [];

    public Camera? camera => Rig.Camera;
    public SceneObject? currentVRM => null;
    public StageMode homeMode => StageMode.PhotoNormal;
    public PhotoViewModel.AspectRatio defaultAspectRatio => PhotoViewModel.AspectRatio.Full;
    public PostProcessProfileManager? postProcessProfileManager => Rig.Manager;
    public bool isInteractable => true;
    public LogoModel? selectedLogo { get; private set; }

    public void FinishLoading()
    {
        // The camera is switched on before the event, so listeners find it working.
        Rig.Camera.Enabled = true;
        onLoad?.Invoke();
    }

    public RenderTexture? ChangeCameraTargetTexture(Vector2Int size)
    {
        textures.ChangeTargetTexture(Rig.Camera, size);
        // Read back from the camera after the change, so callers get the texture that it now draws
        // into.
        return Rig.Camera.Target;
    }

    public RenderTexture Capture(Vector2Int size, bool allowMSAA)
    {
        // Called before the drawing, so a test can alter the scene or the cards for just this
        // capture.
        OnCapture?.Invoke();
        return textures.Capture(Rig.Camera, size, allowMSAA, isAR: false);
    }

    public void Exit()
    {
        // The camera goes before the texture it draws into, so no camera is left with a released
        // target. Listeners are told last, when both are gone.
        Rig.Camera.Owner.DestroyNow();
        textures.DisposeTargetTexture();
        onExit?.Invoke();
    }

    /// <summary>
    /// Focus calls reach the rig's real focus, so a tap changes what the next drawing shows as
    /// sharp.
    /// </summary>
    public void FocusScreenSpace(Vector2 coord) => Rig.Focus.FocusScreenSpace(coord);
    public void RevertFocusCoord() => Rig.Focus.RevertFocusCoord();
    public void SelectLogo(LogoModel? logo) => selectedLogo = logo;
    public List<string> GetPresentingModelIDList() => ModelIds;

    /// <summary>
    /// From here on, input and avatar requests are accepted and ignored, as there is no avatar for
    /// them to act on.
    /// </summary>
    public void Jump(bool value) { }
    public void Move(Vector3 value) { }
    public void SetSwipe(Vector2 delta) { }
    public void SetPinch(float pinch) { }
    public void SetPan(Vector2 delta) { }
    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) { }
    public void ReplaceModel(string characterModelId) { }
    public void PlaceModel(byte[] vrm, InDeviceCharacterModel character) { }
    public void PlaceModel(string characterModelId) { }
    public void SelectModel(SceneObject vrmObject) { }
    public void DeleteModel(SceneObject vrmObject) { }
    public void SelectPlacedVRM(Vector2 normalizedPosition) { }
}
