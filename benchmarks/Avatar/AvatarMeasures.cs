using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using static System.FormattableString;

namespace Kelvo.Bench.Avatar;

/// <summary>What it costs to show an edit on the starter character, and to keep it standing.</summary>
internal static class AvatarMeasures
{
    [Measure("avatar-pass")]
    private static void Passes(Report report)
    {
        using var host = new TestHost();
        using var character = new StarterCharacter(host);
        using var avatar = NewAvatar();
        var turn = 0;

        // The report's own warm-up goes into a handful of first builds, too few passes for the runtime to optimise them.
        for (var i = 0; i < 2000; i++)
            Edit(() => character.SetLegLength(i / 2 % 2));

        // So short a pass mostly waits for memory when another avatar's build has just emptied the processor's caches.
        // The limit is on passes in a row, as a drag brings them; the single cold one is shown beside it.
        report.RatioOfTimes("nothing changed, mean of 20 / first build", 1.0 / 100, () => Unchanged(20), FirstBuild, 11);
        report.RatioOfTimes("nothing changed, one cold pass / first build", null, () => Unchanged(1), FirstBuild, 11);
        Compare("one slider move", 1.0 / 20, () => character.SetLegLength(turn++ % 10 / 10f));
        var tops = InTurn("Tops/2", "Tops/3");
        var hair = InTurn("HairSet/princess", "HairSet/Default");
        var face = InTurn("FaceSet/Cool", "FaceSet/Default");
        Compare("new tops", 1.0 / 4, tops);
        Compare("all new hair", 1.0 / 2, hair);

        // On a software rasteriser the longest is the drawing of one layer of the face; a step cannot be smaller than that.
        report.RatioOfTimes("longest step of tops, hair, face / first build", 1.0 / 4, LongestStep, FirstBuild, 11);

        LiveAvatar NewAvatar() => new(character.Context, KelvoCoreShaderLibrary.Create(), new SceneObject("Origin"));

        Action InTurn(params string[] presets)
        {
            var worn = 0;
            return () => character.Wear(presets[worn++ % presets.Length]);
        }

        void Compare(string what, double limit, Action edit) =>
            report.RatioOfTimes($"{what} / first build", limit, () => Edit(edit).Total, FirstBuild, 11);

        TimeSpan Unchanged(int passes) =>
            TimeSpan.FromTicks(Enumerable.Range(0, passes)
                .Sum(_ => Edit(character.Context.MarkNeedsUpdate).Total.Ticks) / passes);

        TimeSpan LongestStep() => new[] { tops, hair, face }.Max(edit => Edit(edit).LongestStep);

        TimeSpan FirstBuild()
        {
            using var fresh = NewAvatar();
            return UpdatePass.Time(host, fresh).Total;
        }

        (TimeSpan Total, TimeSpan LongestStep) Edit(Action edit)
        {
            edit();
            host.Step();
            return UpdatePass.Time(host, avatar);
        }
    }

    /// <summary>The whole program at rest on Home, drawn in every frame.</summary>
    [Measure("avatar-idle")]
    private static void Idle(Report report)
    {
        using var program = RunningProgram.AtHome();
        var host = program.Host;
        Draw(120);

        // A collection that is still running in the background would disturb the count of bytes.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Draw(1);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Draw(600);

        // The goal is 0. One frame, some seconds after Home appears, allocates this much; it does not recur.
        report.Count(
            "allocated in 600 drawn frames under a page", GC.GetAllocatedBytesForCurrentThread() - allocated, 144, "bytes");
        report.Note(
            "a frame without drawing", Invariant($"{Report.Time(() => host.Step(6000)).TotalMilliseconds / 6000,9:F3} ms"));
        Gallery.Keep(host.Draw(), "measures/avatar-idle");

        void Draw(int frames)
        {
            for (var i = 0; i < frames; i++)
                host.StepAndDraw();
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

        var textures = new HashSet<EngineObject>();
        var meshes = new HashSet<EngineObject>();
        var before = Edit(WarmUpEdits);
        var after = Edit(1000);
        report.Count("textures gained in 1,000 edits", after.Textures - before.Textures, 0, "");
        report.Count("GPU textures gained in 1,000 edits", after.OnGpu - before.OnGpu, 0, "");
        report.Count("meshes gained in 1,000 edits", after.Meshes - before.Meshes, 0, "");
        report.Count("memory gained in 1,000 edits", (after.Bytes - before.Bytes) / 1024, 1024, "KiB");

        // The edits repeat after ten, so that the character ends as it began.
        (int Textures, int OnGpu, int Meshes, long Bytes) Edit(int count)
        {
            for (var i = 0; i < count; i++)
            {
                var isOdd = i / 5 % 2 == 1;
                switch (i % 5)
                {
                    case 0: character.SetLegLength(isOdd ? 1 : 0); break;
                    case 1: character.Wear(isOdd ? "Tops/2" : "Tops/3"); break;
                    case 2: character.Wear(isOdd ? "HairFront/002" : "HairFront/003"); break;
                    case 3: character.Wear(isOdd ? "Eyebrow/Bold" : "Eyebrow/Thin"); break;
                    default:
                        character.Context.SetHairSetColor(isOdd ? Color.White : Color.Black, Color.Black, Color.White);
                        break;
                }

                character.Settle();
                var parts = updater.ModelOrigin!.GetComponentsInTree<Renderer>();
                meshes.UnionWith(parts.Select(part => part.Mesh!));
                textures.UnionWith(parts.SelectMany(part => part.Materials).SelectMany(material => material!.Textures.Values)
                    .Select(slot => slot.Texture).OfType<GpuTexture>());
                meshes.RemoveWhere(mesh => !mesh.IsAlive);
                textures.RemoveWhere(texture => !texture.IsAlive);
            }

            host.ClearLog();

            // Images and intermediate layers are in no material, so only the GPU knows of them.
            var onGpu = Enumerable.Range(1, 100_000).Count(name => Gpu.Api.IsTexture((uint)name));
            return (textures.Count, onGpu, meshes.Count, GC.GetTotalMemory(forceFullCollection: true));
        }
    }
}
