using Kelvo.Main.Character;
using Kelvo.Main.ModelEditor;
using Kelvo.Util;

namespace Kelvo.Main;

// The ways into the editor, and what becomes of an edit that is confirmed.
public sealed partial class MainViewModel
{
    private const string TemporaryName = "Avatar";

    public bool IsLoadingNewCharacter { get; set => Set(ref field, value); }

    public bool IsLoadingNewModel { get; set => Set(ref field, value); }

    /// <summary>The editor of the model that is shown; null from a login until one has loaded.</summary>
    public ModelEditorViewModel? ModelEditor
    {
        get;
        set
        {
            field?.SelectedCategory?.DiscardResources();
            Set(ref field, value);
        }
    }

    private ModelEditorModel Session =>
        model.modelEditor ?? throw new InvalidOperationException("No model is open in the editor.");

    public void BuildModelEditorViewModel(string initialAnimationTrigger)
    {
        model.EnsurePresetPreview();
        ModelEditor = new ModelEditorViewModel(
            this, Session, model.eyeColorSetCollection, model.skinColorSetCollection, model.colorCollection,
            model.backendUser.presetCategories[Session.Type], initialAnimationTrigger);
    }

    /// <summary>
    /// Opens what <paramref name="load"/> delivers, with its view model. If either fails, the editor keeps what it holds. Only
    /// the latest request counts.
    /// </summary>
    internal void RequestEditor(
        Action<Action<ModelEditorModel>, Action<Exception>> load, string initialAnimationTrigger, Action onLoaded,
        Action<Exception> onError, Action? onAbandoned = null)
    {
        var former = model.modelEditor;
        model.RequestEditor(load, () => Callback.Report(Build, onLoaded, Restore), onError, onAbandoned);

        void Build() => BuildModelEditorViewModel(initialAnimationTrigger);

        void Restore(Exception error)
        {
            model.modelEditor = former;
            onError(error);
        }
    }

    /// <summary>Opens the editor of face, hair and body. It does nothing while the selected model is still loading.</summary>
    public void EditSelectedModel()
    {
        if (IsSelectedModelLoaded && !Session.IsActive)
            OpenModelEditor();
    }

    /// <summary>Opens the clothing editor. It does nothing while the selected model is still loading.</summary>
    public void EditSelectedClothing()
    {
        if (IsSelectedModelLoaded && !Session.IsActive)
            OpenClothingEditor();
    }

    public void CreateCharacter(CharacterType type) => CreateModel(
        isLoading => IsLoadingNewCharacter = isLoading,
        (done, fail) => ModelEditorModel.CreateNewCharacter(model.assetStorage!, model.persistency, type, done, fail),
        OpenModelEditor);

    public void AddModelToCurrentCharacter() => CreateModel(
        isLoading => IsLoadingNewModel = isLoading,
        (done, fail) => ModelEditorModel.CreateNewModel(
            model.assetStorage!, model.persistency, SelectedCharacter!.Type, SelectedCharacter.Id,
            SelectedCharacter.SelectedModel!.Id, done, fail),
        OpenClothingEditor);

    /// <summary>Makes a stand-in for a user whom a link takes to the studio before they have a character.</summary>
    public void CreateTemporaryCharacter(Action onCreated, Action<Exception> onError) => RequestEditor(
        (done, fail) => ModelEditorModel.CreateNewCharacter(
            model.assetStorage!, model.persistency, CharacterType.Female, done, fail),
        WaitTrigger, () =>
        {
            ModelEditor!.SetupModelEditor();
            AddEditedCharacter(TemporaryName).isTemporary = true;
            OnCharacterAdded();
            Commit();
            onCreated();
        }, onError);

    /// <summary>Saves a model that exists, and asks for the name of a new one.</summary>
    public void ConfirmEditionsAndReturnToHome(ModelPresetModificationOrigin origin)
    {
        SetRaiseHandAnimation(false);
        if (Session.SaveState != Stored.ModelSaveState.Existing)
        {
            ActiveOverlay = Session.SaveState == Stored.ModelSaveState.NewModel ? Overlay.ModelNaming : Overlay.CharacterNaming;
            return;
        }

        var character = model.SelectedCharacter!;
        Session.FormerLook ??= FormerLook.Of(Session, character, model.persistency);
        character.SelectedModel!.MarkChanged();
        character.isTemporary = false;
        if (!SaveEditAndReturnToHome())
            return;

        CustomAnalytics.CustomEvent("cloth_changed");
        AnalyticsUtil.LogChangeModelPresetEvent(origin);
    }

    /// <summary>Keeps what is in the editor as a character. Repeated after a failed save, it adds no second.</summary>
    public void SaveModelAsNewCharacter(string name)
    {
        if (Session.SaveState == Stored.ModelSaveState.Existing)
        {
            SelectedCharacter!.Rename(name);
        }
        else
        {
            // The stand-in goes in the same save, so that no state on the disk holds the new character without its edit.
            AddEditedCharacter(name);
            if (model.characters.FindIndex(character => character.isTemporary) is >= 0 and var temporary)
                RemoveCharacter(temporary);

            OnCharacterAdded();
        }

        if (!SaveEditAndReturnToHome())
            return;

        CustomAnalytics.CustomEvent("character_created");
        AnalyticsUtil.LogCreateCharacterEvent(Session.Type);
    }

    /// <summary>
    /// After a failed save the screen and its dialog stay, and the edit is open again with all that it held. Until it is
    /// discarded it is also what every other save writes.
    /// </summary>
    internal bool SaveEditAndReturnToHome()
    {
        Commit();
        if (!SaveState(skipThumbnails: false))
        {
            Session.BeginEditing();
            return false;
        }

        Session.FormerLook = null;
        ActiveOverlay = Overlay.None;
        ReturnToHome();
        return true;
    }

    /// <summary>Stores again what a refused edit had replaced, once that edit has been discarded.</summary>
    internal void SaveFormerLook()
    {
        if (Session.FormerLook is not { } former)
            return;

        var character = model.SelectedCharacter!;
        Session.FormerLook = null;
        character.isTemporary = former.IsTemporary;

        // An upload that began meanwhile may have taken the refused edit.
        character.SelectedModel!.MarkChanged();
        ModelEditor!.ClearVrm();
        SaveState(former.Pictures);
    }

    private void CreateModel(Action<bool> setLoading, Action<Action<ModelEditorModel>, Action<Exception>> create, Action open)
    {
        if (IsLoadingNewCharacter || IsLoadingNewModel)
            return;

        SaveUnstoredModel();
        setLoading(true);
        RequestEditor(create, WaitTrigger, () =>
        {
            setLoading(false);
            open();
        }, error =>
        {
            setLoading(false);
            Toast.ShowWarningAndForget(Messages.Main.MainViewModel.CreateModelFailed.Toast);
            Log.Exception(error);
        }, onAbandoned: () => setLoading(false));
    }

    private void OpenModelEditor()
    {
        ModelEditor!.SetupModelEditor();
        PushMode(Mode.ModelPresetsSelection);
    }

    private void OpenClothingEditor()
    {
        ModelEditor!.SetupClothingEditor();
        PushMode(Mode.ClothingEdition);
    }

    private CharacterModel AddEditedCharacter(string name)
    {
        Session.CharacterId = model.CreateCharacter(Session.Type, Session.ModelId, name);
        Session.SaveState = Stored.ModelSaveState.Existing;
        Session.Name = name;
        Characters = Characters.Add(new CharacterViewModel(this, model, model.characters[^1]));
        return model.characters[^1];
    }

    /// <summary>The list goes first, since a carousel cannot turn to a tile that it does not have yet.</summary>
    private void OnCharacterAdded()
    {
        OnCharactersChanged();
        OnSelectedCharacterChanged();
    }

    private void Commit()
    {
        Session.CommitEditions(Resources.KelvoCoreShaderLibrary);
        ModelEditor!.ClearVrm();
    }
}
