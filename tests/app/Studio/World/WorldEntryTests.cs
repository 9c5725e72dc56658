/*
 * Enters and leaves a small world and checks what is told on the way, in which order, and what
 * remains. The tests share the Events list, which notices are added to and WaitFor waits on.
 * Furnish alters the world's setting during an entry, and GetVrm decides when and how the avatar's
 * bytes arrive, so both must be set before BeginEntry. The last test enters fully and then moves
 * the player about.
 */
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

public sealed class WorldEntryTests : SmallWorldTest
{
    [Fact]
    public void A_visit_tells_everybody_in_order_names_a_badly_set_part_and_leaves_nothing_behind()
    {
        var objectsBefore = CountObjects();
        SceneObject hidden = null!;
        Furnish = setting =>
        {
            // Throws when told. It comes first among the world's children, so the notices after it
            // prove that one failure doesn't stop the rest.
            new SceneObject("Broken", setting.Owner).AddComponent(new Receiver(() => throw new InvalidOperationException()));
            // Records the active scene at the moment of the notice: the world's own scene must be
            // active by then.
            setting.Owner.AddComponent(new Receiver(() => Events.Add($"world in {Scene.Active.Name}")));
            new SceneObject("Lamp", setting.Owner).AddComponent(new Receiver(() => Events.Add("lamp")));
            hidden = new SceneObject("Hidden", setting.Owner, active: false);
            hidden.AddComponent(new Receiver(() => Events.Add("hidden")));
            // Added last but expected first, so the order comes from the hierarchy and not from
            // when a receiver was added.
            Controller.Owner.AddComponent(new Receiver(() => Events.Add("root")));
        };
        BeginEntry();
        WaitFor("load");
        // An inactive object is passed over during the entry and told only once it is activated,
        // hence "hidden" after "load".
        hidden.IsActive = true;
        Assert.Equal(["scene", "exported", "root", "world in Small", "lamp", "set up", "load", "hidden"], Events);
        Assert.Contains("WorldSetting/Broken", Assert.Single(App.TakeErrors()).Text);
        Assert.Equal("WorldSession/SceneRoot/PlayerContainer", Player.Owner.Parent!.PathFrom(null));
        Assert.Contains(App.Device.Analytics, entry => $"{entry}" == "Event enter_studio mode=single studio_name=Small");

        var picture = World.ChangeCameraTargetTexture(new Vector2Int(64, 64))!;
        Events.Clear();
        World.Exit();
        // A second call while the first is under way must not bring a second "exit".
        World.Exit();
        WaitFor("exit");
        Host.Step(10);
        Assert.Equal(["exit"], Events);
        Assert.False(picture.IsAlive);
        Assert.False(World.isInteractable);
        Assert.Equal([Scene.Active], Scene.All);
        // One object more than at the start may remain. WorldSession is still found afterwards,
        // but without children.
        Assert.Equal(objectsBefore + 1, CountObjects());
        Assert.Empty(Scene.Find("/WorldSession")!.Children);
    }

    [Fact]
    public void Leaving_at_any_step_of_the_entry_ends_it_there()
    {
        Action? finishExport = null;
        // Holds the export back until the test calls finishExport, so that it can leave before,
        // during or after it.
        GetVrm = (give, _) => finishExport = () => give(Vrm);
        string[] steps = ["scene", "exported", "set up"];
        // 0 leaves right after the start, 1 while the export is pending, 2 just after it, and 3
        // once the world is set up.
        for (var reached = 0; reached <= steps.Length; reached++)
        {
            Events.Clear();
            finishExport = null;
            BeginEntry();
            if (reached > 0)
                WaitFor("scene");
            if (reached > 1)
                finishExport!();
            if (reached > 2)
                WaitFor("set up");

            World.Exit();
            WaitFor("exit");
            // The export answers only after the exit here, and "exported" must not be told any
            // more.
            if (reached == 1)
                finishExport!();

            Host.Step(30);
            // "scene" is told even if the exit follows the start at once, so 0 and 1 both give
            // scene, exit, while 2 gives scene, exported, exit.
            Assert.Equal([.. steps[..Math.Max(reached, 1)], "exit"], Events);
            Assert.Equal([Scene.Active], Scene.All);
        }
    }

    [Fact]
    public void Whatever_fails_on_the_way_in_the_user_is_told_and_gets_out()
    {
        // An unknown address leads out by itself; the failures below wait at "Error" until
        // World.Exit is called.
        BeginEntry(address: "worlds/nowhere");
        WaitFor("exit");
        Assert.Equal(["scene", "no scene: An unexpected error has occurred.", "exit"], Events);

        GetVrm = (_, fail) => fail(new IOException());
        FailsAfter("scene");
        GetVrm = (give, _) => give([1, 2, 3]);
        FailsAfter("scene", "exported", "set up");
        // GetVrm still gives the three bad bytes, but the renamed setting ends the entry earlier,
        // before "set up".
        Furnish = setting => setting.Name = "Another";
        FailsAfter("scene", "exported");
        Assert.Equal(3, App.TakeErrors().Count);

        void FailsAfter(params string[] steps)
        {
            Events.Clear();
            BeginEntry();
            WaitFor("Error");
            World.Exit();
            WaitFor("exit");
            Assert.Equal([.. steps, "Error", "exit"], Events);
        }
    }

    [Fact]
    public void The_stick_leaves_a_chair_and_walks_where_the_camera_looks_and_who_falls_is_brought_back()
    {
        Furnish = setting => AddChair(setting);
        Enter();
        var chair = Controller.CurrentInteraction!;
        chair.ExecuteInteraction();
        // Turns the camera while the visitor sits. Pushing the stick forward then leads along
        // negative X, to about -4.7.
        World.SetSwipe(new Vector2(600, -200));
        Host.Step(60);
        Assert.False(chair.IsValid);

        World.Move(Vector3.UnitY);
        // The chair is left within the call to Move, before any step has run.
        Assert.Equal(PlayerState.Normal, Controller.PlayerCore!.PlayerState);
        Host.Step(60);
        World.Move(Vector3.Zero);
        AssertNear(new Vector3(-4.7f, 0, 0), Player.Position, within: 0.4f);

        Player.Position = new Vector3(60, 0, 0);
        // Tilted on purpose, so that the upright rotation below proves that it is reset along with
        // the position.
        Player.Rotation = MathUtil.Euler(70, 30, 0);
        Host.StepUntil(() => Player.Position.X < 1);
        Host.Step(30);
        AssertNear(Vector3.Zero, Player.Position, within: 0.05f);
        AssertNear(Quaternion.Identity, Player.Rotation, 0.01f);
        AssertNear(Vector3.Zero, Player.Owner.GetComponent<RigidBody>()!.Velocity, within: 0.3f);
        Assert.InRange(Vector3.Distance(View.Position, Player.Position), 2.7f, 4);
    }

    private static int CountObjects() => Scene.All.SelectMany(scene => scene.Roots).Sum(root => root.SelfAndDescendants().Count);

    private sealed class Receiver(Action onTold) : Component, ISceneLoadReceiver
    {
        public void SceneLoadCompleted(SceneController sceneController) => onTold();
    }
}
