using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>Which of the program's hints an account has seen.</summary>
public sealed class Tutorial
{
    private Tutorial()
    {
    }

    [JsonInclude, JsonPropertyName("_homeStudioActionButton")]
    public HomeStudioActionButtonTutorial HomeStudioActionButton { get; private set; } = null!;

    public static Tutorial CreateNew() => Create(HomeStudioActionButtonTutorial.CreateNew());

    public static Tutorial Create(HomeStudioActionButtonTutorial homeStudioActionButton) =>
        new() { HomeStudioActionButton = homeStudioActionButton };
}

/// <summary>Whether the hint at the studio button on Home has been seen.</summary>
public sealed class HomeStudioActionButtonTutorial
{
    private HomeStudioActionButtonTutorial()
    {
    }

    [JsonInclude, JsonPropertyName("_isCompleted")]
    public bool IsCompleted { get; private set; }

    public static HomeStudioActionButtonTutorial CreateNew() => Create(false);

    public static HomeStudioActionButtonTutorial Create(bool isCompleted) => new() { IsCompleted = isCompleted };
}
