/*
 * Puts avatars on the stage, swaps and removes them, and keeps the player list, the counts and the
 * loading mark in step. ReplaceModel and PlaceModel hand a model to Put, which starts the load;
 * its outcome comes back through the events that ListenToModels hooks up. An avatar named by its
 * service id first passes through LoadHubCharacterModel and the terms of use, and reaches
 * ReplaceModel only when they are accepted. Without an open stage, ReplaceModel and PlaceModel do
 * nothing.
 */
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Model;
using Kelvo.Studio.Player;
using Kelvo.Util;
using KelvoSDK;

namespace Kelvo.Main.Studio.Stage;

// The avatars on the stage: putting them there, choosing among them, and their terms of use.
public sealed partial class StageViewModel
{
    /// <summary>A model of the sharing service that is to replace the player's once the stage has loaded.</summary>
    public string? InitialKelvoHubCharacterModelId { get; set; }

    public TermsOfUseViewModel? TermsOfUse { get; set => Set(ref field, value); }

    /// <summary>
    /// The test is strict: it asks whether one more fits, so it is false as soon as the count
    /// reaches the limit.
    /// </summary>
    public bool CanPlacement => Players.Players.Length < PlayerVrmPlacer.MaxPlacementCount;

    public bool IsMaxSinglePlayer => !CanPlacement;

    public string SinglePlayerCount => $"{Players.Players.Length} / {PlayerVrmPlacer.MaxPlacementCount}";

    public List<string> PresentingModelIDList => OpenStage?.GetPresentingModelIDList() ?? [];

    public void ReplaceModel(ModelModel model)
    {
        // The same name is passed twice for two overloads: the types of Put's parameters pick the
        // one for bytes and the one for an id.
        if (OpenStage is { } stage)
            Put(model, stage.ReplaceModel, stage.ReplaceModel);
    }

    public void PlaceModel(ModelModel model)
    {
        if (OpenStage is { } stage)
            Put(model, stage.PlaceModel, stage.PlaceModel);
    }

    public void SelectModel(SceneObject vrmObject) => OpenStage?.SelectModel(vrmObject);

    public void DeleteModel(SceneObject vrmObject) => OpenStage?.DeleteModel(vrmObject);

    public void SelectPlacedVRM(Vector2 normalizedPosition)
    {
        if (!IsMultiplayMode)
            OpenStage?.SelectPlacedVRM(normalizedPosition);
    }

    /// <summary>Makes a model the player's, once the stage has loaded and the user has accepted its terms.</summary>
    public void LoadHubCharacterModel(string characterModelId)
    {
        if (Visit is not { IsOver: false } visit)
            return;

        if (IsBeingLoaded)
        {
            // Only the latest id is kept; another request during loading overwrites it.
            InitialKelvoHubCharacterModelId = characterModelId;
            return;
        }

        // One handler serves both Issue and the error callback of the request, so either failure
        // shows the toast and is logged.
        var fail = visit.Guard<Exception>(error =>
        {
            Main.Toast.ShowWarningAndForget(Messages.Studio.Player.PlayerCore.PlayerModelLoadError);
            Log.Exception(error);
        });
        KelvoHubApiUtil.Issue(nameof(LoadHubCharacterModel), fail, () => HubApi.GetCharacterModel(
            characterModelId, visit.Guard<CharacterModelDetail>(Ask),
            KelvoHubApiUtil.Wrapping(nameof(LoadHubCharacterModel), fail)));

        void Ask(CharacterModelDetail detail) => OpenTermsOfUseDialog(
            detail.character_model.license, () => ReplaceModel(new ModelModel(detail.character_model, isOwned: false)),
            onCancel: null, onClose: null);
    }

    /// <summary>Each of the three answers closes the dialog before its action runs.</summary>
    public void OpenTermsOfUseDialog(CharacterLicense license, Action? onAccept, Action? onCancel, Action? onClose)
    {
        // Set before Overlay, so the dialog finds its terms when it appears; CloseTermsOfUse
        // clears them in reverse order.
        TermsOfUse = new TermsOfUseViewModel(Resources, license, Closing(onAccept), Closing(onCancel), Closing(onClose));
        Overlay = Overlay.TermsOfUseConfirmation;

        Action Closing(Action? answer) => () =>
        {
            // An answer that opens another dialog keeps it, as closing afterwards would set
            // Overlay back to None.
            CloseTermsOfUse();
            answer?.Invoke();
        };
    }

    private void CloseTermsOfUse()
    {
        CloseDialogs();
        TermsOfUse = null;
    }

    private void Put(ModelModel model, Action<byte[], InDeviceCharacterModel> fromDevice, Action<string> fromService)
    {
        // A model on the device wins over its service id. One with neither starts nothing, and
        // IsLoading must not be raised for it, as no event would lower it.
        if (model is { ModelInDevice: { } device, Vrm: { } vrm })
        {
            Models.IsLoading = true;
            fromDevice(vrm(), new InDeviceCharacterModel(model));
        }
        else if (model.KelvoHubCharacterModel is { id: { } id })
        {
            Models.IsLoading = true;
            fromService(id);
        }
    }

    private void ListenToModels(IStageModel stage, StageVisit visit)
    {
        stage.onModelLoadCompleted += visit.Guard<SceneObject>(_ =>
        {
            // A tile that cannot be drawn must not keep the stage from taking the model.
            Callback.Run(Emotions.UpdateItems);
            Models.IsLoading = false;
        });
        stage.onModelInitialized += visit.Guard<SceneObject>(model =>
        {
            // The list changes before the announcement, because the three properties count its
            // items.
            Players.AddItem(model);
            AnnouncePlayerCount();
        });
        stage.onInstantiateVRM += visit.Guard<SceneObject>(Players.SelectItem);
        stage.onModelDestroyed += visit.Guard<SceneObject>(model =>
        {
            Players.RemoveItem(model);
            AnnouncePlayerCount();
        });
        stage.onModelLoadError += visit.Guard<string>(text =>
        {
            Main.Toast.ShowWarningAndForget(text);
            // A failed load must lower the mark too, or it would stay up.
            Models.IsLoading = false;
        });
    }

    private void AnnouncePlayerCount() => Announce(nameof(SinglePlayerCount), nameof(CanPlacement), nameof(IsMaxSinglePlayer));
}
