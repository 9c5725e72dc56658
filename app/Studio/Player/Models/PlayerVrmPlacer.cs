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

    /// <summary>
    /// Puts a model in the place and the pose of one that the player has left behind. If that one has been deleted since, the
    /// model goes too.
    /// </summary>
    /// <param name="type">Null if the model is to keep the former one's controller.</param>
    public void StandInFor(SceneObject former, SceneObject model, CharacterType? type)
    {
        if (former.IsAlive)
        {
            var (own, formers) = (model.GetComponent<Animator>()!, former.GetComponent<Animator>()!);
            own.Controller = formers.Controller;
            SetUp(model, type);
            model.Transform.Position = former.Transform.Position;
            model.Transform.Rotation = former.Transform.Rotation;
            model.Transform.LocalScale = former.Transform.LocalScale;
            PlayerAnimator.CopyAnimatorStates(own, formers);
            Core.OnModelStoodIn.Invoke((former, model));
            Core.DeleteModel(former);
            Core.OnModelInitialized.Invoke(model);
        }
        else
        {
            model.Destroy();
        }

        Core.OnModelLoadCompleted.Invoke(model);
    }

    private void SetUpPlacement(SceneObject model, CharacterType type)
    {
        SetUp(model, type);
        model.GetComponent<CapsuleCollider>()!.IsTrigger = true;

        if (Core.PlacementController.PlaceObject is { } pending)
            Core.DeleteModel(pending);

        Core.PlacementController.SetPlaceObject(model);
        Core.OnModelLoadCompleted.Invoke(model);
    }

    private void SetUp(SceneObject model, CharacterType? type)
    {
        model.SetParent(StageModels.Container, keepWorldPose: true);
        model.SetLayerRecursively(Layers.Named(StageLayers.PlacedPlayer));
        if (type is { } known)
            Core.PlayerAnimator.SetVRMAnimatorCotroller(model.GetComponent<Animator>()!, known);

        StageModels.Equip(model, standsAlone: true);
    }
}
