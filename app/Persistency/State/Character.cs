/*
 * Groups a character's models with the index of the selected one and with its ids and thumbnail.
 * Create builds a record without a thumbnail path, which SetExternalFilePath adds later by the
 * character's id. Verify checks the character first and then its models, while SetHubIds passes a
 * model's new id on to the model itself.
 */
using System.Text.Json.Serialization;
using static Kelvo.Persistency.State.Rule;

namespace Kelvo.Persistency.State;

/// <summary>A stored character with its models.</summary>
public sealed class Character
{
    private Character()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string Id { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_type")]
    public CharacterType Type { get; private set; }

    [JsonInclude, JsonPropertyName("_name")]
    public string Name { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_models")]
    public Model[] Models { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_selectedModelIndex")]
    public int SelectedModelIndex { get; private set; }

    [JsonInclude, JsonPropertyName("_thumbnailRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string? ThumbnailRelativePath { get; private set; }

    [JsonInclude, JsonPropertyName("_kelvoHubCharacterId")]
    public string? KelvoHubCharacterId { get; private set; }

    /// <summary>Whether the program made it by itself, and the user has not yet confirmed it in the editor.</summary>
    [JsonInclude, JsonPropertyName("_isTemporary")]
    public bool IsTemporary { get; private set; }

    public static Character Create(
        string id, CharacterType type, string name, IEnumerable<Model> models, int selectedModelIndex,
        string? kelvoHubCharacterId, bool isTemporary) => new()
        {
            Id = id,
            Type = type,
            Name = name,
            Models = [.. models],
            SelectedModelIndex = selectedModelIndex,
            KelvoHubCharacterId = kelvoHubCharacterId,
            IsTemporary = isTemporary,
        };

    public void Verify()
    {
        // Checked first because the messages below name the character by its id.
        Require(!string.IsNullOrEmpty(Id), "A character has no id.");
        // Refuses a stored number that has no named member in the enum.
        Require(Enum.IsDefined(Type), $"Character {Id} is of the unknown type {Type}.");
        Require(Name is not null && Models is not null, $"Character {Id} lacks its name or its list of models.");
        Array.ForEach(Models, model => model.Verify());
        // An empty list passes with any index. Otherwise the cast makes a negative index too
        // large: of 2 models, 0 and 1 pass, 2 and -1 do not.
        if (Models.Length == 0 || (uint)SelectedModelIndex < Models.Length)
            return;

        Log.Information($"{Models.Length}, {SelectedModelIndex}");
        throw new InvalidDataException($"Character {Id} has model {SelectedModelIndex} of {Models.Length} selected.");
    }

    /// <summary>
    /// A character that the map lacks keeps its present path, so a map needs to hold only what has
    /// changed.
    /// </summary>
    internal void SetExternalFilePath(IReadOnlyDictionary<string, string> thumbnails) =>
        ThumbnailRelativePath = thumbnails.GetValueOrDefault(Id) ?? ThumbnailRelativePath;

    /// <summary>Notes what the sharing service calls the character and a model that it has just made.</summary>
    internal void SetHubIds(string? hubId, string modelId, string? hubModelId)
    {
        // Overwrites without a check, so null clears the id.
        KelvoHubCharacterId = hubId;
        // Does nothing if no model has this id; the character's own id is still set.
        Array.Find(Models, model => model.Id == modelId)?.SetHubId(hubModelId);
    }
}
