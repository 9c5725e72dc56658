using Kelvo.Main.Character.Model;
using KelvoCore.Editing;
using KelvoSDK;
using static Kelvo.Util.KelvoHubApiUtil;
using CharacterModel = Kelvo.Main.Character.CharacterModel;

namespace Kelvo.Util;

/// <summary>
/// Puts a character's selected model on the sharing service. Each call keeps to the model that was selected when it began.
/// It changes the service ids and the uploaded version of character and model; saving them is the caller's business.
/// </summary>
public static partial class KelvoHubUploadUtil
{
    internal const string NotFoundCode = "COMMON_NOT_FOUND";

    /// <summary>Answers false only when this version of the program uploaded the model as it is, and it is still there.</summary>
    public static void CheckNeedsVRMUpload(CharacterModel character, Action<bool>? onResult, Action<Exception>? onFailed)
    {
        var model = SelectedModelOf(character);
        if (IsChanged())
        {
            onResult?.Invoke(true);
            return;
        }

        FindCharacter(character, model, Fail, onMissing: Needed, onFound: () =>
            FindModel(model, Fail, onMissing: Needed, onFound: hasFile => onResult?.Invoke(IsChanged() || !hasFile)));

        bool IsChanged() => model.lastKelvoHubUploadedApplicationVersion != AppInfo.Version;
        void Needed() => onResult?.Invoke(true);
        void Fail(Exception error) => onFailed?.Invoke(error);
    }

    /// <summary>Makes the character and the model on the service if they are missing, then adds the file.</summary>
    /// <param name="context">The model's editing context, which tells the catalogue items that it wears.</param>
    /// <param name="onPostCharacterAndModelSucceeded">Runs only when there are new ids to save, before the file is sent.</param>
    public static void UploadVRM(
        CharacterModel character, byte[] vrmFile, StateStore persistency, Context context,
        Action<CharacterModelDetail> onPostCharacterAndModelSucceeded, Action<Exception> onPostCharacterAndModelFailed,
        Action onPostModelVersionSucceeded, Action<Exception> onPostModelVersionFailed,
        Action<float>? onPostModelVersionProgress = null)
    {
        var model = SelectedModelOf(character);
        Callback.Report(
            () => new VersionUpload(
                character, model, vrmFile, persistency, context,
                onPostModelVersionSucceeded, onPostModelVersionFailed, onPostModelVersionProgress),
            version => EnsureOnService(
                character, model, onPostCharacterAndModelSucceeded, version.Start, onPostCharacterAndModelFailed),
            onPostCharacterAndModelFailed);
    }

    /// <exception cref="ArgumentException">The selected model has never been uploaded.</exception>
    /// <param name="model">Without one, the character's selected model.</param>
    public static string GetCharacterModelEditURL(CharacterModel character, ModelModel? model = null) =>
        (character.kelvoHubId, (model ?? character.SelectedModel)?.kelvoHubId)
            is ({ Length: > 0 } characterId, { Length: > 0 } modelId)
            ? $"{EnvironmentConfig.HttpHostUrl}/characters/{characterId}/models/{modelId}/edit"
            : throw new ArgumentException("The selected model has never been uploaded.");

    /// <summary>Sends the next request for a model, unless that has gone since the last: nobody waits for it any more.</summary>
    internal static void IssueFor(ModelModel model, string failureMessage, Action<Exception> onFailed, Action send) =>
        Issue(failureMessage, onFailed, () =>
        {
            if (model.IsGone)
                throw new OperationCanceledException($"Model {model.id} was deleted, or its user has logged out.");

            send();
        });

    private static ModelModel SelectedModelOf(CharacterModel character) =>
        character.SelectedModel ?? throw new ArgumentException($"Character {character.id} has no selected model.");

    private static void FindCharacter(
        CharacterModel character, ModelModel model, Action<Exception> onFailed, Action onMissing, Action onFound) =>
        Find(
            model, character.kelvoHubId, "GetCharacter", "キャラクタ詳細の取得に失敗しました", onFailed, onMissing,
            (id, onError) => HubApi.GetCharacter(id, _ => onFound(), onError));

    /// <param name="onFound">Hears whether the model has a file there, which a repair of the service may have lost.</param>
    private static void FindModel(ModelModel model, Action<Exception> onFailed, Action onMissing, Action<bool> onFound) =>
        Find(
            model, model.kelvoHubId, "GetCharacterModel", "モデル詳細の取得に失敗しました", onFailed, onMissing,
            (id, onError) => HubApi.GetCharacterModel(
                id, found => onFound(!string.IsNullOrEmpty(found.character_model.latest_character_model_version.id)), onError));

    /// <summary>What has no id yet is missing, like what the service has lost.</summary>
    private static void Find(
        ModelModel model, string? id, string calleeName, string failureMessage, Action<Exception> onFailed, Action onMissing,
        Action<string, Action<ApiErrorFormat>> get)
    {
        if (string.IsNullOrEmpty(id))
        {
            onMissing();
            return;
        }

        IssueFor(model, failureMessage, onFailed, () => get(id, error =>
        {
            if (error.code == NotFoundCode)
                onMissing();
            else
                onFailed(new Exception(failureMessage, WrapApiErrorFormatInException(calleeName, error)));
        }));
    }
}
