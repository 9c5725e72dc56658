using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Physics;

/// <summary>An empty scene whose frames are physics steps; an error left in the log fails the test.</summary>
public abstract class PhysicsTest : IDisposable
{
    protected TestHost Host { get; } = new();

    public void Dispose()
    {
        var errors = Host.Errors;
        Host.Dispose();
        Assert.Empty(errors);
    }

    /// <summary>A hair more than a step, so that rounding never leaves a frame without one.</summary>
    protected void Step(int steps = 1) => Host.Step(steps, Time.PhysicsStep + 1e-8f);
}
