/*
 * Sets the making of the root view against the first build of an avatar, and a drawn frame of Home
 * with its backdrop against one without. Start uses one host for both sides, and each side
 * destroys what it made after its clock has stopped, so that every round builds anew. Sky switches
 * a single component on and off in a running program.
 */
using Kelvo.Engine.Markup;
using Kelvo.Engine.UI;
using Kelvo.Main;
using Kelvo.Main.View;

namespace Kelvo.Bench.Interface;

/// <summary>What the root view adds to the start of the program, and the sky to a frame.</summary>
internal static class RootViewMeasures
{
    [Measure("root-view")]
    private static void Start(Report report)
    {
        using var program = new RunningProgram();
        program.FinishLogin();
        program.Main.Mode = Mode.Splash;
        var host = program.Host;
        var canvas = UICanvas.Create();
        using var character = new StarterCharacter(host);
        report.RatioOfTimes("built, bound and laid out / first avatar build", 1.0 / 2, BuildRoot, BuildAvatar, 11);

        TimeSpan BuildRoot()
        {
            MainTransform? root = null;
            // The time covers the construction with its binding context, the placing and the first
            // step; destroying the view comes after it.
            var time = Report.Time(() =>
            {
                root = new MainTransform { X = AxisLayout.Fill(), Y = AxisLayout.Fill(), BindingContext = program.Main };
                root.Place(canvas.Owner);
                host.Step();
            });
            root!.Destroy();
            return time;
        }

        TimeSpan BuildAvatar()
        {
            var updater = character.Show();
            var time = Report.Time(character.Settle);
            updater.Owner.Destroy();
            // Carries out the removal now, so that it does not fall into the step that BuildRoot
            // times next.
            host.Step();
            return time;
        }
    }

    [Measure("root-view sky")]
    private static void Sky(Report report)
    {
        using var program = RunningProgram.AtHome();
        program.Main.HomeStudioActionButtonTutorial.CompleteTutorial();
        var sky = program.Model.previewCameraController.Owner.GetComponent<PreviewBackdrop>()!;
        // No limit is given here, unlike in the ratio for the root view.
        report.RatioOfTimes("a frame of Home / on a flat colour", null, () => Frame(withSky: true), () => Frame(withSky: false));

        TimeSpan Frame(bool withSky)
        {
            // The switch is made before the clock starts, and only the drawing is timed.
            sky.Enabled = withSky;
            return Report.Time(() => program.Host.Draw());
        }
    }
}
