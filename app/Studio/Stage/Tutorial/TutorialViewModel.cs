using System.Collections.Immutable;

namespace Kelvo.Main.Studio.Tutorial;

/// <summary>Turns the tutorial's pages. Only reading the last one completes it.</summary>
public sealed class TutorialViewModel(MainViewModel main, StudioModel studioModel, Resources resources) : ViewModel(resources)
{
    private readonly ImmutableArray<TutorialPageViewModel> pages =
        [.. studioModel.tutorial.tutorialPages.Select(page => new TutorialPageViewModel(resources, page))];

    private int index;

    /// <summary>Null while the tutorial is hidden, so that no picture is read for it.</summary>
    public TutorialPageViewModel? CurrentTutorialPage => IsVisible ? pages[index] : null;

    public bool IsVisible { get; private set => Set(ref field, value); }

    public void Show()
    {
        IsVisible = true;
        TurnTo(0);
    }

    public void Dismiss()
    {
        IsVisible = false;
        TurnTo(0);
    }

    public void ShowNext()
    {
        if (index + 1 < pages.Length)
        {
            TurnTo(index + 1);
            return;
        }

        studioModel.worldCommon.isTutorialCompleted = true;
        main.SaveState(skipThumbnails: true);
        Dismiss();
        main.Studio.Stage.UpdateUIVisibility();
    }

    private void TurnTo(int page)
    {
        index = page;
        OnPropertyChanged(nameof(CurrentTutorialPage));
    }
}

/// <summary>What a page of the tutorial shows.</summary>
public sealed class TutorialPageViewModel(Resources resources, TutorialPageModel model) : ViewModel(resources)
{
    public string Message => model.message;

    public Sprite? Image => model.image;
}
