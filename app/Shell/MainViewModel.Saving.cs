using Kelvo.Engine.Hosting;
using Kelvo.Persistency;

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
        using var hold = EndWatch.HoldOff();
        var pictures = new LookPictures();
        if (!skipThumbnails)
        {
            ModelEditor?.TakeThumbnail(
                model.thumbnailCamera, ModelOrigin,
                modelThumbnailDataToSave: pictures.Models, characterThumbnailDataToSave: pictures.Characters,
                fullbodyThumbnailDataToSave: pictures.FullBodies, portraitThumbnailDataToSave: pictures.Portraits);
        }

        return SaveState(pictures);
    }

    private bool SaveState(LookPictures pictures)
    {
        using var hold = EndWatch.HoldOff();
        var texts = Messages.Main.Notice.SaveFailed;
        try
        {
            Save(pictures);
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

    /// <summary>For a character that may wear on its portrait what has just been deleted.</summary>
    internal void SaveWithoutPortrait(string characterId)
    {
        var pictures = new LookPictures();
        pictures.Characters[characterId] = [];
        SaveState(pictures);
    }

    /// <summary>
    /// Takes the portrait of a character that has none, once Home shows that character. One that cannot be built is not shown,
    /// although nothing is loading then.
    /// </summary>
    internal void TakeMissingPortrait()
    {
        if (!isDisposed && ModeIsHome && IsSelectedModelLoaded && ModelEditor is { IsLoading: false, Context.NeedsUpdate: false }
            && SelectedCharacter is { IsTemporary: false, Id: var id }
            && model.persistency.GetThumbnailFullPathForCharacterId(id) is null)
            SaveState(skipThumbnails: false);
    }

    /// <summary>Takes the last chance, at a logout or at the end, to write what is in memory only.</summary>
    private void SaveWhatIsLeft()
    {
        if (hasFailedSave || model.HasUnsavedChoices)
            SaveState(skipThumbnails: true);
    }

    private void Save(LookPictures pictures)
    {
        Dictionary<string, byte[]> modelFiles = [];
        var state = model.ToPersistencyState(modelFiles);
        if (model.SelectedUser is not { } user)
        {
            model.persistency.SaveState(state);
            return;
        }

        var icon = user.image.OrNull()?.ReadBack().EncodePng();
        model.persistency.SaveState(
            state, user.id, icon, modelFiles, modelThumbnails: pictures.Models, characterThumbnails: pictures.Characters,
            portraits: pictures.Portraits, fullBodies: pictures.FullBodies);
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
