using Kelvo.Engine.Hosting;

namespace Kelvo.Bench.Studio;

/// <summary>What the frames of a walking player cost with the stage screen up, drawing aside.</summary>
internal static class PlayerMeasures
{
    private const int FramesOfSide = 15;
    private const int Rounds = 10;

    [Measure("player-walk")]
    private static void Walk(Report report)
    {
        using var program = RunningProgram.AtHome();
        foreach (var stage in new[] { RunningProgram.Atelier, RunningProgram.TutorialWorld, RunningProgram.AR })
        {
            program.EnterStage(stage);
            WalkRoundSquare(program);

            // A collection that is still running in the background would disturb the count of bytes.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            var (bytes, metres) = WalkRoundSquare(program);
            if (metres < Rounds)
                throw new InvalidOperationException($"The player has walked only {metres} m in {stage}.");

            report.Count($"allocated in {4 * FramesOfSide * Rounds} frames, {stage}", bytes, 0, "bytes");
            program.LeaveStage();
        }
    }

    /// <summary>The frames in which a key changes count too; making its event does not.</summary>
    private static (long Bytes, float Metres) WalkRoundSquare(RunningProgram program)
    {
        Key[] sides = [Key.W, Key.D, Key.S, Key.A];
        var player = program.Avatar.Parent!.Transform;
        var bytes = 0L;
        var metres = 0f;
        for (var side = 0; side < 4 * Rounds; side++)
        {
            program.Host.Send(new KeyChanged(sides[(side + 3) % 4], false), new KeyChanged(sides[side % 4], true));
            var start = player.Position;
            bytes -= GC.GetAllocatedBytesForCurrentThread();
            program.Host.Step(FramesOfSide);
            bytes += GC.GetAllocatedBytesForCurrentThread();
            metres += Vector3.Distance(start, player.Position);
        }

        return (bytes, metres);
    }
}
