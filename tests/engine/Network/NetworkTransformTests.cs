using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Network;

public sealed class NetworkTransformTests
{
    [Fact]
    public void A_copy_walks_evenly_though_its_poses_come_unevenly()
    {
        using var host = new TestHost();
        var copy = new SceneObject("Copy").AddComponent<NetworkTransform>();
        var state = new ValueWriter();
        int[] framesLate = [0, 4, 1, 5, 0, 2];
        var steps = new List<float>();
        for (int frame = 0, sent = 0; frame < 300; frame++)
        {
            if (frame == sent * 6 + framesLate[sent % framesLate.Length])
            {
                state.Write(70_000 + sent * 100);
                state.WritePose(Vector3.UnitX * sent++ * 0.3f, Quaternion.Identity);
                copy.ReadState(new ValueReader().Open(state.Finish()));
            }

            var before = copy.Transform.Position.X;
            host.Step();
            steps.Add(copy.Transform.Position.X - before);
        }

        Assert.All(steps[30..], step => Assert.InRange(step, 0.045f, 0.055f));
    }
}
