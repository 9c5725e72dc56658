using System.Runtime.CompilerServices;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Network;

namespace Kelvo.Studio.Player;

/// <summary>
/// Loads a model and puts it in the place of the one that was the player's when the load began; the player may have gone on in
/// another by then. Of loads that overlap, the last to end wins.
/// </summary>
public sealed class PlayerVrmReplacer : NetworkComponent
{
    /// <summary>Leads from a model to the one that has replaced it.</summary>
    private readonly ConditionalWeakTable<SceneObject, SceneObject> successors = [];

    private PlayerCore Core => field ??= Owner.GetComponent<PlayerCore>()!;

    /// <summary>Loads a model of the sharing service, and chooses its controller by its personality.</summary>
    public void ReplaceModel(string characterModelId)
    {
        var load = ModelLoad.OfOwnModel(Core);
        var former = Core.VRMObject;
        if (View is null)
            load.FromHub(characterModelId, (model, type) => Initialize(model, former, type));
        else
            load.FromHubForRoom(characterModelId, (model, type, licenseId) =>
            {
                // Not before, or the others would go on to see a model that could not be loaded here.
                Owner.GetComponent<NetworkVRMView>()?.SetKelvoHubMultiplayLicenseId(licenseId);
                Initialize(model, former, type);
            });
    }

    public void ReplaceByModelBytes(byte[] modelBytes, InDeviceCharacterModel characterModel)
    {
        var former = Core.VRMObject;
        ModelLoad.OfOwnModel(Core).FromBytes(
            modelBytes, characterModel, model => Initialize(model, former, characterModel.type));
    }

    /// <summary>Loads the model of another member of the room. The caller chooses the controller, here and below.</summary>
    public void ReplaceByLicenseId(string licenseId) =>
        ModelLoad.OfOthersModel(Core).FromLicense(licenseId, model => Initialize(model));

    /// <summary>Shows a copy of a humanoid at once.</summary>
    public void ReplaceByTemplate(SceneObject template)
    {
        if (!Core.IsActiveAndEnabled)
            return;

        var model = template.Clone();
        model.IsActive = true;
        Initialize(model);
    }

    public void UnloadModel()
    {
        if (Core.VRMObject is not { } model || model.Parent != Owner)
            return;

        model.SetParent(null, keepWorldPose: true);
        Core.OnModelDestroyed.Invoke(model);
        model.Destroy();
    }

    /// <param name="former">The player's model when the load began.</param>
    /// <param name="type">Chosen before the events, whose listeners draw the model's tiles with the controller.</param>
    private void Initialize(SceneObject model, SceneObject? former = null, CharacterType? type = null)
    {
        former ??= Core.VRMObject;
        while (former is not null && successors.TryGetValue(former, out var successor))
            former = successor;

        if (former is { IsAlive: true })
            successors.Add(former, model);

        if (former is not null && Core.VRMObject is { } current && current != former)
        {
            Core.PlayerVrmPlacer.StandInFor(former, model, type);
            return;
        }

        UnloadModel();
        if (type is { } known)
            Core.PlayerAnimator.ReplacePlayerAnimation(known);

        InitializeModel(model);
        Core.OnModelInitialized.Invoke(model);
        Core.VRMObject = model;
        Core.OnModelLoadCompleted.Invoke(model);
    }

    private void InitializeModel(SceneObject model)
    {
        model.SetParent(Owner);
        if (View is { Player: not null, IsMine: false })
            NetworkPlayerCore.MakeRemote(Core);
        else
            model.SetLayerRecursively(Layers.Named(StageLayers.Player));

        StageModels.Equip(model, standsAlone: false);
        StageModels.CopyHeadSphere(model, Owner);

        var own = model.GetComponent<Animator>()!;
        var players = Core.PlayerAnimator.Animator;
        own.Controller = players.Controller;
        players.Avatar = own.Avatar;
    }
}
