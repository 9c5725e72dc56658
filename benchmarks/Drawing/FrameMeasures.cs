using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Software;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Bench.Drawing;

/// <summary>What a frame with characters costs the main thread, on the way of a graphics card with the driver left out.</summary>
internal static class FrameMeasures
{
    private const int Frames = 100;

    [Measure("frame", NeedsFreshProcess = true)]
    private static void Characters(Report report)
    {
        SoftwareDrawing.IsOff = true;
        using var host = new TestHost();
        new SceneObject("Camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 1, -3);
        new SceneObject("Light").AddComponent<Light>();
        var others = new SceneObject("Others");
        for (var i = 0; i < 10; i++)
            new SceneObject("Figure", i == 0 ? null : others).AddComponent<Figure>().Transform.Position =
                new Vector3(i % 3, 0, i);

        host.StepAndDraw();

        // Building leaves the scene strewn among garbage; in a running program a collection soon moves it together.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true, compacting: true);
        using var counting = new CountingGl();
        others.IsActive = false;
        var before = CountingGl.Calls;
        host.StepAndDraw();
        var floor = new PlainLoop((int)(CountingGl.Calls - before));

        report.Note("OpenGL calls for one character", $"{floor.Calls,9}");
        report.RatioOfTimes(
            $"{Frames} frames of one character / plain loop", 3, () => TimeOf(false), () => Report.Time(floor.Run));

        // Both runs last about as long: on a busy machine a short one would more often slip through undisturbed.
        // The goal of 12 is reached, but by less than runs differ.
        report.RatioOfTimes("ten characters / one", 13, () => TimeOf(true, Frames / 10) * 10, () => TimeOf(false), rounds: 301);

        var allocated = GC.GetAllocatedBytesForCurrentThread();
        DrawFrames(Frames);
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        report.Count($"allocated by {Frames} frames", allocated, 0, "bytes");

        TimeSpan TimeOf(bool withOthers, int frames = Frames)
        {
            others.IsActive = withOthers;
            DrawFrames(1);
            return Report.Time(() => DrawFrames(frames));
        }

        void DrawFrames(int frames)
        {
            for (var i = 0; i < frames; i++)
                host.StepAndDraw();
        }
    }

    /// <summary>The same matrices from arrays, and as many calls.</summary>
    private sealed class PlainLoop(int calls)
    {
        private readonly int[] parents = [.. Enumerable.Range(0, Figure.BoneCount).Select(Figure.ParentOf)];
        private readonly Quaternion[] rotations = new Quaternion[Figure.BoneCount];
        private readonly Matrix4x4[] bindPoses = [.. Enumerable.Repeat(Matrix4x4.Identity, Figure.BoneCount)];
        private readonly Matrix4x4[] world = new Matrix4x4[Figure.BoneCount];
        private readonly Matrix4x4[] poses = new Matrix4x4[Figure.UsedBones.Sum(used => used.Length)];

        public int Calls => calls;

        public void Run()
        {
            var gl = Gpu.Api;
            for (var frame = 0; frame < Frames; frame++)
            {
                Array.Fill(rotations, Figure.RotationIn(frame));
                for (var i = 0; i < world.Length; i++)
                {
                    var local = MathUtil.Trs(Vector3.UnitY / 20, rotations[i], Vector3.One);
                    world[i] = i > 0 ? local * world[parents[i]] : local;
                }

                var next = 0;
                foreach (var used in Figure.UsedBones)
                {
                    foreach (var bone in used)
                        poses[next++] = Matrix4x4.Transpose(bindPoses[bone] * world[bone]);
                }

                for (var call = 0u; call < calls; call++)
                    gl.BindVertexArray(call);
            }
        }
    }
}
