/*
 * Measures what edits to the starter character cost and what they leave behind. Passes drives the
 * update coroutine of its own avatar by hand and compares the steps after an edit with those of a
 * first build. Life shows the character in the host instead, counts what idle frames allocate, and
 * then looks for textures, meshes and memory that pile up over many edits. In both, one character
 * keeps its state from edit to edit, so the order of the edits matters.
 */
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Tests.Avatar;
using static System.FormattableString;

namespace Kelvo.Bench;

/// <summary>What it costs to show an edit on the starter character, and to keep it standing.</summary>
internal static class AvatarMeasures
{
    private static readonly AnimatorController Controller = AnimatorController.Load("KelvoCoreF00AnimatorController");

    [Measure("avatar-pass")]
    private static void Passes(Report report)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        using var avatar = NewAvatar();
        // Both are shared by all comparisons below: turn keeps counting from one to the next, and
        // longestStep is the maximum over all their edits.
        var (longestStep, turn) = (TimeSpan.Zero, 0);
        // Builds the avatar once, so that the edits below start from a finished one. The times are
        // dropped, which keeps this build out of the longest step.
        Pass(avatar);

        Compare("nothing changed", 1.0 / 100, character.Context.MarkNeedsUpdate);
        // Goes through 0, 0.1 and so on to 0.9 and starts again, so that two calls in a row never
        // set the same length; turn 23 gives 0.3.
        Compare("one slider move", 1.0 / 20, () => character.SetLegLength(turn++ % 10 / 10f));
        Compare("new tops", 1.0 / 4, () => character.Wear(turn++ % 2 == 0 ? "Tops/2" : "Tops/3"));
        Compare("all new hair", 1.0 / 2, () => character.Wear(turn++ % 2 == 0 ? "HairSet/princess" : "HairSet/Default"));
        report.Note("longest step after the first build", Invariant($"{longestStep.TotalMilliseconds,9:F3} ms"));

        LiveAvatar NewAvatar() => new(character.Context, KelvoCoreShaderLibrary.Create(), new SceneObject("Origin"));

        void Compare(string what, double limit, Action edit) =>
            report.RatioOfTimes($"{what} / first build", limit, () => Edit(edit), FirstBuild, 11);

        TimeSpan FirstBuild()
        {
            using var fresh = NewAvatar();
            return Pass(fresh).Aggregate((sum, step) => sum + step);
        }

        // Neither the edit itself nor the five frames after the first pass are timed. If new
        // textures have turned up by then, a second pass is needed to show them, and its steps
        // count towards the same edit.
        TimeSpan Edit(Action edit)
        {
            edit();
            var steps = Pass(avatar);
            host.Step(5);
            if (avatar.HasNewTextures)
                steps.AddRange(Pass(avatar));

            longestStep = steps.Append(longestStep).Max();
            return steps.Aggregate((sum, step) => sum + step);
        }

        // Only MoveNext is timed; the frame that a non-null yield asks for is not. The last call,
        // which returns false, is timed as well, so the list is never empty and the sums above can
        // do without a seed.
        List<TimeSpan> Pass(LiveAvatar updated)
        {
            var (steps, times) = (updated.Update(() => Controller, () => { }), new List<TimeSpan>());
            for (var goesOn = true; goesOn;)
            {
                times.Add(Report.Time(() => goesOn = steps.MoveNext()));
                if (goesOn && steps.Current is not null)
                    host.Step();
            }

            return times;
        }
    }

    [Measure("avatar-life")]
    private static void Life(Report report)
    {
        const int WarmUpEdits = 20;
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        var updater = character.Show();
        character.Settle();

        // Lets the first frames do their one-time work before the count starts. The counter covers
        // this thread alone.
        host.Step(60);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        host.Step(600);
        report.Count("allocated in 600 frames of breathing", GC.GetAllocatedBytesForCurrentThread() - allocated, 0, "bytes");
        report.Note("pose, springs and skeleton report",
            Invariant($"{Report.Time(() => host.Step(6000)).TotalMilliseconds / 6000,9:F3} ms a frame"));

        // These hold every object seen on the character that is still alive, even after a renderer
        // has let go of it. A texture or mesh that is replaced but not destroyed therefore stays
        // in the count.
        var (textures, meshes) = (new HashSet<EngineObject>(), new HashSet<EngineObject>());
        // Both counts are multiples of ten, so that the two snapshots show the character in the
        // same state and differ only by what was left behind.
        var before = Edit(WarmUpEdits);
        var after = Edit(1000);
        report.Count("textures gained in 1,000 edits", after.Textures - before.Textures, 0, "");
        report.Count("meshes gained in 1,000 edits", after.Meshes - before.Meshes, 0, "");
        report.Count("memory gained in 1,000 edits", (after.Bytes - before.Bytes) / 1024, 1024, "KiB");

        // The edits repeat after ten, so that the character ends as it began.
        (int Textures, int Meshes, long Bytes) Edit(int count)
        {
            for (var i = 0; i < count; i++)
            {
                // Five edits use the first set of values, the next five the second: i = 7 gives 7
                // / 5 = 1, so odd, and 7 % 5 = 2, so the front hair becomes 002.
                var isOdd = i / 5 % 2 == 1;
                switch (i % 5)
                {
                    case 0: character.SetLegLength(isOdd ? 1 : 0); break;
                    case 1: character.Wear(isOdd ? "Tops/2" : "Tops/3"); break;
                    case 2: character.Wear(isOdd ? "HairFront/002" : "HairFront/003"); break;
                    case 3: character.Wear(isOdd ? "Eyebrow/Bold" : "Eyebrow/Thin"); break;
                    default: character.Context.SetHairSetColor(isOdd ? Color.White : Color.Black, Color.Black, Color.White); break;
                }

                character.Settle();
                var parts = updater.ModelOrigin!.GetComponentsInTree<Renderer>();
                meshes.UnionWith(parts.Select(part => part.Mesh!));
                textures.UnionWith(parts.SelectMany(part => part.Materials).SelectMany(material => material!.Textures.Values)
                    .Select(slot => slot.Texture).OfType<GpuTexture>());
                // Destroyed objects must leave the sets, which would otherwise count them and keep
                // their memory reachable.
                meshes.RemoveWhere(mesh => !mesh.IsAlive);
                textures.RemoveWhere(texture => !texture.IsAlive);
            }

            // Emptied first, so that lines logged during the edits do not count as memory gained.
            host.ClearLog();
            return (textures.Count, meshes.Count, GC.GetTotalMemory(forceFullCollection: true));
        }
    }
}
