/*
 * Counts what Home costs while nothing happens: allocated bytes, layout visits, calls per frame
 * and running tasks. Rest notes the calls and tasks at Home, lets VisitEverything open the other
 * screens, both editors and the overlays, returns and counts again. Bytes and visits are then
 * taken over 600 more drawn frames. The tutorial is completed before the first count, so that both
 * counts are made in the same state.
 */
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;
using Kelvo.Main;

namespace Kelvo.Bench.Interface;

/// <summary>What Home does at rest, once all other screens and overlays have been made and hidden again.</summary>
internal static class HomeMeasures
{
    private const int Frames = 600;

    [Measure("home-rest")]
    private static void Rest(Report report)
    {
        using var program = RunningProgram.AtHome();
        var host = program.Host;
        var main = program.Main;
        main.HomeStudioActionButtonTutorial.CompleteTutorial();
        ReturnHome();
        // The base is taken at Home itself, so the later differences hold only what the visits
        // added: 40 members now and 43 afterwards are reported as 3.
        var components = Phases.MemberCount;
        var tasks = FrameTasks.Count;

        VisitEverything(program);
        ReturnHome();

        // A collection that is still running in the background would disturb the count of bytes.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // One frame is drawn before the counters are read, so that anything the collection leaves
        // for the next frame stays out of them.
        Draw(1);
        var visits = UILayout.Visits;
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Draw(Frames);
        // The difference is taken before the reports, whose texts allocate as well. It covers this
        // thread alone.
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        report.Count($"allocated in {Frames} drawn frames", allocated, 0, "bytes");
        report.Count($"laid out in {Frames} drawn frames", UILayout.Visits - visits, 0, "visits");
        report.Count($"calls a frame for hidden screens (Home: {components})", Phases.MemberCount - components, 0, "");
        report.Count($"tasks that run for hidden screens (Home: {tasks})", FrameTasks.Count - tasks, 0, "");

        // The character's greeting has to end, and its idle motion to be drawn once.
        void ReturnHome()
        {
            main.ReturnToHome();
            program.Settle();
            Draw(Frames);
        }

        void Draw(int frames)
        {
            for (var i = 0; i < frames; i++)
                host.StepAndDraw();
        }
    }

    private static void VisitEverything(RunningProgram program)
    {
        var main = program.Main;
        // The accounts are visited from the welcome screen, before SignIn; the screens after it
        // are visited signed in.
        main.ReturnToWelcome();
        program.Settle();
        Visit(Mode.Accounts);
        program.SignIn();
        Visit(
            Mode.CharacterSelection, Mode.CharacterTypeSelection, Mode.ModelSelection, Mode.Settings, Mode.Quality, Mode.About,
            Mode.Licenses, Mode.Announcement, Mode.ShareVRMUpload);
        // Show settles the program before ModelEditor is used, and cancelling closes one editor's
        // edits before the next editor opens.
        foreach (var openEditor in new[] { main.EditSelectedModel, main.EditSelectedClothing })
        {
            openEditor();
            Show();
            Visit(Mode.ModelConfiguration, Mode.EyeColorSetCollectionConfiguration, Mode.ColorPicker);
            main.ModelEditor!.CancelEditions();
        }

        // The values come in ascending order, so reversing them leaves the lowest one set after
        // the loop.
        foreach (var overlay in Enum.GetValues<Overlay>().Reverse())
        {
            main.ActiveOverlay = overlay;
            Show();
        }

        main.Toast.ShowAndForget("Copied");

        void Visit(params Mode[] screens)
        {
            foreach (var screen in screens)
            {
                // Each screen is popped before the next is pushed, so all of them lie on the same
                // mode and none piles up.
                main.PushMode(screen);
                Show();
                main.PopMode();
            }
        }

        void Show()
        {
            program.Settle();
            program.Host.StepAndDraw();
        }
    }
}
