/*
 * Plays the stage model towards the view model under test. The Raise methods and the model methods
 * fire its events, while Calls, Inputs and TargetSize keep what was asked of it for the test to
 * compare. Drawing is real where there is a camera, from Rig or set directly, and goes through one
 * texture manager that Exit clears up. Requests that no test needs to see are accepted without
 * effect.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Logo;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Tests;

/// <summary>A stage that raises its events when the test says so, and notes what it is asked to do.</summary>
internal sealed class ScriptedStage : IStageModel
{
    private readonly CameraTargetTextureManager textures = new();

    public event Action? onLoad, onExit, onExportedHostVRM;
    public event Action<string>? onModelLoadError;
    public event Action<SceneObject>? onModelInitialized, onModelDestroyed, onInstantiateVRM;
    public event Action<string, string>? onCriticalError;
    public event Action<PlayerState>? onPlayerStateChanged;
    /// <summary>
    /// The empty accessors drop each subscriber, so this event and the two below can't fire here.
    /// </summary>
    public event Action<string>? onAssetBundleLoadError { add { } remove { } }
    public event Action<SceneObject>? onModelLoadCompleted { add { } remove { } }
    public event Action<bool>? onInteractableChanged { add { } remove { } }

    /// <summary>
    /// Names in the order of the calls. Selecting a model and leaving are noted here alone, user
    /// input both here and in Inputs.
    /// </summary>
    public List<string> Calls { get; } = [];

    /// <summary>What the user has done to it. Gestures report in every frame; only those that move something are kept.</summary>
    public List<(string Name, Vector2 Value)> Inputs { get; } = [];

    /// <summary>
    /// When true, Exit raises onExit before it returns. Otherwise the view model stays between
    /// leaving and having left until the test calls RaiseExit.
    /// </summary>
    public bool LeavesAtOnce { get; init; }
    public Vector2Int TargetSize { get; private set; }

    /// <summary>Gives the stage a camera with effects, for cards that the test holds up.</summary>
    public EffectRig? Rig { get; init; }

    /// <summary>Runs before each photo or tile is drawn.</summary>
    public Action? OnCapture { get; set; }

    public List<string> ModelIds { get; } = [];

    /// <summary>
    /// The rig's camera wins over one set directly. With neither it is null, and the stage then
    /// notes sizes without drawing.
    /// </summary>
    public Camera? camera { get => Rig?.Camera ?? field; init; }
    public SceneObject? currentVRM { get; private set; }
    public Mode homeMode { get; init; }
    public PhotoViewModel.AspectRatio defaultAspectRatio { get; init; } = PhotoViewModel.AspectRatio.Standard;
    public PostProcessProfileManager? postProcessProfileManager => Rig?.Manager;
    public bool isInteractable { get; set; } = true;
    public LogoModel? selectedLogo { get; private set; }

    public void RaiseExported() => onExportedHostVRM?.Invoke();
    public void RaiseLoad() => onLoad?.Invoke();
    public void RaiseExit() => onExit?.Invoke();
    public void RaiseState(PlayerState state) => onPlayerStateChanged?.Invoke(state);

    public void RaiseErrors()
    {
        onModelLoadError?.Invoke("No model");
        onCriticalError?.Invoke("Title", "Message");
    }

    /// <summary>
    /// The model is equipped before the event, so listeners find its components already in place.
    /// </summary>
    public SceneObject AddModel(string name, Action<SceneObject>? equip = null)
    {
        var model = new SceneObject(name);
        equip?.Invoke(model);
        onModelInitialized?.Invoke(model);
        return model;
    }

    public void SelectModel(SceneObject vrmObject)
    {
        // Choosing the current model again leaves no note, so Calls counts real changes.
        if (vrmObject == currentVRM)
            return;

        Calls.Add($"Select {vrmObject.Name}");
        currentVRM = vrmObject;
        onInstantiateVRM?.Invoke(vrmObject);
    }

    /// <summary>
    /// Listeners hear of it while the object still exists, and can compare it with what they hold.
    /// </summary>
    public void DeleteModel(SceneObject vrmObject)
    {
        onModelDestroyed?.Invoke(vrmObject);
        vrmObject.Destroy();
    }

    public RenderTexture? ChangeCameraTargetTexture(Vector2Int size)
    {
        // Kept even without a camera, so that tests of the size need no rig.
        TargetSize = size;
        if (camera is not null)
            textures.ChangeTargetTexture(camera, size);

        return camera?.Target;
    }

    /// <summary>
    /// Needs a camera, unlike ChangeCameraTargetTexture.
    /// </summary>
    public RenderTexture Capture(Vector2Int size, bool allowMSAA)
    {
        OnCapture?.Invoke();
        return textures.Capture(camera!, size, allowMSAA, isAR: false);
    }

    /// <summary>
    /// The camera and its texture are gone by the time onExit is raised, be it here or later by the
    /// test.
    /// </summary>
    public void Exit()
    {
        Calls.Add(nameof(Exit));
        camera?.Owner.DestroyNow();
        textures.DisposeTargetTexture();
        if (LeavesAtOnce)
            RaiseExit();
    }

    /// <summary>
    /// A press is noted as (1, 0) and a release as (0, 0), and both are kept because this is no
    /// gesture.
    /// </summary>
    public void Jump(bool value) => Note(nameof(Jump), new(value ? 1 : 0, 0));
    public void Move(Vector3 value) => Note(nameof(Move), value.AsVector2());
    public List<string> GetPresentingModelIDList() => ModelIds;
    public void RevertFocusCoord() => Rig?.Focus.RevertFocusCoord();
    public void SetSwipe(Vector2 delta) => NoteGesture(nameof(SetSwipe), delta);
    public void SetPinch(float pinch) => NoteGesture(nameof(SetPinch), new(pinch, 0));
    public void SetPan(Vector2 delta) => NoteGesture(nameof(SetPan), delta);
    /// <summary>
    /// The four ways to replace or place a model do nothing and leave no note in Calls.
    /// </summary>
    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) { }
    public void ReplaceModel(string characterModelId) { }
    public void PlaceModel(byte[] vrm, InDeviceCharacterModel character) { }
    public void PlaceModel(string characterModelId) { }
    public void SelectPlacedVRM(Vector2 normalizedPosition) => Note(nameof(SelectPlacedVRM), normalizedPosition);
    public void SelectLogo(LogoModel? logo) => selectedLogo = logo;

    public void FocusScreenSpace(Vector2 coord)
    {
        Note(nameof(FocusScreenSpace), coord);
        Rig?.Focus.FocusScreenSpace(coord);
    }

    private void Note(string name, Vector2 value)
    {
        Calls.Add(name);
        Inputs.Add((name, value));
    }

    private void NoteGesture(string name, Vector2 value)
    {
        if (value != Vector2.Zero)
            Note(name, value);
    }
}
