/*
 * Checks the order of component callbacks and what survives when objects are destroyed, fail or
 * change scenes. Small components at the end turn callbacks into entries in a list or into an
 * action given by the test, and the host is stepped frame by frame to trigger them.
 */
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

        // Activation calls both callbacks at once, without waiting for a frame; starting is left
        // to the next step.
        thing.IsActive = true;
        Assert.Equal(["created", "enabled"], calls);

        // Destroy only marks the object: the next frame still starts and updates it, and takes it
        // down after the late update. The second step shows that nothing follows. The reference
        // itself is not null afterwards, which is why OrNull is needed.
        thing.Destroy();
        host.Step(2);
        Assert.Equal(["created", "enabled", "started", "update", "late", "disabled", "destroyed"], calls);
        Assert.Null(thing.OrNull());
    }

    [Fact]
    public void Deactivating_a_parent_disables_what_lies_below_and_starting_happens_only_once()
    {
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent);
        child.AddComponent(new Recorder(calls));
        host.Step();
        // Drops the calls of the first frame, so that a second "created" or "started" would stand
        // out.
        calls.Clear();

        parent.IsActive = false;
        host.Step();
        parent.IsActive = true;
        host.Step();

        Assert.Equal(["disabled", "enabled", "update", "late"], calls);
        Assert.True(child.IsActive);
    }

    [Fact]
    public void A_callback_that_throws_or_destroys_stops_neither_the_frame_nor_its_neighbours()
    {
        // The victim exists first but gets its component after the killer's, so it is destroyed in
        // the same frame before its turn comes and must not be called any more.
        var victim = new SceneObject("Victim");
        new SceneObject("Thrower").AddComponent(new OnEveryFrame(() => throw new InvalidOperationException("Broken")));
        new SceneObject("Killer").AddComponent(new OnEveryFrame(victim.DestroyNow));
        victim.AddComponent(new OnEveryFrame(() => calls.Add("victim")));
        new SceneObject("Bystander").AddComponent(new OnEveryFrame(() => calls.Add("bystander")));

        host.Step();

        Assert.Equal(["bystander"], calls);
        Assert.Equal("Broken", Assert.Single(host.Errors).Text);
    }

    [Fact]
    public void News_reaches_everyone_although_a_listener_destroys_itself_or_its_object()
    {
        var root = new SceneObject("Root");
        // Both removals change a list while the news is passing through it: here the root's
        // components, and below its children. A plain loop over either could skip the neighbour or
        // fail.
        root.AddComponent(new OnFocus(self => self.DestroyNow()));
        root.AddComponent(new OnFocus(_ => calls.Add("next component")));
        new SceneObject("First", root).AddComponent(new OnFocus(self => self.Owner.DestroyNow()));
        new SceneObject("Second", root).AddComponent(new OnFocus(_ => calls.Add("next child")));

        host.SetFocus(false);

        Assert.Equal(["next component", "next child"], calls);
    }

    [Fact]
    public void A_copy_that_fails_leaves_nothing_in_the_scene()
    {
        var original = new SceneObject("Original");
        original.AddComponent(new Recorder(calls));

        // Recorder has no constructor without parameters, so the copy breaks off when it comes to
        // this component.
        Assert.Throws<MissingMethodException>(() => original.Clone());
        Assert.Equal([original], Scene.Main.Roots);
    }

    [Fact]
    public void Unloading_a_scene_takes_its_roots_but_not_one_that_has_moved_out()
    {
        // New objects go into the active scene, so Ground and Guest start out as roots of World.
        // Floor goes down with its parent, and the active scene falls back to Main.
        var world = Scene.Active = Scene.Open("World");
        var floor = new SceneObject("Floor", new SceneObject("Ground"));
        var guest = new SceneObject("Guest");
        guest.MoveTo(Scene.Main);
        Assert.Same(floor, Scene.Find("/Ground/Floor"));

        world.Unload();

        Assert.False(floor.IsAlive);
        Assert.Same(guest, Scene.Find("Guest"));
        Assert.Same(Scene.Main, Scene.Active);
    }

    private sealed class OnEveryFrame(Action action) : Component, IUpdate
    {
        public void Update() => action();
    }

    /// <summary>
    /// Hands itself to the action, so that a test can destroy the component or its owner from
    /// within the callback.
    /// </summary>
    private sealed class OnFocus(Action<Component> action) : Component
    {
        protected internal override void OnFocusChanged(bool hasFocus) => action(this);
    }

    /// <summary>
    /// Writes into the list of the test, which thus sees the calls of several callbacks in one
    /// order.
    /// </summary>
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
