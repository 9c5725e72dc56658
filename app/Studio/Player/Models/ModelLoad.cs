using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using KelvoSDK;
using KelvoSDK.Extension.Multiplay;

namespace Kelvo.Studio.Player;

/// <summary>
/// Brings one model to a player, checked and ready to be drawn, in a later frame. Whatever goes wrong is told through the
/// player's error event. If the player has gone by then, nothing is told and the model is destroyed.
/// </summary>
/// <param name="failure">What the user is told if no model comes.</param>
internal sealed class ModelLoad(PlayerCore player, string failure)
{
    private bool IsWanted => player.IsActiveAndEnabled;

    public static ModelLoad OfOwnModel(PlayerCore player) =>
        new(player, Texts.Current.Studio.Player.PlayerCore.PlayerModelLoadError);

    public static ModelLoad OfOthersModel(PlayerCore player) =>
        new(player, Texts.Current.Studio.Player.PlayerCore.OtherModelLoadError);

    public void FromBytes(byte[] bytes, InDeviceCharacterModel character, Action<SceneObject> onLoaded) => Background.Run(
        () => VrmImporter.Parse(bytes),
        importer => importer.LoadAsync(
            model =>
            {
                model.AddComponent<ModelInfo>().SetUp(character);
                Prepare(model, onLoaded);
            },
            Fail),
        Fail);

    public void FromHub(string characterModelId, Action<SceneObject, CharacterType> onLoaded) =>
        LookUp(characterModelId, (record, type) => HubModelDeserializer.Instance.LoadCharacterAsync(
            record,
            model =>
            {
                model.AddComponent<ModelInfo>().SetUp(record);
                Prepare(model, _ => onLoaded(model, type));
            },
            Report,
            Fail));

    /// <param name="onLoaded">Also gets the id of the licence with which the other members can load the same model.</param>
    public void FromHubForRoom(string characterModelId, Action<SceneObject, CharacterType, string?> onLoaded) =>
        LookUp(characterModelId, (_, type) => Send(() => HubMultiplayApi.PostDownloadLicenseMultiplay(
            characterModelId,
            license => Download(license, ModelLimits.Own, model => onLoaded(model, type, license.id)),
            Fail)));

    public void FromLicense(string licenseId, Action<SceneObject> onLoaded) =>
        HubMultiplayApi.GetDownloadLicense(licenseId, license => Download(license, ModelLimits.Others, onLoaded), Fail);

    private void LookUp(string characterModelId, Action<CharacterModel, CharacterType> onFound) =>
        Send(() => HubApi.GetCharacterModel(
            characterModelId,
            detail =>
            {
                var personality = detail.personality?.PersonalityName ?? PersonalityName.Standard;
                if (IsWanted)
                    onFound(detail.character_model, PlayerUtil.ConvertPersonalityToCharacterType(personality));
            },
            Fail));

    /// <summary>Without a stored login the request throws instead of failing.</summary>
    private void Send(Action request) => Callback.Report(request, () => { }, Fail);

    private void Download(DownloadLicense license, ModelLimits limits, Action<SceneObject> onLoaded)
    {
        var option = new HubModelDeserializerOption { ModelLimits = limits };
        if (IsWanted)
            HubMultiplayModelDeserializer.Instance.LoadCharacterAsync(license.id, option, Arrive, Report, Fail);

        void Arrive(SceneObject model) => Prepare(model, onLoaded);
    }

    private void Prepare(SceneObject model, Action<SceneObject> onLoaded)
    {
        if (model.GetComponent<Animator>()?.GetBone(HumanBone.Head) is null)
        {
            model.DestroyNow();
            Fail(new InvalidDataException("The model has no head."));
            return;
        }

        // It waits unseen, and outside the scene that may be unloaded meanwhile.
        model.IsActive = false;
        model.MoveTo(Scene.Main);
        VrmImporter.UploadTextures(model, () =>
        {
            if (!IsWanted)
            {
                model.DestroyNow();
                return;
            }

            VrmImporter.ShowMeshes(model);
            model.MoveTo(player.Owner.Scene!);
            model.IsActive = true;
            onLoaded(model);
        });
    }

    private void Report(float progress)
    {
        if (IsWanted)
            player.OnModelLoadProgress.Invoke(progress);
    }

    private void Fail(ApiErrorFormat error) => Fail(new ApiRequestFailException(error));

    /// <summary>A request may be refused inside its call, before the caller has attached its listeners.</summary>
    private void Fail(Exception error) => MainThread.Post(() =>
    {
        if (!IsWanted)
            return;

        Log.Warning($"A model could not be loaded: {error.Message}");
        player.OnModelLoadError.Invoke(failure);
    });
}
