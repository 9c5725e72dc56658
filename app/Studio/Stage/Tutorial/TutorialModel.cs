namespace Kelvo.Main.Studio.Tutorial;

/// <summary>The pages that welcome the user to their first world, in the language of the program's start.</summary>
public sealed class TutorialModel
{
    private const int PageCount = 6;

    public readonly TutorialPageModel[] tutorialPages =
    [
        .. Enumerable.Range(0, PageCount).Select(page => new TutorialPageModel(
            Texts.CurrentDictionary[$"Studio.World.Tutorial.DialogData.ArdelMain_{page}.Message"], $"StudioTutorial{page}")),
    ];
}

/// <summary>A page of the tutorial. Its picture is read when it is first shown.</summary>
public sealed class TutorialPageModel(string message, string spriteName)
{
    public readonly string message = message;

    public Sprite? image => Resources.LoadSprite(spriteName);
}
