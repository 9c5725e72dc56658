using Kelvo.Engine.Drawing;
using Kelvo.Main.Character.Model;
using Kelvo.Persistency;

namespace Kelvo.Main.Character;

/// <summary>One of the signed-in user's characters, with its saved models.</summary>
public sealed class CharacterModel
{
    public readonly string id;
    public readonly List<ModelModel> models = [];
    public CharacterType type;
    public string name;
    public int selectedModelIndex = -1;

    /// <summary>Its id on the sharing service; null or empty until the first upload.</summary>
    public string? kelvoHubId;

    /// <summary>Whether the program made it by itself, and the user has not yet confirmed it in the editor.</summary>
    public bool isTemporary;

    private readonly StateStore persistency;
    private readonly StoredThumbnail picture;

    private CharacterModel(StateStore persistency, string id, CharacterType type, string name)
    {
        this.persistency = persistency;
        this.id = id;
        this.type = type;
        this.name = name;
        picture = new StoredThumbnail(persistency, FindPicture, isSquare: true);
    }

    public Texture2D? thumbnail => picture.Texture;

    public ModelModel? SelectedModel => models.ElementAtOrDefault(selectedModelIndex);

    public static CharacterModel CreateNew(StateStore persistency, CharacterType type, string name) =>
        new(persistency, $"{Guid.NewGuid():N}", type, name);

    public static CharacterModel CreateWithPersistencyState(StateStore persistency, Stored.Character state)
    {
        var character = new CharacterModel(persistency, state.Id, state.Type, state.Name)
        {
            selectedModelIndex = state.SelectedModelIndex,
            kelvoHubId = state.KelvoHubCharacterId,
            isTemporary = state.IsTemporary,
        };
        character.models.AddRange(state.Models.Select(model => ModelModel.CreateWithPersistencyState(persistency, model)));
        character.EnsureThumbnail(forceReload: false);
        return character;
    }

    /// <summary>The record names no files yet; the store fills them in.</summary>
    public Stored.Character ToPersistencyState() => Stored.Character.Create(
        id, type, name, models.Select(model => model.ToPersistencyState()), selectedModelIndex, kelvoHubId, isTemporary);

    /// <summary>Appends a model and selects it. The next save must bring its file.</summary>
    public void CreateModelWithId(string modelId, string modelName)
    {
        models.Add(ModelModel.CreateWithId(persistency, modelId, modelName));
        selectedModelIndex = models.Count - 1;
    }

    public void DeleteSelectedModel()
    {
        models[selectedModelIndex].DestroyThumbnail();
        models[selectedModelIndex].IsGone = true;
        models.RemoveAt(selectedModelIndex);
        selectedModelIndex = Math.Min(selectedModelIndex, models.Count - 1);
    }

    /// <summary>Appends a copy of the selected model, which stays selected.</summary>
    public void DuplicateSelectedModel(string modelName)
    {
        var copy = models[selectedModelIndex].Duplicate();
        copy.name = modelName;
        models.Add(copy);
    }

    /// <summary>
    /// Notes what the sharing service calls the character and a model that it has just made: that has no file there yet,
    /// whatever was uploaded to one that the service has lost.
    /// </summary>
    public void SetHubIds(string? hubId, string modelId, string? hubModelId)
    {
        kelvoHubId = hubId;
        if (models.Find(model => model.id == modelId) is not { } named)
            return;

        named.kelvoHubId = hubModelId;
        named.lastKelvoHubUploadedApplicationVersion = null;
    }

    /// <summary>Ends what is still under way for its models, since it was deleted or its user has logged out.</summary>
    public void Abandon() => models.ForEach(model => model.IsGone = true);

    public void EnsureThumbnail(bool forceReload) => picture.Ensure(forceReload);

    public void DestroyThumbnail() => picture.Destroy();

    /// <summary>Until it has a portrait of its own again, a character shows the close-up of its model.</summary>
    private string? FindPicture() => persistency.GetThumbnailFullPathForCharacterId(id)
        ?? (SelectedModel is { } model ? persistency.GetKelvoHubPortraitThumbnailFullPathForModelId(model.id) : null);
}
