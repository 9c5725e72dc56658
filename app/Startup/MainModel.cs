using Kelvo.Backend;
using Kelvo.Engine.Drawing;
using Kelvo.Main.Announcements;
using Kelvo.Main.Character;
using Kelvo.Main.ModelEditor;
using Kelvo.Main.ModelEditor.ColorCollection;
using Kelvo.Main.ModelEditor.EyeColorSet;
using Kelvo.Main.ModelEditor.SkinColorSet;
using Kelvo.Main.Quality;
using Kelvo.Main.Share;
using Kelvo.Main.Studio;
using Kelvo.Main.Tutorial;
using Kelvo.Main.User;
using Kelvo.Main.Welcome;
using KelvoCore.AssetStorage;

namespace Kelvo.Main;

/// <summary>The root of the program's state: the accounts on this machine, and all that the signed-in one has.</summary>
public sealed partial class MainModel : IDisposable
{
    public readonly StateStore persistency;
    public readonly AnnouncementModel announcement;
    public readonly TutorialModel tutorial = new();
    public readonly ShareModel share = ShareModel.Create();
    public readonly QualityModel quality = new();

    /// <summary>After a login, the signed-in account is the first.</summary>
    public readonly List<UserModel> users;

    public required StudioModel studio;
    public required WelcomeModel welcome;
    public required BackendUserModel backendUser;
    public required Light previewLight;
    public required PreviewCameraController previewCameraController;
    public required Scissor scissor;
    public required Camera thumbnailCamera;

    public int selectedUserIndex = -1;
    public List<CharacterModel> characters = [];
    public int selectedCharacterIndex = -1;

    // The palettes are the account's, and each login replaces them.
    public EyeColorSetCollectionModel eyeColorSetCollection = null!;
    public SkinColorSetCollectionModel skinColorSetCollection = null!;
    public ColorCollectionModel colorCollection = null!;

    /// <summary>The session of the model that is shown or edited; null from a login until one has loaded.</summary>
    public ModelEditorModel? modelEditor;

    public IBundleAssetStorage? assetStorage;

    private int latestEditorRequest;

    public MainModel(StateStore persistency)
    {
        this.persistency = persistency;
        announcement = new AnnouncementModel(persistency, () => SiteUrl);
        var stored = persistency.AllState.Accounts.Select(account => account.User);
        users = [.. stored.Select(user => UserModel.CreateWithPersistencyState(persistency, user))];
    }

    /// <summary>Whether the latest <see cref="RequestEditor"/> has yet to end.</summary>
    public bool IsLoadingEditor { get; private set; }

    public UserModel? SelectedUser => users.ElementAtOrDefault(selectedUserIndex);

    public CharacterModel? SelectedCharacter => characters.ElementAtOrDefault(selectedCharacterIndex);

    /// <summary>Appends a character with one model of the same name, selects it and returns its id.</summary>
    public string CreateCharacter(CharacterType type, string modelId, string name)
    {
        var character = CharacterModel.CreateNew(persistency, type, name);
        character.CreateModelWithId(modelId, name);
        characters.Add(character);
        selectedCharacterIndex = characters.Count - 1;
        return character.id;
    }

    /// <summary>The selection stays with its character, or goes to the next one, or else to the last.</summary>
    public void DeleteCharacter(int index)
    {
        characters[index].Abandon();
        characters.RemoveAt(index);
        if (index < selectedCharacterIndex)
            selectedCharacterIndex--;

        selectedCharacterIndex = Math.Min(selectedCharacterIndex, characters.Count - 1);
    }

    public IEnumerable<CharacterViewModel> CreateCharactersFromCurrentPresets(MainViewModel main) =>
        characters.Select(character => new CharacterViewModel(main, this, character));

    /// <summary>
    /// Makes what <paramref name="load"/> delivers the <see cref="modelEditor"/>. Only the latest request counts: an earlier
    /// one that ends late would take the editor away from under the user. What <paramref name="load"/> throws is an error too.
    /// </summary>
    public void RequestEditor(
        Action<Action<ModelEditorModel>, Action<Exception>> load, Action onLoaded, Action<Exception> onError,
        Action? onAbandoned = null)
    {
        var request = ++latestEditorRequest;
        IsLoadingEditor = true;
        Callback.Report(() => load(Succeed, Fail), () => { }, Fail);

        void Succeed(ModelEditorModel editor) => Finish(() =>
        {
            modelEditor = editor;
            onLoaded();
        });

        void Fail(Exception error) => Finish(() => onError(error));

        void Finish(Action deliver)
        {
            if (request != latestEditorRequest)
            {
                onAbandoned?.Invoke();
                return;
            }

            IsLoadingEditor = false;
            deliver();
        }
    }

    public void AbandonEditorRequest()
    {
        latestEditorRequest++;
        IsLoadingEditor = false;
    }

    /// <summary>Disposes the storage that it replaces.</summary>
    public void SetAssetStorage(IBundleAssetStorage? storage)
    {
        assetStorage?.Dispose();
        assetStorage = storage;
        backendUser.assetStorage = storage;
    }

    public void LoadCatalogAndInventory(Action onSucceeded, Action<Exception> onError) =>
        backendUser.LoadCatalogAndInventory(onSucceeded, onError);

    public void EnsurePresetPreview() => backendUser.EnsurePresetPreview();

    /// <summary>Lets go of the store and the services. The user stays signed in.</summary>
    public void Dispose()
    {
        SetAssetStorage(null);
        BackendClient.Disconnect();
        services?.Dispose();
        persistency.Dispose();
    }
}
