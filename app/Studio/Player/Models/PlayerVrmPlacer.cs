using Kelvo.Engine.Animation;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Placement;

namespace Kelvo.Studio.Player;

/// <summary>Loads further models and hands them to the player's placement controller, one at a time.</summary>
public sealed class PlayerVrmPlacer : Component
{
    /// <summary>The stage offers no placement beyond this; nothing here counts.</summary>
    public const int MaxPlacementCount = 10;

    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    public void PlaceModel(string characterModelId) => ModelLoad.OfOwnModel(Core).FromHub(characterModelId, SetUpPlacement);

    public void PlaceByModelBytes(byte[] modelBytes, InDeviceCharacterModel characterModel) =>
        ModelLoad.OfOwnModel(Core).FromBytes(modelBytes, characterModel, model => SetUpPlacement(model, characterModel.type));

    /// <summary>Leaves the pending model where it is and makes it solid, if it can stand there.</summary>
    public void TryPlacement(PlacementController placementController, SceneObject selectVrm)
    {
        if (selectVrm != placementController.PlaceObject || !placementController.TryPlacement())
            return;

        selectVrm.GetComponent<CapsuleCollider>()!.IsTrigger = false;
        Core.OnModelInitialized.Invoke(selectVrm);
    }

    private void SetUpPlacement(SceneObject model, CharacterType type)
    {
        model.SetParent(StageModels.Container, keepWorldPose: true);
        model.SetLayerRecursively(Layers.Named(StageLayers.PlacedPlayer));
        Core.PlayerAnimator.SetVRMAnimatorCotroller(model.GetComponent<Animator>()!, type);
        StageModels.Equip(model, standsAlone: true);
        model.GetComponent<CapsuleCollider>()!.IsTrigger = true;

        if (Core.PlacementController.PlaceObject is { } pending)
            Core.DeleteModel(pending);

        Core.PlacementController.SetPlaceObject(model);
        Core.OnModelLoadCompleted.Invoke(model);
    }
}
