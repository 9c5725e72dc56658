/*
 * Checks how objects hang together: poses that follow a parent, moves between parents, and copies
 * of whole trees. The tests build small trees, change them and compare poses or references, mostly
 * without a single frame, since these changes take effect at once.
 */
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Scenes;

public sealed class SceneTreeTests : IDisposable
{
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_child_follows_its_parent_and_can_change_parents_without_moving()
    {
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent) { Transform = { LocalPosition = Vector3.UnitZ } };
        Assert.Equal(Vector3.UnitZ, child.Transform.Position);

        // A quarter turn about Y takes the child's Z axis to X, and the scale doubles the
        // distance: (0, 0, 1) becomes (2, 0, 0).
        parent.Transform.LocalEulerAngles = new Vector3(0, 90, 0);
        parent.Transform.LocalScale = new Vector3(2);
        AssertNear(new Vector3(2, 0, 0), child.Transform.Position);

        var before = child.Transform.LocalToWorld;
        var other = new SceneObject("Other")
        {
            Transform = { Position = Vector3.One, LocalScale = new(4), EulerAngles = new(10, 20, 30) },
        };
        child.SetParent(other, keepWorldPose: true);

        // Compares whole matrices, so that a change in rotation or scale counts as well as one in
        // position; the lengths of the four rows add up to the error.
        var moved = child.Transform.LocalToWorld - before;
        Assert.InRange(moved.X.Length() + moved.Y.Length() + moved.Z.Length() + moved.W.Length(), 0, 1e-4f);
        // The child now hangs below this object, so the reverse would close a circle.
        Assert.Throws<InvalidOperationException>(() => other.SetParent(child));
    }

    [Fact]
    public void A_position_that_is_no_number_is_refused_by_name()
    {
        var hand = new SceneObject("Hand") { Transform = { LocalPosition = Vector3.One } };

        // The setter does not throw: it keeps the old position and reports an error that names the
        // object.
        hand.Transform.Position = new Vector3(0, float.NaN, 0);

        Assert.Equal(Vector3.One, hand.Transform.Position);
        Assert.Contains("Hand", Assert.Single(host.Errors).Text);
    }

    [Fact]
    public void A_copy_refers_to_its_own_members_before_it_wakes_and_shares_what_lies_outside()
    {
        var outside = new SceneObject("Outside");
        var root = new SceneObject("Root");
        var bone = new SceneObject("Bone", root, active: false) { Tag = "Joint" };
        // The array mixes an object inside the tree, a null and an object outside it. A copy must
        // redirect the first and leave the other two as they are.
        root.AddComponent(
            new Rig { Bones = [bone, null, outside], Links = [new Link { Target = bone.Transform }], Enabled = false });

        var copy = root.Clone(Vector3.UnitY, Quaternion.Identity);

        var (rig, copiedBone) = (copy.GetComponent<Rig>()!, copy.Children[0]);
        Assert.Equal([copiedBone, null, outside], rig.Bones);
        // Link is a plain class, so its instance has to be copied too. If both rigs shared it,
        // redirecting the target would also change the original, which the next line rules out.
        Assert.Same(copiedBone.Transform, rig.Links[0].Target);
        Assert.Same(bone.Transform, root.GetComponent<Rig>()!.Links[0].Target);
        Assert.Equal((copiedBone, Vector3.UnitY), rig.SeenWhenCreated);
        Assert.Equal((false, false, "Joint"), (rig.Enabled, copiedBone.IsActive, copiedBone.Tag));
    }

    private sealed class Link
    {
        [Setting]
        public SceneTransform? Target { get; set; }
    }

    private sealed class Rig : Component
    {
        [Setting]
        public SceneObject?[] Bones { get; set; } = [];

        [Setting]
        public List<Link> Links { get; set; } = [];

        public (SceneObject?, Vector3) SeenWhenCreated { get; private set; }

        /// <summary>
        /// Reads the first bone, so Bones must be filled before the component is created, in a copy
        /// as well. It runs even though the rig is disabled.
        /// </summary>
        protected override void OnCreated() => SeenWhenCreated = (Bones[0], Transform.Position);
    }
}
