using System.Diagnostics;
using System.Globalization;
using Kelvo.Backend;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Main.Character;
using Kelvo.Main.Character.Model;
using KelvoCore.Editing;
using KelvoSDK.Extension.Upload;
using static Kelvo.Util.KelvoHubApiUtil;

namespace Kelvo.Util;

/// <summary>
/// The second half of an upload: names and pictures, then the file with the items that it wears. Pictures, items and the
/// model's revision are taken when it is made, since the user may go on editing while the requests run. Like the file, the
/// items are those of the confirmed character, whatever an open edit has changed.
/// </summary>
internal sealed class VersionUpload(
    CharacterModel character, ModelModel model, byte[] vrmFile, StateStore persistency, Context context,
    Action onSucceeded, Action<Exception> onFailed, Action<float>? onProgress)
{
    private const string UploadFailed = "VRMのアップロードに失敗しました";

    private readonly Stopwatch stopwatch = Stopwatch.StartNew();
    private readonly int revision = model.Revision;
    private readonly byte[]? portrait = Read(persistency, persistency.GetKelvoHubPortraitThumbnailFullPathForModelId(model.id));
    private readonly byte[]? fullBody = Read(persistency, persistency.GetKelvoHubFullbodyThumbnailFullPathForModelId(model.id));
    private readonly string[] worn =
        [.. context.CommittedModel.GetActiveLeafTransferableGroups().Values.Select(group => group.ResourceName)];

    public void Start(string characterModelId) => Send(() => HubUploadApi.PutCharacterModel(
        characterModelId,
        new PutCharacterModelParams
        {
            name = model.name, portrait_image = portrait, full_body_image = fullBody, character_name = character.name,
        },
        _ => GetCatalog(characterModelId), Wrapping("PutCharacterModel", onFailed)));

    /// <summary>A damaged or missing picture is left out, or it would stop the names and the file too.</summary>
    private static byte[]? Read(StateStore store, string? path)
    {
        if (path is null)
            return null;

        try
        {
            var picture = store.ReadSideFile(path);
            Picture.Decode(picture);
            return picture;
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            Log.Exception(error);
            return null;
        }
    }

    private static string? HubIdOf(CatalogItem item)
    {
        try
        {
            return string.IsNullOrEmpty(item.CustomData)
                ? null
                : Json.Read<ProductsCatalogItemCustomData>(item.CustomData).kelvo_hub_id;
        }
        catch (System.Text.Json.JsonException error)
        {
            Log.Exception(error);
            return null;
        }
    }

    private void Send(Action request) => KelvoHubUploadUtil.IssueFor(model, UploadFailed, onFailed, request);

    private void GetCatalog(string characterModelId) => Send(() => BackendClient.GetCatalog(
        "Products", catalog => Send(() => PostCharacterModelVersion(characterModelId, catalog)),
        error => onFailed(WrapApiErrorFormatInException("GetProductCatalogItems", error))));

    private void PostCharacterModelVersion(string characterModelId, IReadOnlyList<CatalogItem> catalog)
    {
        var uids = catalog.ToDictionary(item => item.ItemId, HubIdOf);
        if (worn.Any(name => string.IsNullOrEmpty(uids.GetValueOrDefault(name))))
        {
            Callback.Run(new Exception(UploadFailed), onFailed);
            return;
        }

        var version = new PostCharacterModelVersionParams(vrmFile)
        {
            is_vendor_protected_download = true,
            vendor_specified_modification = "disallow",
            vendor_specified_redistribution = "disallow",
            attached_items = [.. worn.Select(name => uids[name]!)],
        };
        HubUploadApi.PostCharacterModelVersion(
            characterModelId, version, onSuccess: _ => Finish(characterModelId), onProgress: onProgress,
            onError: Wrapping("PostCharacterModelVersion", onFailed));
    }

    private void Finish(string characterModelId)
    {
        Log.Information(string.Create(
            CultureInfo.InvariantCulture,
            $"[KelvoHubUploadUtil.UploadVRM] {model.name} ({vrmFile.Length:#,#}bytes) "
            + $"アップロード経過時間: {stopwatch.Elapsed.TotalSeconds:F3}s"));

        // Another upload may have given the model another id meanwhile, under which there is no file yet.
        if (model.Revision == revision && model.kelvoHubId == characterModelId)
            model.lastKelvoHubUploadedApplicationVersion = AppInfo.Version;

        onSucceeded();
    }
}
