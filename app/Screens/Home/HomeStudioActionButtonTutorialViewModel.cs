namespace Kelvo.Main.Tutorial;

/// <summary>The bubble over Home that points at the studio button, until the account has dismissed it.</summary>
public sealed class HomeStudioActionButtonTutorialViewModel(MainViewModel main, TutorialModel tutorial)
    : ViewModel(main.Resources)
{
    public bool IsActiveOverlay { get; set => Set(ref field, value); }

    /// <summary>Shows the bubble if it is due and no overlay is open. It never hides it.</summary>
    public void UpdateOverlay()
    {
        if (tutorial.homeStudioActionButtonTutorial is { isCompleted: false } && main.ActiveOverlay == Overlay.None)
            IsActiveOverlay = true;
    }

    public void HideOverlay() => IsActiveOverlay = false;

    public void CompleteTutorial()
    {
        tutorial.homeStudioActionButtonTutorial?.isCompleted = true;
        HideOverlay();
        main.SaveState(true);
    }
}
