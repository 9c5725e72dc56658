/*
 * Checks casts, overlaps, penetration and bounds against simple shapes at known places. Shapes are
 * moved, turned or disabled and asked about straight away, with no physics step between, so the
 * queries must use the present state of the colliders. Make supplies one shape centred on the
 * origin, Box supplies solids by their corners, and Forward is the shared line along z.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using static Kelvo.Testing.Solids;

namespace Kelvo.Engine.Tests.Physics;

public sealed class QueryTests : PhysicsTest
{
    /// <summary>
    /// The direction is not of unit length, yet distances are expected in plain units: a face at z
    /// = 4.5 is 4.5 away, not 1.5.
    /// </summary>
    private static readonly Ray Forward = new(Vector3.Zero, Vector3.UnitZ * 3);

    [Theory]
    [InlineData("box", 0, 4.5f)]
    [InlineData("box", 0.2f, 4.3f)]
    [InlineData("sphere", 0, 4.5f)]
    [InlineData("capsule", 0.2f, 4.3f)]
    [InlineData("triangle", 0, 5)]
    [InlineData("triangle", 0.2f, 4.8f)]
    public void A_cast_meets_each_shape_where_it_is_now(string kind, float radius, float distance)
    {
        var collider = Make(kind);
        // This cast starts at z = 1, beyond the shape at the origin, so it must miss what lies
        // behind it.
        Assert.False(PhysicsWorld.SphereCast(Forward with { Origin = Vector3.UnitZ }, radius, out _));

        collider.Transform.Position = new Vector3(0, 0, 5);
        Assert.True(PhysicsWorld.SphereCast(Forward, radius, out var hit));
        Assert.Same(collider, hit.Collider);
        Assert.Equal(distance, hit.Distance, 1e-3f);
        // Distance is how far the centre of the sphere travels, while Point lies on the shape: 4.3
        // + 0.2 = 4.5 for the box.
        AssertNear(new Vector3(0, 0, distance + radius), hit.Point, 1e-3f);
        AssertNear(-Vector3.UnitZ, hit.Normal, 1e-3f);
        Assert.False(PhysicsWorld.SphereCast(Forward, radius, out _, length: distance - 0.01f));

        collider.Enabled = false;
        Assert.False(PhysicsWorld.SphereCast(Forward, radius, out _));
    }

    [Theory]
    [InlineData("box", 0)]
    [InlineData("capsule", 0)]
    [InlineData("box", 0.2f)]
    public void A_cast_passes_out_of_what_it_starts_inside(string kind, float radius)
    {
        Make(kind);
        // At z = -0.3 the start lies within the shape's ±0.5, and neither a hit at distance 0 nor
        // the far side may be reported.
        Assert.False(PhysicsWorld.SphereCast(Forward with { Origin = new Vector3(0, 0, -0.3f) }, radius, out _));
    }

    [Fact]
    public void Casts_find_triggers_and_keep_to_their_layers()
    {
        var far = Box(new(-1, -1, 6), new(1, 1, 7));
        var trigger = Box(new(-1, -1, 4), new(1, 1, 5), isTrigger: true);
        var ignored = Box(new(-1, -1, 2), new(1, 1, 3));
        ignored.Owner.Layer = Layers.Named(PhysicsWorld.IgnoreRaycastLayer);

        // The nearest comes first, although far was made before trigger. The box called ignored is
        // nearer still, but its layer is left out unless asked for.
        Assert.Equal([trigger, far], PhysicsWorld.RaycastAll(Forward).Select(hit => hit.Collider));
        Assert.True(PhysicsWorld.Raycast(Forward, out var solid, withTriggers: false) && solid.Collider == far);
        Assert.True(PhysicsWorld.Raycast(Forward, out var named, layers: Layers.Everything) && named.Collider == ignored);
        // The sphere reaches x = 0.9, just inside the trigger's side at 1, and its z range of 3.9
        // to 5.1 touches neither neighbour.
        Assert.Equal([trigger], PhysicsWorld.OverlapSphere(new Vector3(1.5f, 0, 4.5f), 0.6f));
    }

    [Theory]
    [InlineData(0.9f, 0.1f)]
    [InlineData(0.3f, 0.7f)]
    public void Penetration_gives_the_shortest_way_out(float x, float depth)
    {
        var wall = Box(new(-5, -5, -5), new(0.5f, 5, 5));
        var capsule = Make("capsule");
        capsule.Transform.Position = new Vector3(x, 0, 0);

        Assert.True(PhysicsWorld.ComputePenetration(capsule, wall, out var direction, out var distance));
        // The wall's face is at 0.5 and the capsule's radius is 0.5, so the depth is 1 - x: 0.1 at
        // 0.9, and 0.7 at 0.3, where the capsule's axis is already inside the wall.
        AssertNear(Vector3.UnitX * depth, direction * distance, 5e-3f);
        capsule.Transform.Position += direction * (distance + 0.01f);
        Assert.False(PhysicsWorld.ComputePenetration(capsule, wall, out _, out _));
    }

    [Fact]
    public void Bounds_follow_a_parent_s_scale_and_turn_at_once()
    {
        var capsule = Make("capsule");
        var parent = new SceneObject("Parent");
        capsule.Owner.SetParent(parent);
        AssertNear(new Vector3(1, 2, 1), capsule.Bounds.Size);

        parent.Transform.LocalScale = new Vector3(2);
        parent.Transform.EulerAngles = new Vector3(0, 0, 90);
        // Doubling makes 2, 4, 2, and the quarter turn about z swaps the first two.
        AssertNear(new Vector3(4, 2, 2), capsule.Bounds.Size, 1e-4f);
    }

    [Fact]
    public void Unsound_shapes_and_casts_are_named_once_and_harm_nothing()
    {
        var flat = Box(new(-1, -1, 2), new(1, 1, 2));
        new SceneObject("Ball").AddComponent(new SphereCollider { Radius = float.NaN });
        new SceneObject("Nothing").AddComponent<MeshCollider>();
        Step(3);
        Assert.False(PhysicsWorld.Raycast(Forward, out _));
        Assert.False(PhysicsWorld.Raycast(new Ray(Vector3.Zero, Vector3.Zero), out _));

        // Collection checks count and order too, so three steps may log only one error for each
        // shape.
        Assert.Collection(
            Host.Errors.Select(error => error.Text),
            [.. new[] { "\"Box\"", "\"Ball\"", "\"Nothing\"", "no direction" }.Select(Naming)]);
        // Without this, Dispose in PhysicsTest would fail the test for the errors it has just
        // provoked.
        Host.ClearLog();
        flat.Size = Vector3.One;
        Assert.True(PhysicsWorld.Raycast(Forward, out _));

        static Action<string> Naming(string name) => text => Assert.Contains(name, text);
    }

    private static Collider Make(string kind)
    {
        var triangle = new GpuMesh("Triangle") { Vertices = [new(-1, -1, 0), new(1, -1, 0), new(0, 1, 0)], SubmeshCount = 1 };
        triangle.SetSubmesh(0, [0, 1, 2]);
        return new SceneObject(kind).AddComponent<Collider>(kind switch
        {
            "box" => new BoxCollider(),
            "sphere" => new SphereCollider(),
            "capsule" => new CapsuleCollider(),
            _ => new MeshCollider { Mesh = triangle },
        });
    }
}
