/*
 * Plays the messages of a remote owner into a NetworkTransform and measures whether the copy moves
 * at an even pace with a bounded delay. Run prepares the whole queue beforehand, a listener on
 * FrameLoop.Network hands over each message once its arrival time has come, and the test compares
 * position with real time, frame by frame.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Network;

public sealed class NetworkTransformTests
{
    private const double Speed = 5;

    /// <param name="hitch">How long every fortieth frame of the viewer takes, if not as long as the others.</param>
    [Theory]
    [InlineData(60, 60, 0.08, null)]
    [InlineData(60, 144, 0.02, null)]
    [InlineData(144, 23, 0.05, null)]
    [InlineData(60, 12, 0.05, null)]
    [InlineData(60, 7, 0.02, null)]
    [InlineData(12, 60, 0.02, null)]
    [InlineData(3, 60, 0.02, null)]
    [InlineData(3, 4, 0.02, null)]
    [InlineData(60, 60, 0.02, 0.3f)]
    [InlineData(60, 60, 0.02, 0.8f)]
    public void A_copy_runs_evenly_however_fast_both_sides_draw_and_however_unevenly_its_poses_come(
        int ownersRate, int viewersRate, double jitter, float? hitch)
    {
        using var host = new TestHost();
        var copy = new SceneObject("Copy").AddComponent<NetworkTransform>();
        var messages = Run(ownersRate, jitter);
        FrameLoop.Network.AddListener(() =>
        {
            while (messages.Peek().Arrival <= Time.RealNow)
                copy.ReadState(new ValueReader().Open(messages.Dequeue().State));
        });

        var speeds = new List<double>();
        var lags = new List<double>();
        while (Time.RealNow < 20)
        {
            var before = copy.Transform.Position.X;
            host.Step(seconds: (Time.Frame % 40 == 39 ? hitch : null) ?? 1f / viewersRate);
            if (Time.RealNow < 8)
                continue;

            speeds.Add((copy.Transform.Position.X - before) / Time.RealDelta / Speed);
            lags.Add(Time.RealNow - copy.Transform.Position.X / Speed);
        }

        Assert.All(speeds, speed => Assert.InRange(speed, 0.89, 1.11));
        // At 60 and 60 frames a second the lag may reach 0.2 + 0.1 + 0.008 = 0.308 s. At 3 and 4
        // it may reach 0.2 + 0.333 + 0.125 = 0.658 s, as the owner then sends only every third of
        // a second.
        Assert.InRange(lags.Max(), 0.2, 0.2 + Math.Max(0.1, 1.0 / ownersRate) + 0.5 / viewersRate);
    }

    /// <summary>What a running owner sends: a state in the first frame of each tenth of a second.</summary>
    private static Queue<(double Arrival, byte[] State)> Run(int framesPerSecond, double jitter)
    {
        var messages = new Queue<(double, byte[])>();
        var random = new Random(1);
        var state = new ValueWriter();
        // At 60 frames a second this keeps frames 0, 6, 12 and so on; at 3 it keeps them all. The
        // 25 seconds outlast the 20 that are played, so Peek never meets an empty queue.
        foreach (var frame in Enumerable.Range(0, 25 * framesPerSecond).DistinctBy(frame => frame * 10 / framesPerSecond))
        {
            var milliseconds = frame * 1000 / framesPerSecond;
            // The owner's clock is 70 seconds ahead of the viewer's, so the copy cannot compare
            // the two directly.
            state.Write(70_000 + milliseconds);
            state.WritePose(Vector3.UnitX * (float)(Speed * milliseconds / 1000), Quaternion.Identity);
            messages.Enqueue((milliseconds / 1000.0 + random.NextDouble() * jitter, state.Finish()));
        }

        return messages;
    }
}
