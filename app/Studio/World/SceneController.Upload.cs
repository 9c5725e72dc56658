using Kelvo.Main.Character;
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

    private void UploadIfNeeded(CharacterModel character, StateStore persistency, Context context)
    {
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
                _ => WorldEvents.OnKelvoHubIdUpdated.Invoke(), ReportUploadFailure, OnUploaded, ReportUploadFailure);
        }

        void OnCheckFailed(Exception cause)
        {
            if (!exited)
                ReportUploadFailure(cause);
        }

        void OnUploaded()
        {
            OnModelIsThere();
            WorldEvents.OnVRMUploadSucceeded.Invoke();
        }

        void OnModelIsThere()
        {
            uploadedModelId = character.SelectedModel?.kelvoHubId;
            ownPlayer.Character.KelvoHubId = uploadedModelId;
            RequestLicenseWhenReady();
        }
    }

    /// <summary>Runs after the upload and after each join; whichever comes second asks.</summary>
    private void RequestLicenseWhenReady()
    {
        if (string.IsNullOrEmpty(uploadedModelId) || !Room.InRoom
            || PlayerCore?.Owner.GetComponent<NetworkVRMView>() is not { } view)
            return;

        HubMultiplayApi.PostDownloadLicenseMultiplay(
            uploadedModelId,
            license =>
            {
                // The user may have changed to another model meanwhile.
                if (view.licenseId is null)
                    view.SetKelvoHubMultiplayLicenseId(license.id);
            },
            _ =>
            {
                // When the room is gone too, reconnecting asks again.
                if (Room.InRoom && view.IsAlive)
                    ReportUploadFailure(null);
            });
    }

    private void ReportUploadFailure(Exception? cause) =>
        WorldEvents.OnVRMUploadFailed.Invoke(new InvalidOperationException(UploadFailure, cause));
}
