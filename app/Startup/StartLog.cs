using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main;

/// <summary>Logs the two moments of a start that the user waits for, each once its frame is in the window.</summary>
public sealed class StartLog : Component, IUpdate
{
    public const string FirstFrame = "The first frame is shown.";
    public const string Character = "The character is shown.";

    private bool hasCharacter;

    public void Update()
    {
        if (Time.Frame == 2)
            Log.Information(FirstFrame);

        if (hasCharacter)
        {
            Log.Information(Character);
            Enabled = false;
        }

        hasCharacter = Owner.GetComponent<Main>()!.ViewModel is
        { ModeIsHome: true, IsSelectedModelLoaded: true, ModelEditor.IsLoading: false };
    }
}
