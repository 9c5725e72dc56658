using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;

namespace Kelvo.Tests;

/// <summary>The whole program on the stage screen, with short ways to ask what that shows.</summary>
public abstract class StageScreenTest : ProgramTest
{
    private static readonly string[] Drawers =
        ["Emotion", "Photo", "ReplaceModels", "PlaceModels", "PlayerInfo", "Logs", "Players"];

    protected StageViewModel Stage => Main.Studio.Stage;

    protected string OpenDrawers => string.Join(' ', Drawers.Where(name => IsShown($"{name}DrawerTransform")));

    /// <summary>Enters an empty white stage, in a tall window of 190 by 340 units at 3 pixels each.</summary>
    private protected ScriptedStage EnterWhiteStage(bool loads = true)
    {
        App.ClearHome();
        Host.Resize(570, 1020);
        var camera = new SceneObject("Camera").AddComponent(new Engine.Drawing.Camera { BackgroundColor = Color.White });
        var stage = new ScriptedStage { camera = camera, LeavesAtOnce = true };
        Stage.Begin(stage);
        Stage.Initialize();
        Main.PushMode(Kelvo.Main.Mode.Stage);
        if (loads)
            stage.RaiseLoad();

        App.Settle();
        return stage;
    }

    protected void Resize(int width, int height, float displayScale = 1)
    {
        Host.Resize(width, height, displayScale);
        Host.Step(3);
    }

    protected bool IsShown(string path) => App.TryFind($"Stage/{path}") is not null;

    protected void Click(string path) => App.Click($"Stage/{path}");

    /// <summary>What is left of a text when it is drawn; markup would be gone.</summary>
    protected string SeenTextOf(string text) => App.FindText(text).Owner.GetComponent<TextGraphic>()!.Layout.VisibleText;

    protected Vector2 PixelOf(string path) => App.Find($"Stage/{path}").WorldArea.Center;

    /// <summary>The element's place in the window, in units.</summary>
    protected Rect AreaOf(string path)
    {
        var area = App.Find($"Stage/{path}").WorldArea;
        return new(InUnits(area.Min), InUnits(area.Size));

        static Vector2 InUnits(Vector2 pixels) => Vector2.Round(pixels / Screen.PixelsPerUnit * 10) / 10;
    }

    /// <summary>Whether a click on the element's middle would reach it.</summary>
    protected bool IsOnTop(string path) =>
        HitTest.Topmost(PixelOf(path))?.Owner.IsWithin(App.Find($"Stage/{path}").Owner) == true;
}
