namespace Kelvo.Main;

// Members that the screens' view models call, declared ahead of their bodies.
public sealed partial class MainViewModel
{
    public Overlay ActiveOverlay { get; set; }

    public User.UserViewModel? UserToDelete { get; set; }

    public ModelEditor.ModelEditorViewModel? ModelEditor { get; set; }

    public void SaveState(bool skipThumbnails) => throw new NotImplementedException();

    public void ReturnToHome() => throw new NotImplementedException();

    public void UpdateUsers() => throw new NotImplementedException();

    public void UpdateSelectedCharacterModel() => throw new NotImplementedException();

    public void OnQualityChanged() => throw new NotImplementedException();

    public void BuildModelEditorViewModel(string initialAnimationTrigger) => throw new NotImplementedException();
}
