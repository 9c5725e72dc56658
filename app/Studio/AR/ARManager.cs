using System.Collections;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Events;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.AR;

/// <summary>Runs the AR stage: it loads the user's avatar, stands it on the floor that the session finds, and moves it.</summary>
public sealed partial class ARManager : Component, IUpdate, ILateUpdate, IPlayerControls
{
    private const float EmoteFadeSeconds = 0.25f;

    /// <summary>Raised once, when <see cref="SessionState"/> tells whether AR can be had.</summary>
    public readonly Signal OnAvailabilityRetrievedEvent = new();

    public readonly SceneObjectEvent OnInstantiateVRM = new();
    public readonly SceneObjectEvent OnModelLoadCompleted = new();
    public readonly Signal OnModelIsPlacedChangeEvent = new();

    /// <summary>Carries a text for the user.</summary>
    public readonly StringEvent OnModelLoadError = new();

    /// <summary>Null between visits.</summary>
    private ARPlayer? player;

    public SceneObject? CurrentVRM => player?.Core.VRMObject;

    /// <summary>The avatar stands on the floor, and shows.</summary>
    public bool ModelIsPlaced { get; private set; }

    bool IPlayerControls.IsInteractable => ModelIsPlaced;

    /// <summary>Begins a visit, which gets a player of its own: nothing that arrives for an earlier one can reach it.</summary>
    /// <param name="vrm">Exports the edited model.</param>
    /// <param name="onLoad">Runs when the placeholder is there and the search for a floor has begun.</param>
    /// <param name="onExportEnded">Runs before the placeholder is made, with whether there is a model to load.</param>
    public void ActivateAR(
        Action<Action<byte[]>, Action<Exception>> vrm, InDeviceCharacterModel character, Action onLoad,
        AnimationData animationData, bool loadInDeviceCharacter, Action<bool>? onExportEnded = null)
    {
        DeactivateAR();
        root.IsActive = true;
        var visitor = player = new ARPlayer(sceneOrigin);
        visitor.Core.OnModelReplaced.AddListener(OnModelReplaced);
        visitor.Core.OnModelLoadError.AddListener(OnModelLoadError.Invoke);
        visitor.Core.PlayerAnimator.AnimationData = animationData;
        visitor.Core.PlayerAnimator.ReplacePlayerAnimation(character.type);
        visitor.Core.StartTask(Activate());

        IEnumerator Activate()
        {
            yield return null;

            session.Enabled = true;
            if (loadInDeviceCharacter)
                vrm(Begin, Fail);
            else
                Begin(null);
        }

        void Fail(Exception error)
        {
            Log.Exception(error);
            if (player == visitor)
                OnModelLoadError.Invoke(Texts.Current.Studio.Player.PlayerCore.PlayerModelLoadError);

            Begin(null);
        }

        void Begin(byte[]? bytes)
        {
            if (player != visitor)
                return;

            onExportEnded?.Invoke(bytes is not null);
            visitor.Core.ReplaceByTemplate(Placeholder);
            if (bytes is not null)
                visitor.Core.ReplaceByModelBytes(bytes, character);

            ResetAR();
            onLoad();
        }
    }

    public void DeactivateAR()
    {
        UnloadCharacter();
        player?.Destroy();
        player = null;
        ModelIsPlaced = false;
        session.Enabled = false;
        root.IsActive = false;
    }

    public void UnloadCharacter() => player?.Core.PlayerVrmReplacer.UnloadModel();

    /// <summary>Hides the avatar until the floor has been found again, where it faces the camera at its own size.</summary>
    public void ResetAR()
    {
        session.Reset();
        player?.Reset();
        SetPlaced(false);
        RevertFocusCoord();
    }

    public void ReplaceModel(byte[] vrm, InDeviceCharacterModel character) => player?.Core.ReplaceByModelBytes(vrm, character);

    public void ReplaceModel(string characterModelId) => player?.Core.ReplaceModel(characterModelId);

    public void Move(Vector3 value)
    {
        player?.Core.PlayerController.Steer(value, Camera.Transform);
        CancelEmotion();
    }

    public void Jump(bool value)
    {
        player?.Core.PlayerController.Jump = value;
        CancelEmotion();
    }

    public void CancelEmotion() => player?.Emotions.Cancel(EmoteFadeSeconds);

    /// <param name="delta">In degrees about the avatar's own up axis.</param>
    public void Rotate(float delta) => player?.Turn(delta);

    /// <summary>Multiplies the avatar's size by e to the power of <paramref name="deltaScale"/>.</summary>
    public void ScaleOrigin(float deltaScale) => player?.Scale *= MathF.Exp(deltaScale);

    /// <summary>Lifts the avatar together with the floor that it stands on.</summary>
    public void TweakYLevel(float delta) => player?.Lift(delta);

    public void FocusScreenSpace(Vector2 coord) => focus.FocusScreenSpace(coord);

    public void RevertFocusCoord() => focus.RevertFocusCoord();

    void IUpdate.Update()
    {
        if (ModelIsPlaced)
            player?.StayInView(Camera, background.FloorDepth);
        else if (CurrentVRM is not null)
            TryToPlace();
    }

    /// <summary>A new model is hidden only here, so that those who hear of it still find it in play.</summary>
    void ILateUpdate.LateUpdate()
    {
        if (!ModelIsPlaced)
            player?.Show(false);

        if (CurrentVRM?.GetComponent<FirstPerson>() is { } eyes)
            focus.FocusPoint = eyes.EyePoint;
    }

    protected override void OnStarted() => StartTask(LearnAvailability());

    private IEnumerator LearnAvailability()
    {
        yield return session.CheckAvailability(Desktop.Device.Current.SupportsAR);

        OnAvailabilityRetrievedEvent.Invoke();
    }

    private void TryToPlace()
    {
        if (!sessionOrigin.Raycast(sessionOrigin.Aim, out var hit))
            return;

        sceneOrigin.Transform.Position = hit.Position;
        var towardsCamera = MathUtil.Normalize(-Camera.Transform.Forward with { Y = 0 });
        if (towardsCamera != Vector3.Zero)
            sceneOrigin.Transform.Rotation = MathUtil.LookRotation(towardsCamera, Vector3.UnitY);

        player!.ReturnToOrigin();
        SetPlaced(true);
    }

    private void SetPlaced(bool isPlaced)
    {
        player?.Show(isPlaced);
        ModelIsPlaced = isPlaced;
        OnModelIsPlacedChangeEvent.Invoke();
    }

    private void OnModelReplaced(SceneObject model)
    {
        foreach (var renderer in model.GetComponentsInTree<SkinnedRenderer>(includeInactive: true))
            renderer.UpdateWhenOffscreen = true;

        foreach (var material in ModelProportions.ToonMaterialsOf(model))
            material.SetFloat("_IndirectLightIntensity", IndirectLightIntensity);

        player!.Fit(model);
        OnInstantiateVRM.Invoke(model);
        OnModelLoadCompleted.Invoke(model);
    }
}
