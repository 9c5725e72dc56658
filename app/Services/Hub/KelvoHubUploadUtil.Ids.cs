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
        FindCharacter(character, model, onFailed, onMissing: PostCharacterModel, onFound: () =>
            FindModel(model, onFailed, onMissing: PostCharactersModel, onFound: _ => onReady(model.kelvoHubId!)));

        void PostCharacterModel()
        {
            character.kelvoHubId = null;
            model.kelvoHubId = null;
            IssueFor(model, "キャラクタまたはモデルの作成に失敗しました", onFailed, () => HubUploadApi.PostCharacterModel(
                new PostCharacterModelParams(character.name, EnumAgeLimit.normal),
                KeepIds, Wrapping("PostCharacterModel", onFailed)));
        }

        void PostCharactersModel()
        {
            model.kelvoHubId = null;
            IssueFor(model, "モデルの作成に失敗しました", onFailed, () => HubUploadApi.PostCharactersModel(
                character.kelvoHubId!, new PostCharactersModelParams(model.name, EnumAgeLimit.normal),
                KeepIds, Wrapping("PostCharactersModel", onFailed)));
        }

        // The caller saves here. When that throws, the upload must still end in one of its callbacks.
        void KeepIds(CharacterModelDetail detail) => Callback.Report(
            () =>
            {
                character.SetHubIds(detail.character_detail.character.id, model.id, detail.character_model.id);
                onCreated(detail);
            },
            () => onReady(detail.character_model.id!),
            onFailed);
    }
}
