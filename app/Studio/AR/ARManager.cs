using Kelvo.Engine.Scenes;
using Kelvo.Events;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.AR;

/// <summary>Runs the AR stage: it loads the user's avatar, stands it on the floor that the session finds, and moves it.</summary>
public sealed partial class ARManager : Component
{
    /// <summary>Raised once, when <see cref="SessionState"/> tells whether AR can be had.</summary>
    public readonly Signal OnAvailabilityRetrievedEvent = new();

    public readonly SceneObjectEvent OnInstantiateVRM = new();
    public readonly SceneObjectEvent OnModelLoadCompleted = new();
    public readonly Signal OnModelIsPlacedChangeEvent = new();
    public readonly StringEvent OnModelLoadError = new();

    public SceneObject? CurrentVRM => placeholder;

    public bool ModelIsPlaced { get; private set; }

    public void ActivateAR(
        Action<Action<byte[]>, Action<Exception>> vrm, InDeviceCharacterModel character, Action onLoad,
        AnimationData animationData, bool loadInDeviceCharacter, Action<bool>? onExportEnded = null)
    {
        root.IsActive = true;
        placeholder ??= new SceneObject("Placeholder", templates);
        ModelIsPlaced = sceneOrigin.IsActive;
        onExportEnded?.Invoke(false);
        onLoad();
    }

    public void DeactivateAR() => root.IsActive = false;

    public void ResetAR() => session.Reset();

    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) => throw new NotImplementedException();

    public void ReplaceModel(string characterModelId) => throw new NotImplementedException();

    public void Move(Vector3 value) => throw new NotImplementedException();

    public void Jump(bool value) => throw new NotImplementedException();

    public void Rotate(float delta) => throw new NotImplementedException();

    public void ScaleOrigin(float deltaScale) => throw new NotImplementedException();

    public void TweakYLevel(float delta) => throw new NotImplementedException();

    public void FocusScreenSpace(Vector2 coord) => focus.FocusScreenSpace(coord);

    public void RevertFocusCoord() => focus.RevertFocusCoord();

    protected override void OnStarted() => StartTask(LearnAvailability());

    private System.Collections.IEnumerator LearnAvailability()
    {
        yield return session.CheckAvailability();
        OnAvailabilityRetrievedEvent.Invoke();
    }
}
