using System.Text;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Persistency;
using Kelvo.Persistency.State;

namespace Kelvo.Tests;

/// <summary>A store in an empty data folder. Ann's models have one letter as their id, and files that hold short texts.</summary>
public abstract class StoreTest : IDisposable
{
    private readonly ScratchFolders folders = new();

    protected StoreTest() => Store = StateStore.CreateUniqueInstance();

    protected TestHost Host { get; } = new();

    protected StateStore Store { get; private set; }

    public virtual void Dispose()
    {
        Store.Dispose();
        Host.Dispose();
        folders.Dispose();
    }

    protected static string At(string path) => Path.GetFullPath(Path.Combine(Folders.Files, path));

    protected static string[] NamesIn(string folder) =>
        [.. Directory.GetFiles(At(folder)).Select(file => Path.GetFileName(file)).Order()];

    /// <summary>An account with a character for each letter, which has the model of that letter.</summary>
    protected static Account AccountOf(string user, string models) => Account.Create(
        User.Create(user, user),
        models.Select(id => Character.Create(
            $"of-{id}", CharacterType.Female, $"{id}", [Model.Create($"{id}", $"{id}", null, "", ModelSaveState.Existing)], 0,
            null, false)),
        0, null, ColorCollection.CreateNew(), EyeColorSetCollection.CreateNew(), 1, World.CreateNew(), Tutorial.CreateNew());

    protected static All StateOf(params Account[] accounts) => All.Create(accounts, new Announcement([]));

    /// <summary>Saves Ann with those models, and gives the edited ones files of every kind that hold the text.</summary>
    protected void Save(string models, string edited, string text)
    {
        Store.SaveState(
            StateOf(AccountOf("ann", models)), "ann", Encoding.UTF8.GetBytes($"{text} icon"), Files("model"), Files("thumbnail"),
            Files("face", "of-"), Files("portrait"), Files("body"));

        Dictionary<string, byte[]> Files(string kind, string prefix = "") =>
            edited.ToDictionary(id => prefix + id, id => Encoding.UTF8.GetBytes($"{text} {kind} {id}"));
    }

    /// <summary>What Ann's icon and all files of her models hold.</summary>
    protected string Contents() => string.Join(", ", Store.AllState.Accounts.SelectMany(account => account.Characters)
        .SelectMany(character => new[]
        {
            Store.GetKelvoFileFullPathForId(character.Name),
            Store.GetThumbnailFullPathForModelId(character.Name),
            Store.GetThumbnailFullPathForCharacterId(character.Id),
            Store.GetKelvoHubPortraitThumbnailFullPathForModelId(character.Name),
            Store.GetKelvoHubFullbodyThumbnailFullPathForModelId(character.Name),
        })
        .Append(Store.GetUserIconFullPathForUserId("ann")).OfType<string>()
        .Select(path => Encoding.UTF8.GetString(Store.ReadSideFile(path))));

    protected string ModelText(string id) => File.ReadAllText(Store.GetKelvoFileFullPathForId(id)!);

    protected void StartOver()
    {
        StateStore.ClearPersistencyData();
        Restart();
    }

    private protected void Restart(Disk? disk = null)
    {
        Store.Dispose();
        Store = StateStore.Open(Folders.Files, disk ?? new Disk());
    }
}
