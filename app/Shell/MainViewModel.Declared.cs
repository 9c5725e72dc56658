/*
 * Gives the screens' view models the members they use to steer the shell: overlay, signed-in user,
 * editor, modes and saving. The settable properties only store what they are given and announce no
 * change. The methods, Camera and Toast throw NotImplementedException when reached.
 */
namespace Kelvo.Main;

// Members that the screens' view models call, declared ahead of their bodies.
public sealed partial class MainViewModel
{
    public Overlay ActiveOverlay { get; set; }

    public User.UserViewModel? UserToDelete { get; set; }

    public ModelEditor.ModelEditorViewModel? ModelEditor { get; set; }

    public User.UserViewModel? User { get; set; }

    public CameraViewModel Camera => throw new NotImplementedException();

    public ToastViewModel Toast => throw new NotImplementedException();

    public View.CurrentModelTransform? CurrentModelTransform { get; set; }

    public ScrollRect? PresetsScrollRect { get; set; }

    public ScrollRect? ClothingPresetsScrollRect { get; set; }

    public void PushMode(Mode mode) => throw new NotImplementedException();

    public void PopMode() => throw new NotImplementedException();

    public void SetRaiseHandAnimation(bool value) => throw new NotImplementedException();

    /// <summary>
    /// Renaming or deleting a character passes true, as no picture changes; saving a confirmed edit
    /// passes false.
    /// </summary>
    public void SaveState(bool skipThumbnails) => throw new NotImplementedException();

    public void ReturnToHome() => throw new NotImplementedException();

    public void UpdateUsers() => throw new NotImplementedException();

    public void UpdateSelectedCharacterModel() => throw new NotImplementedException();

    public void OnQualityChanged() => throw new NotImplementedException();

    /// <summary>
    /// Needs an open editor session; RequestEditor calls it once a model has loaded, and puts the
    /// former editor back if it throws.
    /// </summary>
    public void BuildModelEditorViewModel(string initialAnimationTrigger) => throw new NotImplementedException();
}

public sealed class ToastViewModel
{
    public void ShowWarningAndForget(string message) => throw new NotImplementedException();
}
