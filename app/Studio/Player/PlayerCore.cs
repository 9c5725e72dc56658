using Kelvo.Engine.Scenes;
using Kelvo.Events;
using Kelvo.Studio.World.Placement;

namespace Kelvo.Studio.Player;

/// <summary>What a stage talks to on a player object: its model, its state, and the events of both.</summary>
public sealed class PlayerCore : Component
{
    public readonly SceneObjectEvent OnModelReplaced = new();

    /// <summary>The model is still alive when this is raised.</summary>
    public readonly SceneObjectEvent OnModelDestroyed = new();

    /// <summary>A model has taken the place of one that the player left behind, which is still alive then.</summary>
    public readonly Signal<(SceneObject Former, SceneObject Model)> OnModelStoodIn = new();

    /// <summary>Carries a text for the user.</summary>
    public readonly StringEvent OnModelLoadError = new();

    public readonly FloatEvent OnModelLoadProgress = new();
    public readonly SceneObjectEvent OnModelLoadCompleted = new();
    public readonly SceneObjectEvent OnModelInitialized = new();

    /// <summary>Raised before the new state is stored.</summary>
    public readonly PlayerStateEvent OnPlayerStateChanged = new();

    public PlayerState PlayerState
    {
        get;
        set
        {
            if (value == field)
                return;

            OnPlayerStateChanged.Invoke(value);
            field = value;
        }
    }

    /// <summary>The model that the player moves, a child of the player object.</summary>
    public SceneObject? VRMObject
    {
        get => field is { IsAlive: true } ? field : null;
        set
        {
            field = value;
            OnModelReplaced.Invoke(value!);
        }
    }

    /// <summary>Only a world's players have one.</summary>
    public PlacementController PlacementController => Owner.GetComponent<PlacementController>()!;

    public PlayerVrmReplacer PlayerVrmReplacer => Owner.GetComponent<PlayerVrmReplacer>()!;

    public PlayerVrmSwicher PlayerVrmSwicher => Owner.GetComponent<PlayerVrmSwicher>()!;

    public PlayerVrmPlacer PlayerVrmPlacer => Owner.GetComponent<PlayerVrmPlacer>()!;

    public PlayerController PlayerController => Owner.GetComponent<PlayerController>()!;

    public PlayerAnimator PlayerAnimator => Owner.GetComponent<PlayerAnimator>()!;

    public void ReplaceModel(string characterModelId) => PlayerVrmReplacer?.ReplaceModel(characterModelId);

    public void ReplaceByModelBytes(byte[] modelBytes, InDeviceCharacterModel character) =>
        PlayerVrmReplacer?.ReplaceByModelBytes(modelBytes, character);

    public void ReplaceByLicenseId(string licenseId) => PlayerVrmReplacer?.ReplaceByLicenseId(licenseId);

    public void ReplaceByTemplate(SceneObject template) => PlayerVrmReplacer?.ReplaceByTemplate(template);

    public void PlaceModelByBytes(byte[] vrm, InDeviceCharacterModel character) =>
        PlayerVrmPlacer.PlaceByModelBytes(vrm, character);

    public void PlaceModel(string characterModelId) => PlayerVrmPlacer.PlaceModel(characterModelId);

    /// <summary>Confirms the place of the model that is being placed, and takes control of any other.</summary>
    public void SelectModel(SceneObject selectVrm)
    {
        if (selectVrm == PlacementController.PlaceObject)
            PlayerVrmPlacer.TryPlacement(PlacementController, selectVrm);
        else if (selectVrm.IsAlive && VRMObject is { } current)
            PlayerVrmSwicher.SwichPlayerVrm(selectVrm, current);
    }

    /// <summary>Removes a placed model; the player's own stays.</summary>
    public void DeleteModel(SceneObject vrmObject)
    {
        if (vrmObject == VRMObject || !vrmObject.IsAlive)
            return;

        OnModelDestroyed.Invoke(vrmObject);
        vrmObject.Destroy();
    }
}
