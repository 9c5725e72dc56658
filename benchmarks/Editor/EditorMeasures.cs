/*
 * Times the editor's sliders and category pages against passes of a second avatar, and counts what
 * repeated editing leaves behind. In Cost the program's own frames are set against Pass, which
 * edits a StarterCharacter and times the update of its LiveAvatar on the same host. Life plays
 * rounds of edits from Home and compares textures, scene objects and heap after 10 rounds with
 * those after 200. OpenEditor and WaitForThumbnails also serve the measures of delay.
 */
using Kelvo.Bench.Avatar;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;

namespace Kelvo.Bench.Editor;

/// <summary>What the editor's screens cost beyond the avatar's own passes, and what they leave behind.</summary>
internal static class EditorMeasures
{
    /// <summary>
    /// Both the number of samples behind a mean and the scale of the leg length in SliderPass, so a
    /// slider drag and its floor make equally many edits.
    /// </summary>
    private const int MovesInADrag = 20;

    [Measure("editor-cost")]
    private static void Cost(Report report)
    {
        using var program = OpenEditor();
        var host = program.Host;

        // The floors are passes of a second avatar, which is out of play while the program's own frames are timed.
        using var character = new StarterCharacter(host);
        var origin = new SceneObject("Floor");
        using var avatar = new LiveAvatar(character.Context, KelvoCoreShaderLibrary.Create(), origin);
        // Counts the calls of Tops, so that each one puts on the other of two garments and has
        // something to rebuild.
        var turn = 0;
        // An empty edit gets the second avatar's first pass out of the way, and leaves its origin
        // inactive before the program's frames are timed.
        Pass(() => { });

        program.Click("Body");
        program.Click(program.CategoryCell("Leg"));
        var knob = program.FindAll("Knob")[0].WorldArea.Center;
        host.MouseDown(knob);
        // Warms up both sides: 50 rounds of 20 make 1000 drag frames and 1000 passes, whose times
        // are dropped. The button stays down from here until the ratio has been taken.
        for (var i = 0; i < 50; i++)
            _ = (DragFrame(), SliderPass());

        report.RatioOfTimes("a frame of a slider drag / its pass alone", 3, DragFrame, SliderPass);
        host.MouseUp(knob);

        program.Click("Hair");
        report.RatioOfTimes("another category, all thumbnails / pass for tops", 1, () => Change("HairFront", "HairBack"), Tops);
        program.Click("Face");
        report.RatioOfTimes("seven sliders / pass for tops", 1, () => Change("Eyelash", "EyeSurrounding"), Tops);
        report.RatioOfTimes("irises, all thumbnails / pass for tops", 1, () => Change("EyeSurrounding", "EyeballSet"), Tops);

        // The pointer goes from 5 to 100 units right of the knob's first position, and the next
        // call jumps back to 5, so every event moves it.
        TimeSpan DragFrame() => Mean(move => Report.Time(() => host.Do(new MouseMoved(knob + new Vector2(5 + move * 5, 0)))));

        // Leg lengths run from 0.05 to 1 in steps of 0.05; adding 1 makes the last one exactly 1.
        TimeSpan SliderPass() => Mean(move => Pass(() => character.SetLegLength((move + 1f) / MovesInADrag)));

        TimeSpan Tops() => Pass(() => character.Wear(turn++ % 2 == 0 ? "Tops/2" : "Tops/3"));

        // The edit is made before the clock starts. The origin is active only during the pass,
        // which keeps this avatar out of the program's frames.
        TimeSpan Pass(Action edit)
        {
            edit();
            origin.IsActive = true;
            var time = UpdatePass.Time(host, avatar).Total;
            origin.IsActive = false;
            return time;
        }

        // From the release of the button until the last thumbnail is there; the frames that wait for them count too.
        TimeSpan Change(string from, string to)
        {
            // The old category has to be complete first, or its outstanding thumbnails would be
            // charged to the new one. The press, too, comes before the timing.
            program.Click(program.CategoryCell(from));
            WaitForThumbnails(program);
            var point = program.CategoryCell(to).WorldArea.Center;
            host.MouseDown(point);
            return Report.Time(() =>
            {
                host.MouseUp(point);
                WaitForThumbnails(program);
            });
        }
    }

    [Measure("editor-life")]
    private static void Life(Report report)
    {
        using var program = RunningProgram.AtHome();
        var host = program.Host;
        host.Resize(420, 750);
        program.ClearHome();

        // The first 10 rounds fill whatever is kept on purpose and serve as the base; 190 more
        // make 200. Both counts are multiples of ten, so both end with a saved preset 0.
        var before = Rounds(10);
        var after = Rounds(190);
        report.Count("GPU textures gained from round 10 to 200", after.Textures - before.Textures, 0, "");
        report.Count("scene objects gained from round 10 to 200", after.Objects - before.Objects, 0, "");
        // The heap may grow by a twentieth of its size after round 10: from 100 MiB, that allows
        // 5120 KiB.
        report.Count("heap gained from round 10 to 200", (after.Bytes - before.Bytes) / 1024, before.Bytes / 20 / 1024, "KiB");

        // Every fifth round is saved. Each of those changes hair and tops back, so that ten rounds end as they began.
        (int Textures, int Objects, long Bytes) Rounds(int count)
        {
            for (var round = 1; round <= count; round++)
            {
                var isSaved = round % 5 == 0;
                // Rounds 1 to 4 of each five try presets 3, 4, 2 and 3 and are cancelled. Round 5
                // saves preset 1 and round 10 saves preset 0, so a save differs from the one
                // before it.
                var preset = isSaved ? round / 5 % 2 : 2 + round % 5 % 3;
                program.Click("Home/ModelEditor");
                EditFigure(preset);
                Leave(isSaved);
                program.Click("Home/ClothingEditor");
                Wear("Tops", preset);
                Leave(isSaved);
            }

            host.StepAndDraw();
            // The log is emptied before the collection, so that what it held can be freed and does
            // not count as growth.
            host.ClearLog();
            GC.Collect();
            GC.WaitForPendingFinalizers();
            host.Step();
            // Textures are found by asking for each name from 1 to 100,000; one with a higher name
            // would not be counted.
            return (
                Enumerable.Range(1, 100_000).Count(name => Gpu.Api.IsTexture((uint)name)),
                Scene.All.SelectMany(scene => scene.Roots).Sum(CountTree),
                GC.GetTotalMemory(forceFullCollection: true));
        }

        // The slider's change is undone and the colour picker cancelled, which leaves the hair
        // preset for Leave to confirm or drop.
        void EditFigure(int preset)
        {
            program.Click("Body");
            var knob = program.Find("Knob").WorldArea.Center;
            host.Drag(knob, knob + new Vector2(40, 0), frames: 3);
            program.Click("Undo");
            program.Click("Hair");
            Wear("HairSet", preset);
            program.Click("ColorAddItemCellTransform");
            host.Drag(program.PointIn("Hue", new(0.5f, 0.2f)), program.PointIn("Hue", new(0.5f, 0.7f)), frames: 3);
            host.StepAndDraw();
            program.Click("Cancel");
        }

        void Wear(string category, int preset)
        {
            program.Click(program.CategoryCell(category));
            WaitForThumbnails(program);
            program.Click(program.Reveal(program.Presets[preset].Cell));
            host.StepAndDraw();
        }

        void Leave(bool isSaved)
        {
            program.Click(isSaved ? "Confirm" : "Cancel");
            // The question whether to drop the edits is answered only if it has come up; otherwise
            // there is no such button to click.
            if (program.Main.ActiveModelEditionsCancellation)
                program.Click("ModelEditionsCancellation/Confirm");
        }

        // Counts the object itself and all its descendants: a root with two childless children
        // gives 3.
        static int CountTree(SceneObject root) => 1 + root.Children.Sum(CountTree);
    }

    /// <summary>A new female character in a tall window.</summary>
    internal static RunningProgram OpenEditor()
    {
        // The caller owns the program and has to dispose of it.
        var program = new RunningProgram();
        program.Host.Resize(420, 750);
        program.SignIn();
        program.BeginCharacter();
        return program;
    }

    /// <summary>
    /// The category must be open already, as the list of presets is read once. An empty list counts
    /// as complete at once.
    /// </summary>
    internal static void WaitForThumbnails(RunningProgram program)
    {
        var presets = program.Presets;
        program.Host.StepUntil(() => presets.TrueForAll(preset => preset.Option.Preview is not null));
    }

    private static TimeSpan Mean(Func<int, TimeSpan> move) =>
        TimeSpan.FromTicks(Enumerable.Range(0, MovesInADrag).Sum(index => move(index).Ticks) / MovesInADrag);
}
