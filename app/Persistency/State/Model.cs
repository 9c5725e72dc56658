/*
 * Records a model's identity, its side files and its upload state. Create leaves all paths null,
 * and SetExternalFilePath fills them by id afterwards, so a model created as Existing fails Verify
 * until its file path is set. How strict Verify is depends on the save state.
 */
using System.Text.Json.Serialization;
using static Kelvo.Persistency.State.Rule;

namespace Kelvo.Persistency.State;

/// <summary>A stored model: its name, its files, and what the sharing service knows of it.</summary>
public sealed class Model
{
    private Model()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string Id { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_name")]
    public string Name { get; private set; } = null!;

    /// <summary>
    /// Relative, and converted to this platform's separator on reading. It may be null or empty
    /// only while the model is not yet Existing.
    /// </summary>
    [JsonInclude, JsonPropertyName("_kelvoFileRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string? KelvoFileRelativePath { get; private set; }

    [JsonInclude, JsonPropertyName("_thumbnailRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string? ThumbnailRelativePath { get; private set; }

    [JsonInclude, JsonPropertyName("_kelvoHubModelId")]
    public string? KelvoHubModelId { get; private set; }

    /// <summary>Nothing uses it any more, but the file keeps the key in this place.</summary>
    [JsonInclude, JsonPropertyName("_needsKelvoHubUpload")]
    private bool RetiredUploadFlag { get; set; }

    [JsonInclude, JsonPropertyName("_lastKelvoHubUploadedApplicationVersion")]
    public string? LastKelvoHubUploadedApplicationVersion { get; private set; }

    [JsonInclude, JsonPropertyName("_kelvoHubPortraitThumbnailRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string? KelvoHubPortraitThumbnailRelativePath { get; private set; }

    [JsonInclude, JsonPropertyName("_kelvoHubFullbodyThumbnailRelativePath"), JsonConverter(typeof(RelativePathConverter))]
    public string? KelvoHubFullbodyThumbnailRelativePath { get; private set; }

    [JsonInclude, JsonPropertyName("_saveState")]
    public ModelSaveState SaveState { get; private set; }

    public static Model Create(
        string id, string name, string? kelvoHubModelId, string? lastKelvoHubUploadedApplicationVersion,
        ModelSaveState saveState) => new()
        {
            Id = id,
            Name = name,
            KelvoHubModelId = kelvoHubModelId,
            LastKelvoHubUploadedApplicationVersion = lastKelvoHubUploadedApplicationVersion,
            SaveState = saveState,
        };

    public void Verify()
    {
        // The id comes first because the later messages and the maps of paths rely on it.
        Require(!string.IsNullOrEmpty(Id), "A model has no id.");
        Require(Enum.IsDefined(SaveState), $"Model {Id} has the unknown save state {SaveState}.");
        // A new model may still lack its name and file, so the checks below apply only to
        // Existing.
        if (SaveState != ModelSaveState.Existing)
            return;

        // An empty name passes; only null is refused.
        Require(Name is not null, $"Model {Id} has no name.");
        Require(!string.IsNullOrEmpty(KelvoFileRelativePath), $"No kelvo file for model (name = {Name}, modelId = {Id})");
    }

    internal void SetExternalFilePath(
        IReadOnlyDictionary<string, string> kelvoFiles, IReadOnlyDictionary<string, string> thumbnails,
        IReadOnlyDictionary<string, string> portraits, IReadOnlyDictionary<string, string> fullBodies)
    {
        // A map without this id leaves the path as it is. With a file map that holds only model
        // "a", model "b" keeps its old path. The other three paths follow the same rule.
        KelvoFileRelativePath = kelvoFiles.GetValueOrDefault(Id) ?? KelvoFileRelativePath;
        ThumbnailRelativePath = thumbnails.GetValueOrDefault(Id) ?? ThumbnailRelativePath;
        KelvoHubPortraitThumbnailRelativePath = portraits.GetValueOrDefault(Id) ?? KelvoHubPortraitThumbnailRelativePath;
        KelvoHubFullbodyThumbnailRelativePath = fullBodies.GetValueOrDefault(Id) ?? KelvoHubFullbodyThumbnailRelativePath;
    }

    internal void SetHubId(string? id)
    {
        KelvoHubModelId = id;
        // The version belongs to the upload under the previous id, so it must not outlive that id.
        LastKelvoHubUploadedApplicationVersion = null;
    }
}
