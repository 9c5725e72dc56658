namespace Kelvo.Main;

// Writing the state, and telling the user when that, or reading it, went wrong.
public sealed partial class MainViewModel
{
    private bool hasFailedSave;

    /// <summary>Whether ending the program could lose an open edit, or a confirmed one that the disk has refused.</summary>
    private bool WouldLoseChanges => hasFailedSave || (IsEditing && ModelEditor is { Edited: true });

    /// <summary>
    /// Returns whether the state is on the disk. If not, the user has been told, and the next save makes up for it.
    /// </summary>
    public bool SaveState(bool skipThumbnails)
    {
        var texts = Messages.Main.Notice.SaveFailed;
        try
        {
            Save(skipThumbnails);
            hasFailedSave = false;
        }
        catch (Exception error)
        {
            hasFailedSave = true;
            Log.Exception(error);
            Notice.Show(texts.Title, texts.Description, error.Message);
            return false;
        }

        Notice.Withdraw(texts.Title);
        ReloadUserIcons();
        EnsureThumbnails(forceReload: true);
        return true;
    }

    /// <summary>Takes the last chance, at a logout or at the end, to write what is in memory only.</summary>
    private void SaveWhatIsLeft()
    {
        if (hasFailedSave || model.HasUnsavedChoices)
            SaveState(skipThumbnails: true);
    }

    private void Save(bool skipThumbnails)
    {
        Dictionary<string, byte[]> modelFiles = [];
        var state = model.ToPersistencyState(modelFiles);
        if (model.SelectedUser is not { } user)
        {
            model.persistency.SaveState(state);
            return;
        }

        Dictionary<string, byte[]> models = [], characters = [], portraits = [], fullBodies = [];
        if (!skipThumbnails)
            ModelEditor?.TakeThumbnail(model.thumbnailCamera, ModelOrigin, models, characters, fullBodies, portraits);

        var icon = user.image.OrNull()?.ReadBack().EncodePng();
        model.persistency.SaveState(state, user.id, icon, modelFiles, models, characters, portraits, fullBodies);
    }

    /// <summary>A stand-in character lives only in the editor at first, and needs its file before the editor moves on.</summary>
    private void SaveUnstoredModel()
    {
        if (IsSelectedModelLoaded && model.persistency.GetKelvoFileFullPathForId(model.modelEditor!.ModelId) is null)
            SaveState(skipThumbnails: true);
    }

    private void TellOfRecovery()
    {
        var texts = Messages.Main.Notice.StateSetAside;
        if (model.persistency.RecoveryPath is { } path)
            Notice.Show(texts.Title, texts.Description, path);
    }
}
