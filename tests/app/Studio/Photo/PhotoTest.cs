/*
 * Brings the whole program into photo mode and gives derived tests a known view to work on. Start
 * boots at a language and size, loads the filters, then hands over to Enter, which loads animation
 * data and logos, begins a ScriptedStage and settles. Cards stays null until Enter has run, and
 * Rig reads through it, so a test calls Start before it touches either. Enter can be called again
 * to begin a further stage in the same running program.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Main.Studio.Stage;
using StageMode = Kelvo.Main.Studio.Stage.Mode;

namespace Kelvo.Tests;

/// <summary>Runs the whole program in photo mode before cards, with the packed filters and logos.</summary>
public abstract class PhotoTest : ProgramTest
{
    protected static readonly Color32 Red = new(200, 0, 0), Green = new(0, 200, 0), Blue = new(0, 0, 200), Grey = new(90, 90, 90);

    private protected ScriptedStage Cards { get; private set; } = null!;

    protected EffectRig Rig => Cards.Rig!;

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
        // Blue and grey fill y below 32 and yet appear in the lower half of the view, so y counts
        // upwards here.
        Rig.Show(Pattern(64, 64, (x, y) => y < 32 ? x < 32 ? Blue : Grey : x < 32 ? Red : Green), distance: 5);
    }

    protected void Enter()
    {
        Host.Await((done, fail) => App.Model.studio.LoadAnimationData(_ => done(), fail));
        Host.Await((done, fail) => App.Model.studio.LoadLogos(_ => done(), fail));
        Cards = new ScriptedStage
        {
            Rig = new(400, 200), homeMode = StageMode.PhotoNormal, defaultAspectRatio = PhotoViewModel.AspectRatio.Full,
            LeavesAtOnce = true,
        };
        Stage.Begin(Cards);
        Stage.Initialize();
        Main.PushMode(Kelvo.Main.Mode.Stage);
        Cards.RaiseLoad();
        App.Settle();
    }

    /// <summary>
    /// Pixels go row by row: at width 64, index 65 asks for the colour at (1, 1).
    /// </summary>
    protected static Picture Pattern(int width, int height, Func<int, int, Color32> colorAt) =>
        new(width, height, [.. Enumerable.Range(0, width * height).Select(i => colorAt(i % width, i / width))]);

    /// <summary>Clicks on Save in the preview, and reads the file.</summary>
    protected Picture Save()
    {
        App.Click("PhotoPreview/Save");
        // The picture is stored while IsSaving is true, so the newest entry may only be read after
        // it drops.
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
