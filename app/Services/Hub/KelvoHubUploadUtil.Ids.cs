using Kelvo.Main.Character.Model;
using KelvoSDK;
using KelvoSDK.Extension.Upload;
using static Kelvo.Util.KelvoHubApiUtil;
using CharacterModel = Kelvo.Main.Character.CharacterModel;

namespace Kelvo.Util;

// The first half of an upload: character and model get ids that the service knows.
public static partial class KelvoHubUploadUtil
{
    /// <param name="onReady">Gets the model's id on the service.</param>
    private static void EnsureOnService(
        CharacterModel character, ModelModel model, Action<CharacterModelDetail> onCreated, Action<string> onReady,
        Action<Exception> onFailed)
    {
        FindCharacter(character, onFailed, onMissing: PostCharacterModel, onFound: () =>
            FindModel(model, onFailed, onMissing: PostCharactersModel, onFound: () => onReady(model.kelvoHubId!)));

        void PostCharacterModel()
        {
            character.kelvoHubId = null;
            model.kelvoHubId = null;
            Issue("キャラクタまたはモデルの作成に失敗しました", onFailed, () => HubUploadApi.PostCharacterModel(
                new PostCharacterModelParams(character.name, EnumAgeLimit.normal),
                KeepIds, Wrapping("PostCharacterModel", onFailed)));
        }

        void PostCharactersModel()
        {
            model.kelvoHubId = null;
            Issue("モデルの作成に失敗しました", onFailed, () => HubUploadApi.PostCharactersModel(
                character.kelvoHubId!, new PostCharactersModelParams(model.name, EnumAgeLimit.normal),
                KeepIds, Wrapping("PostCharactersModel", onFailed)));
        }

        // The caller saves here. When that throws, the upload must still end in one of its callbacks.
        void KeepIds(CharacterModelDetail detail) => Callback.Report(
            () =>
            {
                character.kelvoHubId = detail.character_detail.character.id;
                model.kelvoHubId = detail.character_model.id;

                // The new model has no file yet, whatever was uploaded to one that the service has lost.
                model.lastKelvoHubUploadedApplicationVersion = null;
                onCreated(detail);
            },
            () => onReady(detail.character_model.id!),
            onFailed);
    }
}
