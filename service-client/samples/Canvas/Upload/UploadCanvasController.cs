/*
 * Sits between the upload form and UploadCanvasModel, and keeps the button, message and progress
 * bar in step. Both upload methods hide the button and reset the progress before they hand the
 * work to the model. Nothing here shows the button again afterwards, so the caller's onError has
 * to do that if another try is to be possible.
 */
namespace KelvoSDK.Extension.Upload.Example;

/// <summary>Starts an upload, and shows either its progress or a message.</summary>
public sealed class UploadCanvasController(UploadCanvasModel uploadCanvasModel, ProgressBarModel progressBarModel)
{
    public void ShowUploadButton() => uploadCanvasModel.UploadButton.Set(true);

    public void HideUploadButton() => uploadCanvasModel.UploadButton.Set(false);

    /// <summary>
    /// Hides the bar as UpdateUploadProgress clears the message, so that the two do not stand side
    /// by side.
    /// </summary>
    public void ShowMessage(string message)
    {
        progressBarModel.ProgressBarActive.Set(false);
        uploadCanvasModel.MessageArea.Set(message);
    }

    public void UpdateUploadProgress(float progress)
    {
        uploadCanvasModel.MessageArea.Set("");
        progressBarModel.UpdateProgress(progress);
    }

    public void CreateNewCharacterAsync(
        byte[] vrmData, string characterName, string characterDescription, EnumAgeLimit ageLimit,
        Action<CharacterModelDetail> onSuccess, Action<float> onProgress, Action<ApiErrorFormat> onError)
    {
        // Hidden before the request goes out, so that a second click cannot start the same upload
        // twice.
        HideUploadButton();
        UpdateUploadProgress(0);
        uploadCanvasModel.CreateNewCharacterAsync(
            vrmData, characterName, characterDescription, ageLimit, onSuccess, onProgress, onError);
    }

    public void AddNewCharacterModelAsync(
        string characterId, byte[] vrmData, string name, string description, EnumAgeLimit ageLimit,
        Action<CharacterModelDetail> onSuccess, Action<float> onProgress, Action<ApiErrorFormat> onError)
    {
        HideUploadButton();
        UpdateUploadProgress(0);
        uploadCanvasModel.AddNewCharacterModelAsync(
            characterId, vrmData, name, description, ageLimit, onSuccess, onProgress, onError);
    }
}
