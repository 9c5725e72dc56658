using Kelvo.Main.Character;
using Kelvo.Main.Character.Model;
using Kelvo.Studio.World.Network;
using Kelvo.Util;
using KelvoCore.Editing;
using KelvoSDK.Extension.Multiplay;

namespace Kelvo.Studio.World;

// Brings the player's model to the sharing service, and gets the licence with which the other members download it.
public sealed partial class SceneController
{
    private const string UploadFailure = "プレイヤーキャラクターのアップロードに失敗しました";

    /// <summary>The model's id on the service, once it is known to be there as it is now.</summary>
    private string? uploadedModelId;

    /// <summary>The last licence for that model. The player has another one while they wear a model from the service.</summary>
    private string? uploadedModelLicenseId;

    private Action? uploadIfNeeded;

    /// <summary>The others in the room could load the player's own model, even if its licence has ended since.</summary>
    public bool IsOwnModelShared =>
        PlayerCore?.Owner.GetComponent<NetworkVRMView>() is { licenseId: { } id } && id == uploadedModelLicenseId;

    /// <summary>What goes to the service, for the listener who saves the ids that it gets there.</summary>
    public (CharacterModel Character, ModelModel Model) Upload { get; private set; }

    private void UploadIfNeeded(CharacterModel character, StateStore persistency, Context context)
    {
        var model = character.SelectedModel!;
        Upload = (character, model);
        uploadIfNeeded = () => UploadIfNeeded(character, persistency, context);

        // Without an id nobody asks for a licence meanwhile. With the lost one, the next to ask finds out again.
        var lostId = uploadedModelId;
        uploadedModelId = null;
        KelvoHubUploadUtil.CheckNeedsVRMUpload(character, OnChecked, OnCheckFailed);

        void OnChecked(bool needsUpload)
        {
            if (exited)
                return;

            if (!needsUpload)
            {
                OnModelIsThere();
                return;
            }

            WorldEvents.OnVRMUploadStarted.Invoke();
            KelvoHubUploadUtil.UploadVRM(
                character, ownPlayer.Vrm, persistency, context,
                _ => WorldEvents.OnKelvoHubIdUpdated.Invoke(), OnFailed, OnUploaded, OnFailed);
        }

        void OnCheckFailed(Exception cause)
        {
            uploadedModelId = lostId;
            if (!exited)
                ReportUploadFailure(cause);
        }

        void OnFailed(Exception cause)
        {
            uploadedModelId = lostId;

            // It is no fault that an upload ends with its model.
            if (model.IsGone)
                WorldEvents.OnVRMUploadFailed.Invoke(null);
            else
                ReportUploadFailure(cause);
        }

        void OnUploaded()
        {
            OnModelIsThere();
            WorldEvents.OnVRMUploadSucceeded.Invoke();
        }

        void OnModelIsThere()
        {
            uploadedModelId = model.kelvoHubId;
            ownPlayer.Character.KelvoHubId = uploadedModelId;
            RequestLicenseWhenReady(mayBeDeleted: false);
        }
    }

    /// <summary>Runs after the upload and after each join; whichever comes second asks.</summary>
    /// <param name="mayBeDeleted">Time has passed in which the user may have deleted the model on the site.</param>
    private void RequestLicenseWhenReady(bool mayBeDeleted)
    {
        var modelId = uploadedModelId;
        if (string.IsNullOrEmpty(modelId) || !Room.InRoom
            || PlayerCore?.Owner.GetComponent<NetworkVRMView>() is not { } view)
            return;

        KelvoHubApiUtil.Issue(nameof(HubMultiplayApi.PostDownloadLicenseMultiplay), Fail, () =>
            HubMultiplayApi.PostDownloadLicenseMultiplay(
                modelId,
                license =>
                {
                    // The user may have changed to another model meanwhile.
                    if (view.licenseId is null || view.licenseId == uploadedModelLicenseId)
                        view.SetKelvoHubMultiplayLicenseId(license.id);

                    uploadedModelLicenseId = license.id;
                },
                error =>
                {
                    if (!mayBeDeleted || error.code != KelvoHubUploadUtil.NotFoundCode)
                    {
                        Fail(null);
                        return;
                    }

                    // Of several who ask at once, the first to learn of it uploads.
                    if (uploadedModelId == modelId)
                        uploadIfNeeded!();
                }));

        void Fail(Exception? cause)
        {
            // When the room is gone too, reconnecting asks again.
            if (Room.InRoom && view.IsAlive)
                ReportUploadFailure(cause);
        }
    }

    /// <summary>Who comes now could not load a model that was deleted on the site, so it is uploaded anew for them.</summary>
    private void RenewLostLicense()
    {
        if (!IsOwnModelShared)
            return;

        var id = uploadedModelLicenseId;
        HubMultiplayApi.GetDownloadLicense(id, _ => { }, error =>
        {
            if (error.code == KelvoHubUploadUtil.NotFoundCode && IsOwnModelShared && id == uploadedModelLicenseId)
                RequestLicenseWhenReady(mayBeDeleted: true);
        });
    }

    private void ReportUploadFailure(Exception? cause) =>
        WorldEvents.OnVRMUploadFailed.Invoke(new InvalidOperationException(UploadFailure, cause));
}
