/*
 * Holds one account as a tree of records and moves file paths in and out of it. Once a text has
 * been read, OnDeserialized drops an editing model without an id; Verify must come next, because
 * until then a property that the text left out may be null. Models sit in two places, under the
 * characters and as the editing model, and AllModels joins them for everything that handles paths.
 * The Get methods collect paths into maps by id, and SetExternalFilePath writes paths from such
 * maps back into the records.
 */
using System.Text.Json.Serialization;
using static Kelvo.Persistency.State.Rule;

namespace Kelvo.Persistency.State;

/// <summary>Everything that one account keeps on this machine.</summary>
public sealed class Account : IJsonOnDeserialized
{
    private Account()
    {
    }

    [JsonInclude, JsonPropertyName("_user")]
    public User User { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_characters")]
    public Character[] Characters { get; private set; } = null!;

    /// <summary>
    /// An index into Characters. While that list is empty the number has no meaning, and Verify
    /// accepts any value.
    /// </summary>
    [JsonInclude, JsonPropertyName("_selectedCharacterIndex")]
    public int SelectedCharacterIndex { get; private set; }

    /// <summary>The saved model that was open in the editor. The file writes none as a model without an id.</summary>
    [JsonInclude, JsonPropertyName("_editingModel")]
    public Model? EditingModel { get; private set; }

    [JsonInclude, JsonPropertyName("_colorCollection")]
    public ColorCollection ColorCollection { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_eyeColorSetCollection")]
    public EyeColorSetCollection EyeColorSetCollection { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_selectedQualityPresetIndex")]
    public int SelectedQualityPresetIndex { get; private set; }

    [JsonInclude, JsonPropertyName("_world")]
    public World World { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_tutorial")]
    public Tutorial Tutorial { get; private set; } = null!;

    /// <summary>The models of every character, then the editing model.</summary>
    internal IEnumerable<Model> AllModels =>
        Characters.SelectMany(character => character.Models).Append(EditingModel).OfType<Model>();

    /// <summary>
    /// The index -1 stands for no selection and passes Verify only because the list of characters
    /// is empty.
    /// </summary>
    public static Account CreateNew(User user) => Create(
        user, [], -1, null, ColorCollection.CreateNew(), EyeColorSetCollection.CreateNew(), Quality.DefaultPresetIndex,
        World.CreateNew(), Tutorial.CreateNew());

    /// <summary>
    /// Copies the characters into an array of its own, so later changes to the caller's list don't
    /// reach the account. Nothing is checked here; that is left to Verify.
    /// </summary>
    public static Account Create(
        User user, IEnumerable<Character> characters, int selectedCharacterIndex, Model? editingModel,
        ColorCollection colorCollection, EyeColorSetCollection eyeColorSetCollection, int selectedQualityPresetIndex,
        World world, Tutorial tutorial) => new()
        {
            User = user,
            Characters = [.. characters],
            SelectedCharacterIndex = selectedCharacterIndex,
            EditingModel = editingModel,
            ColorCollection = colorCollection,
            EyeColorSetCollection = eyeColorSetCollection,
            SelectedQualityPresetIndex = selectedQualityPresetIndex,
            World = world,
            Tutorial = tutorial,
        };

    public void Verify()
    {
        // Comes first because the lines below dereference both.
        Require(User is not null && Characters is not null, "An account lacks its user or its list of characters.");
        User.Verify();
        Array.ForEach(Characters, character => character.Verify());
        // The cast turns a negative index into a huge number, so one comparison covers both ends:
        // with 3 characters 0 to 2 pass, while -1 becomes 4294967295 and is refused.
        Require(
            Characters.Length == 0 || (uint)SelectedCharacterIndex < Characters.Length,
            $"Character {SelectedCharacterIndex} of {Characters.Length} is selected.");
        EditingModel?.Verify();
        Require(ColorCollection is not null && EyeColorSetCollection is not null, "An account lacks its colours.");
        ColorCollection.Verify();
        EyeColorSetCollection.Verify();
        Require(
            SelectedQualityPresetIndex is >= 0 and < Quality.PresetCount,
            $"There is no quality preset {SelectedQualityPresetIndex}.");
        Require(Tutorial is not null && World is not null, "An account lacks its tutorial or its world record.");
        World.Verify();
    }

    public Dictionary<string, string> GetModelIdToKelvoFileRelativePath() => ModelPaths(model => model.KelvoFileRelativePath);

    public Dictionary<string, string> GetModelIdToThumbnailRelativePath() => ModelPaths(model => model.ThumbnailRelativePath);

    public Dictionary<string, string> GetCharacterIdToThumbnailRelativePath() =>
        Map(Characters.Select(character => (character.Id, character.ThumbnailRelativePath)));

    public Dictionary<string, string> GetModelIdToKelvoHubPortraitThumbnailRelativePath() =>
        ModelPaths(model => model.KelvoHubPortraitThumbnailRelativePath);

    public Dictionary<string, string> GetModelIdToKelvoHubFullbodyThumbnailRelativePath() =>
        ModelPaths(model => model.KelvoHubFullbodyThumbnailRelativePath);

    /// <summary>Fills in the paths that the maps hold by model or character id; all others stay.</summary>
    public void SetExternalFilePath(
        string? userIcon, IReadOnlyDictionary<string, string> kelvoFiles, IReadOnlyDictionary<string, string> modelThumbnails,
        IReadOnlyDictionary<string, string> characterThumbnails, IReadOnlyDictionary<string, string> portraits,
        IReadOnlyDictionary<string, string> fullBodies)
    {
        // Null means that there is no new icon, and User would throw on it.
        if (userIcon is not null)
            User.SetExternalFilePath(userIcon);

        foreach (var character in Characters)
            character.SetExternalFilePath(characterThumbnails);

        // Includes the editing model, so if it shares its id with a character's model, both
        // records receive the same path.
        foreach (var model in AllModels)
            model.SetExternalFilePath(kelvoFiles, modelThumbnails, portraits, fullBodies);
    }

    void IJsonOnDeserialized.OnDeserialized()
    {
        // Without this, Verify would refuse the whole account, since Model.Verify demands an id.
        if (string.IsNullOrEmpty(EditingModel?.Id))
            EditingModel = null;
    }

    /// <summary>
    /// Replaces the record outright, so a hint that was marked as seen counts as unseen again.
    /// </summary>
    internal void UpdateSchemaToVersion3() => Tutorial = Tutorial.CreateNew();

    /// <summary>
    /// Reads the present world record, which therefore must not be null; Verify ensures that.
    /// </summary>
    internal void UpdateSchemaToVersion4() => World = World.UpdateSchemaToVersion4(World);

    private Dictionary<string, string> ModelPaths(Func<Model, string?> pathOf) =>
        Map(AllModels.Select(model => (model.Id, pathOf(model))));

    private static Dictionary<string, string> Map(IEnumerable<(string Id, string? Path)> entries)
    {
        var map = new Dictionary<string, string>();
        foreach (var (id, path) in entries)
        {
            // An entry without a path is left out, so callers must expect ids that are missing
            // from the map. For a repeated id the last path wins: the editing model comes last in
            // AllModels and so overrides a character's model, unless its own path is empty.
            if (!string.IsNullOrEmpty(path))
                map[id] = path;
        }

        return map;
    }
}
