namespace Kelvo.Main.Tutorial;

/// <summary>Which hints the signed-in account has seen.</summary>
public sealed class TutorialModel
{
    /// <summary>Null until the first login.</summary>
    public HomeStudioActionButtonTutorialModel? homeStudioActionButtonTutorial;

    public void RestoreFromPersistencyState(Stored.Tutorial state) => homeStudioActionButtonTutorial =
        HomeStudioActionButtonTutorialModel.CreateWithPersistencyState(state.HomeStudioActionButton);

    public Stored.Tutorial ToPersistencyState() => homeStudioActionButtonTutorial is { } part
        ? Stored.Tutorial.Create(part.ToPersistencyState())
        : Stored.Tutorial.CreateNew();
}

/// <summary>Whether the user has seen the hint at the studio button on Home.</summary>
public sealed class HomeStudioActionButtonTutorialModel
{
    public bool isCompleted;

    public static HomeStudioActionButtonTutorialModel CreateWithPersistencyState(Stored.HomeStudioActionButtonTutorial state) =>
        new() { isCompleted = state.IsCompleted };

    public Stored.HomeStudioActionButtonTutorial ToPersistencyState() =>
        Stored.HomeStudioActionButtonTutorial.Create(isCompleted);
}
