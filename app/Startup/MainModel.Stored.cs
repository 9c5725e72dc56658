using Kelvo.Engine.Files;
using Kelvo.Main.Character;
using Kelvo.Main.Character.Model;
using Kelvo.Main.ModelEditor.ColorCollection;
using Kelvo.Main.ModelEditor.EyeColorSet;
using Kelvo.Main.ModelEditor.SkinColorSet;
using Kelvo.Main.User;
using Kelvo.Main.World;

namespace Kelvo.Main;

// To and from the records of the state file.
public sealed partial class MainModel
{
    /// <summary>Whether the signed-in user has selected or mixed something since the last save; no save follows those.</summary>
    public bool HasUnsavedChoices => SelectedUser is { } user && persistency.AllState.FindAccount(user.id) is { } stored
        && ChoicesIn(stored) != ChoicesIn(SignedInAccount(user, edited: null));

    /// <param name="modelFilesToSave">Gets the file of the model in the editor, under its id.</param>
    public Stored.All ToPersistencyState(Dictionary<string, byte[]> modelFilesToSave) => Stored.All.Create(
        users.Select(user => user == SelectedUser
            ? SignedInAccount(user, modelEditor?.ToPersistencyState(modelFilesToSave))
            : OtherAccount(user)).OfType<Stored.Account>(),
        new Stored.Announcement(announcement.GetArticleStates()));

    /// <summary>
    /// Notes the service's ids of a character and its model, whoever is signed in by now. Its user may have only the stored
    /// record, or a new one beside it from signing in again.
    /// </summary>
    public void KeepHubIds(CharacterModel character, ModelModel model)
    {
        var stored = persistency.AllState.Accounts.SelectMany(account => account.Characters);
        stored.FirstOrDefault(record => record.Id == character.id)
            ?.SetHubIds(character.kelvoHubId, model.id, model.kelvoHubId);
        characters.Find(current => current.id == character.id)
            ?.SetHubIds(character.kelvoHubId, model.id, model.kelvoHubId);
    }

    private static string ChoicesIn(Stored.Account account) => string.Join(
        '|', account.SelectedCharacterIndex, string.Join(',', account.Characters.Select(one => one.SelectedModelIndex)),
        account.SelectedQualityPresetIndex, Json.Write(account.ColorCollection), Json.Write(account.EyeColorSetCollection));

    /// <summary>Makes the account of that id the signed-in one, with all that it has stored here.</summary>
    private UserModel RestoreUser(string id, string name)
    {
        var account = persistency.AllState.FindAccount(id) ?? Stored.Account.CreateNew(Stored.User.Create(id, name));
        var user = UserModel.CreateWithPersistencyState(persistency, account.User);
        if (users.Find(known => known.id == id) is { } replaced)
        {
            user.image = replaced.image;
            users.Remove(replaced);
        }

        users.Insert(0, user);
        selectedUserIndex = 0;
        characters = [.. account.Characters.Select(state => CharacterModel.CreateWithPersistencyState(persistency, state))];
        selectedCharacterIndex = account.SelectedCharacterIndex;

        // The last account's model would otherwise be saved into this one.
        modelEditor = null;
        eyeColorSetCollection = EyeColorSetCollectionModel.CreateWithPersistencyState(account.EyeColorSetCollection);
        skinColorSetCollection = new SkinColorSetCollectionModel();
        colorCollection = ColorCollectionModel.CreateWithPersistencyState(account.ColorCollection);
        quality.selectedPresetIndex = account.SelectedQualityPresetIndex;
        studio.worldCommon = WorldCommonModel.CreateWithPersistencyState(account.World);
        tutorial.RestoreFromPersistencyState(account.Tutorial);
        return user;
    }

    private Stored.Account SignedInAccount(UserModel user, Stored.Model? edited) => Stored.Account.Create(
        user.ToPersistencyState(), characters.Select(character => character.ToPersistencyState()), selectedCharacterIndex,
        edited is { SaveState: Stored.ModelSaveState.Existing } ? edited : null, colorCollection.ToPersistencyState(),
        eyeColorSetCollection.ToPersistencyState(), quality.selectedPresetIndex, studio.worldCommon.ToPersistencyState(),
        tutorial.ToPersistencyState());

    private Stored.Account? OtherAccount(UserModel user) => persistency.AllState.FindAccount(user.id) is { } stored
        ? Stored.Account.Create(
            user.ToPersistencyState(), stored.Characters, stored.SelectedCharacterIndex, stored.EditingModel,
            stored.ColorCollection, stored.EyeColorSetCollection, stored.SelectedQualityPresetIndex, stored.World,
            stored.Tutorial)
        : null;
}
