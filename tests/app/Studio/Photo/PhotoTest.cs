using Kelvo.Engine.Drawing;
using Kelvo.Main.Studio.Stage;

namespace Kelvo.Tests;

/// <summary>Runs the whole program in photo mode on a <see cref="CardStage"/>, with the packed filters and logos.</summary>
public abstract class PhotoTest : ProgramTest
{
    protected static readonly Color32 Red = new(200, 0, 0), Green = new(0, 200, 0), Blue = new(0, 0, 200), Grey = new(90, 90, 90);

    private protected CardStage Cards { get; private set; } = null!;

    protected StageViewModel Stage => App.Stage;

    protected PhotoViewModel Photo => Stage.Photo;

    /// <summary>The view is red and green above, blue and grey below, from left to right.</summary>
    protected void Start(int width = 760, int height = 380, string language = "en")
    {
        StartAtHome(language);
        Host.Resize(width, height);
        App.ClearHome();
        Host.Await((done, fail) => App.Model.studio.LoadFilters(_ => done(), fail));
        Enter();
        Cards.Rig.Show(Pattern(64, 64, (x, y) => y < 32 ? x < 32 ? Blue : Grey : x < 32 ? Red : Green), distance: 5);
    }

    protected void Enter()
    {
        Host.Await((done, fail) => App.Model.studio.LoadAnimationData(_ => done(), fail));
        Host.Await((done, fail) => App.Model.studio.LoadLogos(_ => done(), fail));
        Stage.Begin(Cards = new CardStage());
        Stage.Initialize();
        Main.PushMode(Kelvo.Main.Mode.Stage);
        Cards.FinishLoading();
        App.Settle();
    }

    protected static Picture Pattern(int width, int height, Func<int, int, Color32> colorAt) =>
        new(width, height, [.. Enumerable.Range(0, width * height).Select(i => colorAt(i % width, i / width))]);

    /// <summary>Clicks on Save in the preview, and reads the file.</summary>
    protected Picture Save()
    {
        App.Click("PhotoPreview/Save");
        Host.StepUntil(() => !Photo.IsSaving);
        App.Settle();
        return Picture.Decode(App.Device.SavedPictures[^1].Bytes);
    }

    protected void Resize(int width, int height)
    {
        Host.Resize(width, height);
        App.Settle();
    }
}
