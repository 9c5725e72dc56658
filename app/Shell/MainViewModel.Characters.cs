using System.Collections.Immutable;
using Kelvo.Engine.Hosting;
using Kelvo.Main.Character;

namespace Kelvo.Main;

// The signed-in user's characters, and which of them is shown.
public sealed partial class MainViewModel
{
    /// <summary>One for each of the main model's characters, in the same order.</summary>
    public ImmutableArray<CharacterViewModel> Characters { get; private set; } = [];

    public bool HasMultipleCharacters => Characters.Length > 1;

    public CharacterViewModel? SelectedCharacter
    {
        get => Characters.ElementAtOrDefault(SelectedCharacterIndex);
        set
        {
            if (Characters.IndexOf(value!) is >= 0 and var index)
                SelectedCharacterIndex = index;
        }
    }

    /// <summary>An index beyond the last character is ignored. While it is negative, the state cannot be saved.</summary>
    public int SelectedCharacterIndex
    {
        get => model.selectedCharacterIndex;
        set
        {
            if (value >= Characters.Length)
                return;

            model.selectedCharacterIndex = value;
            OnSelectedCharacterChanged();
        }
    }

    /// <summary>Whether the editor holds the selected model. Home is shown before it does, while that model loads.</summary>
    public bool IsSelectedModelLoaded =>
        model.modelEditor is { SaveState: Stored.ModelSaveState.Existing } editor
        && editor.ModelId == SelectedCharacter?.SelectedModel?.Id;

    private bool HasPermanentCharacter => Characters.Any(character => !character.IsTemporary);

    public void OnSelectedCharacterChanged()
    {
        UpdateWorldInvitationOverlay();
        Announce(nameof(SelectedCharacter), nameof(SelectedCharacterIndex));
        LoadOnHome();
    }

    public void OnCharactersChanged() => Announce(nameof(Characters), nameof(HasMultipleCharacters));

    public void UpdateSelectedCharacterModel()
    {
        Announce(
            nameof(ActiveBackdrop), nameof(ActiveWorldInvitationConfirmation), nameof(ActiveUpdateApplicationConfirmation),
            nameof(ActiveUpdateAssetBundle));
        LoadOnHome();
    }

    public void EnsureThumbnails(bool forceReload)
    {
        foreach (var character in Characters)
            character.EnsureThumbnail(forceReload);
    }

    public void DestroyThumbnails()
    {
        foreach (var character in Characters)
            character.DestroyThumbnail();
    }

    /// <exception cref="InvalidOperationException">It is the only character.</exception>
    public void DeleteCharacter(int index)
    {
        if (!HasMultipleCharacters)
            throw new InvalidOperationException("Characters.Length <= 1");

        RemoveCharacter(index);
        SaveState(skipThumbnails: true);
        OnSelectedCharacterChanged();
        OnCharactersChanged();
    }

    public void DeleteSelectedCharacter() => DeleteCharacter(SelectedCharacterIndex);

    public void RenameSelectedCharacter(string name)
    {
        SelectedCharacter!.Rename(name);
        SaveState(skipThumbnails: true);
    }

    public void UpdateFirstCharacterCreationDialog()
    {
        if (!HasPermanentCharacter && !NeedsSkipFirstCharacterCreation)
            ActiveOverlay = Overlay.FirstCharacterCreationMessage;
    }

    /// <summary>Makes sure that the editor holds the selected model, or soon will.</summary>
    public void LoadValidCharacter()
    {
        if (SelectedCharacter?.SelectedModel is null)
            throw new InvalidOperationException("There is no valid character");

        if (IsSelectedModelLoaded)
        {
            model.AbandonEditorRequest();
            return;
        }

        // A failure can come at once, and must not change the screen in the middle of the change to Home.
        LoadSelectedCharacterModel(() => { }, error => MainThread.Post(() =>
        {
            TellOfLoadFailure(error);
            if (ModeIsHome)
                PushMode(Mode.CharacterSelection);
        }));
    }

    /// <summary>
    /// Loads the selected model and goes Home with it, unless the user has left the list of models by then, has chosen another
    /// one, or is being asked something.
    /// </summary>
    public void OpenSelectedModel() => LoadSelectedCharacterModel(() =>
    {
        if (ModeIsModelSelection && IsSelectedModelLoaded && !ActiveBackdrop)
            ReturnToHome();
    }, TellOfLoadFailure);

    /// <summary>A list that comes to rest after it was left still changes the selection.</summary>
    private void LoadOnHome()
    {
        if (ModeIsHome && SelectedCharacter?.SelectedModel is not null)
            LoadValidCharacter();
    }

    private void LoadSelectedCharacterModel(Action onLoaded, Action<Exception> onFailed) =>
        SelectedCharacter!.LoadSelectedModel(HomeIntroTrigger, onLoaded, onFailed);

    private void TellOfLoadFailure(Exception error)
    {
        Toast.ShowWarningAndForget(Messages.Main.MainViewModel.LoadModelFailed.Toast);
        Log.Exception(error);
    }

    private void RemoveCharacter(int index)
    {
        Characters[index].DestroyThumbnail();
        Characters = Characters.RemoveAt(index);
        model.DeleteCharacter(index);
    }
}
