using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Scenes;

public sealed class SceneLifeTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly List<string> calls = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_component_is_created_at_the_first_activation_and_destroyed_after_the_late_updates()
    {
        var thing = new SceneObject("Thing", active: false);
        thing.AddComponent(new Recorder(calls));
        host.Step();
        Assert.Empty(calls);

        thing.IsActive = true;
        Assert.Equal(["created", "enabled"], calls);

        thing.Destroy();
        host.Step(2);
        Assert.Equal(["created", "enabled", "started", "update", "late", "disabled", "destroyed"], calls);
        Assert.Null(thing.OrNull());
    }

    private sealed class Recorder(List<string> calls) : Component, IUpdate, ILateUpdate
    {
        public void Update() => calls.Add("update");
        public void LateUpdate() => calls.Add("late");
        protected override void OnCreated() => calls.Add("created");
        protected override void OnEnabled() => calls.Add("enabled");
        protected override void OnStarted() => calls.Add("started");
        protected override void OnDisabled() => calls.Add("disabled");
        protected override void OnDestroyed() => calls.Add("destroyed");
    }
}
