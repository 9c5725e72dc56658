/*
 * Runs a chain of callbacks: Start fetches the title data, Export makes the VRM, UploadIfNeeded
 * asks whether it must be sent, and Succeed opens the page. Step guards the links of this chain,
 * dropping them once the model has gone and passing exceptions to Fail. Success, refusal and
 * failure all finish in End, which acts only once.
 */
using Kelvo.Main.Character;
using Kelvo.Main.Character.Model;
using Kelvo.Util;

namespace Kelvo.Main.Share.Receiver;

/// <summary>
/// One export and upload of the selected model, which ends by opening the receiver's page or with a message. The user can
/// leave its screen meanwhile, and go on to choose or edit other models.
/// </summary>
internal sealed class ShareUpload(MainViewModel main, MainModel mainModel, ReceiverModel receiver, Action<float> onProgress)
{
    /// <summary>
    /// Taken at construction, so a later change of selection cannot redirect the upload. Null gets
    /// as far as Export, which throws.
    /// </summary>
    private readonly ModelModel? model = mainModel.SelectedCharacter?.SelectedModel;
    private bool hasEnded;

    /// <summary>
    /// True from construction on; ShareViewModel.IsSending reads it to keep a second upload from
    /// starting.
    /// </summary>
    public bool IsRunning => !hasEnded && !IsAbandoned;

    /// <summary>Whether the model has gone. What is then still under way concerns nobody any more.</summary>
    private bool IsAbandoned => model is { IsGone: true };

    public void Start() =>
        Step(() => BackendUserModel.GetBackendTitleData(titleData => Step(() => ExportIfPossible(titleData)), Fail));

    private void ExportIfPossible(BackendTitleData titleData)
    {
        // If both flags are set, the update message wins.
        if (titleData.updateRequired)
            End(() => main.ActiveOverlay = Overlay.UpdateRequiredMessage);
        else if (titleData.isInShareMaintenance)
            End(() => main.ActiveOverlay = Overlay.MaintenanceMessage);
        else
            Export();
    }

    private void Export()
    {
        if (model is null || mainModel.SelectedCharacter is not { } character)
            throw new InvalidOperationException("キャラクタが選択されていません");

        var exported = new Exported(character, model, model.Revision);
        // The model dates from construction but the character is read only now, so this also
        // proves that they still belong together.
        RequireUnchanged(exported);
        main.ModelEditor!.GetVrm(
            vrm => Step(() => UploadIfNeeded(exported, vrm ?? throw new InvalidDataException("VRMがnullです"))),
            error => Fail(new InvalidOperationException("VRMの生成に失敗しました", error)));
    }

    private void UploadIfNeeded(Exported exported, byte[] vrm) =>
        KelvoHubUploadUtil.CheckNeedsVRMUpload(exported.Character, isNeeded => Step(() =>
        {
            // Checked again because the user could choose or edit another model during the export
            // and the query. Once the upload has begun, it is not checked any more.
            RequireUnchanged(exported);
            if (isNeeded)
                Upload(exported, vrm);
            else
                Succeed(exported);
        }), FailUpload);

    private void Upload(Exported exported, byte[] vrm) => KelvoHubUploadUtil.UploadVRM(
        exported.Character, vrm, mainModel.persistency, mainModel.modelEditor!.Context,
        _ => main.SaveHubIds(exported.Character, exported.Model), FailUpload, () => Step(() =>
        {
            // Saved before Succeed, so that an exception here is reported as a failure and no page
            // opens.
            main.SaveState(skipThumbnails: true);
            Succeed(exported);
        }), FailUpload, progress =>
        {
            // An abandoned upload no longer counts as running, so the same row may have started a
            // new one, whose bar late progress would move.
            if (!IsAbandoned)
                onProgress(progress);
        });

    private void RequireUnchanged(Exported exported)
    {
        if (mainModel.SelectedCharacter?.SelectedModel != exported.Model || exported.Model.Revision != exported.Revision
            || !main.IsSelectedModelLoaded)
            throw new InvalidOperationException("The selected model is not the one that is exported.");
    }

    private void Succeed(Exported exported)
    {
        var (character, uploaded, _) = exported;
        // Fills the bar even when no upload was needed and no progress was reported.
        onProgress(1);
        // The character share has a null url, so it must not reach the other branch.
        if (receiver.type == ReceiverType.CharacterShare)
            WebBrowser.OpenWithLoginSession(KelvoHubUploadUtil.GetCharacterModelEditURL(character, uploaded));
        else
            main.OpenSitePage(receiver.url!);

        // Ending first means that an exception while logging the event is written to the log but
        // shows no upload failure.
        End(null);
        AnalyticsUtil.LogUploadToKelvoHubEvent(receiver.type, receiver.id, character.kelvoHubId, uploaded.kelvoHubId);
    }

    private void Step(Action step)
    {
        if (!IsAbandoned)
            Callback.Report(step, () => { }, Fail);
    }

    private void FailUpload(Exception error) => Fail(new InvalidOperationException("アップロードに失敗しました", error));

    private void Fail(Exception error)
    {
        if (IsAbandoned)
            return;

        Log.Exception(error);
        End(() => main.ShowUploadFailure(error));
    }

    private void End(Action? tellReason)
    {
        if (hasEnded)
            return;

        // Set before calling out, so that IsRunning is already false for whatever the message or
        // the mode change sets off.
        hasEnded = true;
        tellReason?.Invoke();

        // The user may have left the upload screen, and popping then would close a different one.
        if (main.ModeIsShareVRMUpload)
            main.PopMode();
    }

    private sealed record Exported(CharacterModel Character, ModelModel Model, int Revision);
}
