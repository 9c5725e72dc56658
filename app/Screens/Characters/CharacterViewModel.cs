using System.Collections.Immutable;
using Kelvo.Engine.Drawing;
using Kelvo.Main.Character.Model;
using Kelvo.Main.ModelEditor;
using Kelvo.Util;

namespace Kelvo.Main.Character;

/// <summary>A character as the lists show it, and what the user does with its models.</summary>
public sealed class CharacterViewModel : ViewModel
{
    private readonly MainModel mainModel;
    private readonly CharacterModel character;
    private ImmutableArray<ModelViewModel> models;

    public CharacterViewModel(MainViewModel main, MainModel mainModel, CharacterModel character) : base(main.Resources)
    {
        Main = main;
        this.mainModel = mainModel;
        this.character = character;
        models = [.. character.models.Select(model => new ModelViewModel(this, model))];
    }

    public MainViewModel Main { get; }

    public string Id => character.id;

    public CharacterType Type => character.type;

    public bool IsTemporary => character.isTemporary;

    public Texture2D? Thumbnail => character.thumbnail;

    public string Name
    {
        get => character.name;
        set => Set(ref character.name, value);
    }

    /// <summary>One for each of the character's models, in the same order.</summary>
    public ImmutableArray<ModelViewModel> Models
    {
        get => models;
        set
        {
            Set(ref models, value);
            OnPropertyChanged(nameof(SelectedModel));
        }
    }

    public bool HasMultipleModels => models.Length > 1;

    public ModelViewModel? SelectedModel
    {
        get => SelectedModelIndex >= 0 && SelectedModelIndex < models.Length ? models[SelectedModelIndex] : null;
        set
        {
            if (models.IndexOf(value!) is >= 0 and var index)
                SelectedModelIndex = index;
        }
    }

    /// <summary>An index beyond the last model is ignored. While it is negative, the state cannot be saved.</summary>
    public int SelectedModelIndex
    {
        get => character.selectedModelIndex;
        set
        {
            if (value >= models.Length)
                return;

            character.selectedModelIndex = value;
            OnSelectionChanged();
            Main.UpdateSelectedCharacterModel();
        }
    }

    private ModelViewModel RequiredModel =>
        SelectedModel ?? throw new InvalidOperationException($"Character {Id} has no selected model.");

    /// <summary>
    /// The first model that bears the character's name, as one does from the start, takes the new one too. The user may have
    /// given the same name to others. The caller saves.
    /// </summary>
    public void Rename(string name)
    {
        var namesake = models.FirstOrDefault(model => model.Name == Name);
        foreach (var model in models)
            Rename(model, model == namesake ? name : model.Name);

        Name = name;
    }

    public void RenameSelectedModel(string name)
    {
        Rename(RequiredModel, name);
        Main.SaveState(true);
    }

    public void CreateModelWithId(string modelId, string name)
    {
        character.CreateModelWithId(modelId, name);
        ShowLastModel();
    }

    public void DuplicateSelectedModel(string name)
    {
        character.DuplicateSelectedModel(name);
        ShowLastModel();
    }

    public void DeleteSelectedModel()
    {
        if (!HasMultipleModels)
            throw new InvalidOperationException("Models.Length <= 1");

        models = models.Remove(RequiredModel);
        character.DeleteSelectedModel();
        Main.SaveWithoutPortrait(Id);
        OnSelectionChanged();
        Main.UpdateSelectedCharacterModel();
        OnPropertyChanged(nameof(Models));
        OnPropertyChanged(nameof(HasMultipleModels));
    }

    /// <summary>Opens the selected model in the editor. Neither callback runs if another model is asked for meanwhile.</summary>
    public void LoadSelectedModel(string initialAnimationTrigger, Action onSuccess, Action<Exception> onError) =>
        Main.RequestEditor(
            (done, fail) => ModelEditorModel.CreateExisting(
                mainModel.assetStorage!, mainModel.persistency, Type, Id, mainModel.persistency.GetModelWithId(RequiredModel.Id),
                done, fail),
            initialAnimationTrigger, onSuccess, onError);

    /// <summary>Keeps what is in the editor as a further model. Repeated after a failed save, it adds no second.</summary>
    public void SaveModelAsNewModel(string name)
    {
        var editor = mainModel.modelEditor ?? throw new InvalidOperationException("No model is open in the editor.");
        editor.SaveState = Stored.ModelSaveState.Existing;
        editor.Name = name;
        if (models.FirstOrDefault(model => model.Id == editor.ModelId) is { } listed)
            listed.Rename(name);
        else
            CreateModelWithId(editor.ModelId, name);

        if (Main.SaveEditAndReturnToHome())
            AnalyticsUtil.LogCreateModelEvent(Type);
    }

    /// <summary>Announces the list of models and the selection anew.</summary>
    public void UpdateModels() =>
        Announce(nameof(Models), nameof(HasMultipleModels), nameof(SelectedModel), nameof(SelectedModelIndex));

    /// <summary>Reads the thumbnails of the character and of all its models.</summary>
    public void EnsureThumbnail(bool forceReload)
    {
        character.EnsureThumbnail(forceReload);
        OnPropertyChanged(nameof(Thumbnail));
        foreach (var model in models)
            model.EnsureThumbnail(forceReload);
    }

    public void DestroyThumbnail()
    {
        character.DestroyThumbnail();
        OnPropertyChanged(nameof(Thumbnail));
        foreach (var model in models)
            model.DestroyThumbnail();
    }

    private void Rename(ModelViewModel model, string name)
    {
        model.Rename(name);

        // The name is also the title of the VRM file.
        if (mainModel.modelEditor is { } editor && editor.ModelId == model.Id)
        {
            editor.Name = name;
            Main.ModelEditor?.ClearVrm();
        }
    }

    private void ShowLastModel()
    {
        Models = models.Add(new ModelViewModel(this, character.models[^1]));
        OnPropertyChanged(nameof(HasMultipleModels));
        SelectedModelIndex = models.Length - 1;
    }

    private void OnSelectionChanged()
    {
        OnPropertyChanged(nameof(SelectedModel));
        OnPropertyChanged(nameof(SelectedModelIndex));
    }
}
