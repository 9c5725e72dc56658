/*
 * Holds the state that the upload form shows, and sends its requests. CreateNewCharacterAsync
 * starts a new character and AddNewCharacterModelAsync adds to an existing one; they differ only
 * in the first request. Both pass UploadFile as its success callback, which sends the file under
 * the id from the answer. The caller's onSuccess therefore runs only after the second request,
 * while onError can come from either.
 */
namespace KelvoSDK.Extension.Upload.Example;

/// <summary>An upload takes two requests: the first makes the model's record, the second brings its file.</summary>
public sealed class UploadCanvasModel
{
    private const string Tag = "KelvoSDK";

    public readonly ReactiveBoolProperty UploadButton = new();
    public readonly ReactiveStringProperty MessageArea = new();

    public void CreateNewCharacterAsync(
        byte[] vrmData, string characterName, string characterDescription, EnumAgeLimit ageLimit,
        Action<CharacterModelDetail> onSuccess, Action<float> onProgress, Action<ApiErrorFormat> onError) =>
        SampleStage.Send(() => HubUploadApi.PostCharacterModel(
            new PostCharacterModelParams(characterName, ageLimit) { character_description = characterDescription, tags = [Tag] },
            UploadFile(vrmData, onSuccess, onProgress, onError), onError), onError);

    /// <summary>Gives a character that exists one more model.</summary>
    public void AddNewCharacterModelAsync(
        string characterId, byte[] vrmData, string name, string description, EnumAgeLimit ageLimit,
        Action<CharacterModelDetail> onSuccess, Action<float> onProgress, Action<ApiErrorFormat> onError) =>
        SampleStage.Send(() => HubUploadApi.PostCharactersModel(
            characterId, new PostCharactersModelParams(name, ageLimit) { description = description, tags = [Tag] },
            UploadFile(vrmData, onSuccess, onProgress, onError), onError), onError);

    /// <summary>
    /// Needs the id of a record that the service has already made, so it comes second in both
    /// uploads.
    /// </summary>
    public void CreateCharacterModelVersion(
        string? characterModelId, byte[] vrmData, Action<CharacterModelDetail> onSuccess, Action<float> onProgress,
        Action<ApiErrorFormat> onError) =>
        HubUploadApi.PostCharacterModelVersion(characterModelId, vrmData, onSuccess, onProgress, onError);

    /// <summary>
    /// Sends nothing by itself: it returns the callback that will send the file once the record's
    /// id is known. Progress is reported for this second request alone.
    /// </summary>
    private Action<CharacterModelDetail> UploadFile(
        byte[] vrmData, Action<CharacterModelDetail> onSuccess, Action<float> onProgress, Action<ApiErrorFormat> onError) =>
        SampleStage.WithThisLogin<CharacterModelDetail>(detail =>
            CreateCharacterModelVersion(detail.character_model.id, vrmData, onSuccess, onProgress, onError));
}
