using System.Runtime.InteropServices;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>
/// Lets chains of bones swing after the pose, as hair and skirts do. The settings have their VRM 0.x meaning, and all but
/// <see cref="RootBones"/> may change at any time. It takes 60 steps a second, so the motion is the same at every frame rate.
/// </summary>
public sealed class SpringBone : Component, IFollowUpdate
{
    private const float StepSeconds = 1f / 60;
    private const float MostStepsAtOnce = 20;

    /// <summary>Keeps rounding from putting off a step that is due.</summary>
    private const float AlmostOneStep = 0.999f;

    private readonly List<SpringJoint> joints = [];
    private readonly List<Vector4> spheresBefore = [];
    private readonly List<Vector4> spheresNow = [];
    private SceneObject? centerBefore;
    private Matrix4x4 centerPlacementBefore;
    private float stepsDue;

    [Setting]
    public string Comment { get; set; } = "";

    /// <summary>How strongly the chains return to their rest.</summary>
    [Setting]
    public float Stiffness { get; set; } = 1;

    [Setting]
    public float GravityPower { get; set; }

    [Setting]
    public Vector3 GravityDirection { get; set; } = -Vector3.UnitY;

    /// <summary>The share of their speed that the joints lose in a sixtieth of a second.</summary>
    [Setting]
    public float Drag { get; set; } = 0.4f;

    /// <summary>The radius of each joint against the colliders.</summary>
    [Setting]
    public float HitRadius { get; set; } = 0.02f;

    /// <summary>An object whose own movement does not swing the chains; without one, all movement in the world does.</summary>
    [Setting]
    public SceneObject? Center { get => field.OrNull(); set; }

    /// <summary>Each of these swings with everything below it, from the next <see cref="Setup"/> on.</summary>
    [Setting]
    public SceneObject?[] RootBones { get; set; } = [];

    [Setting]
    public SpringColliderGroup?[] ColliderGroups { get; set; } = [];

    /// <summary>Takes the chains as they stand for their rest, and starts again without any motion.</summary>
    /// <param name="force">False to put them back first to the rest that they had so far.</param>
    public void Setup(bool force = false)
    {
        if (!force)
            ShowRest();

        joints.Clear();
        spheresBefore.Clear();
        centerBefore = null;
        stepsDue = 0;
        foreach (var root in RootBones)
        {
            if (root.Exists())
                AddJoints(root, SpringJoint.NoParent);
        }

        FollowCenter();
    }

    /// <summary>Turns the bones back to their rest until the next step, which goes on as if nothing had happened.</summary>
    public void ShowRest()
    {
        foreach (ref var joint in CollectionsMarshal.AsSpan(joints))
            joint.ReturnToRest();
    }

    /// <summary>
    /// Takes the chains as they stand for their new rest, from which the joints keep the deflection and the speed that they
    /// had. For a body that is reshaped while it moves: <see cref="ShowRest"/>, change the bones, then call this.
    /// </summary>
    public void Rebase()
    {
        SpringJoint[] former = [.. joints];
        var due = stepsDue;
        Setup(force: true);
        stepsDue = due;
        var chain = CollectionsMarshal.AsSpan(joints);
        for (var i = 0; i < chain.Length; i++)
        {
            if (chain[i].Parent != SpringJoint.NoParent)
                chain[i].HangOn(in chain[chain[i].Parent]);

            chain[i].TakeOver(former, likelyIndex: i);
        }
    }

    /// <summary>Moves the chains on by <paramref name="seconds"/>; an enabled component does so itself each frame.</summary>
    public void Step(float seconds)
    {
        if (!(seconds > 0) || joints.Count == 0)
            return;

        FollowCenter();
        stepsDue = MathF.Min(stepsDue + seconds / StepSeconds, MostStepsAtOnce);
        if (stepsDue >= AlmostOneStep)
            FindSpheres();

        for (; stepsDue >= AlmostOneStep; stepsDue--)
            Swing(MathF.Min(1 / stepsDue, 1));

        foreach (ref var joint in CollectionsMarshal.AsSpan(joints))
            joint.Show(stepsDue);
    }

    void IFollowUpdate.FollowUpdate() => Step(Time.Delta);

    protected override void OnStarted()
    {
        if (joints.Count == 0)
            Setup(force: true);
    }

    private void AddJoints(SceneObject bone, int parent)
    {
        var index = joints.Count;
        joints.Add(new SpringJoint(bone, parent));
        foreach (var child in bone.ChildSpan)
            AddJoints(child, index);
    }

    /// <param name="share">
    /// How much of its way since the last step the body covers in this one; all at once would jerk the chains.
    /// </param>
    private void Swing(float share)
    {
        var spheres = CollectionsMarshal.AsSpan(spheresBefore);
        for (var i = 0; i < spheres.Length; i++)
            spheres[i] = share < 1 ? Vector4.Lerp(spheres[i], spheresNow[i], share) : spheresNow[i];

        var forces =
            new SpringForces(
                1 - MathUtil.Clamp01(Drag), Stiffness * StepSeconds, GravityDirection * (GravityPower * StepSeconds));
        var chain = CollectionsMarshal.AsSpan(joints);
        foreach (ref var joint in chain)
        {
            if (joint.Parent == SpringJoint.NoParent)
                joint.ApproachAnchor(share);
            else
                joint.HangOn(in chain[joint.Parent]);

            joint.Swing(in forces, spheres);
        }
    }

    /// <summary>Takes all that is remembered of the last frame along with the centre.</summary>
    private void FollowCenter()
    {
        var center = Center;
        var placement = center?.Transform.LocalToWorld ?? Matrix4x4.Identity;
        if (center == centerBefore && placement != centerPlacementBefore && center is not null
            && Matrix4x4.Invert(centerPlacementBefore, out var back))
        {
            var moved = back * placement;
            foreach (ref var joint in CollectionsMarshal.AsSpan(joints))
                joint.Carry(in moved);

            foreach (ref var sphere in CollectionsMarshal.AsSpan(spheresBefore))
                sphere = new Vector4(Vector3.Transform(sphere.AsVector3(), moved), sphere.W);
        }

        centerBefore = center;
        centerPlacementBefore = placement;
    }

    /// <summary>Each sphere's centre in the world, and in W the distance that a joint keeps from it.</summary>
    private void FindSpheres()
    {
        spheresNow.Clear();
        foreach (var group in ColliderGroups)
        {
            if (!group.Exists())
                continue;

            var (position, rotation) = (group.Transform.Position, group.Transform.Rotation);
            foreach (var collider in group.Colliders)
                spheresNow.Add(new Vector4(position + Vector3.Transform(collider.Offset, rotation), collider.Radius + HitRadius));
        }

        if (spheresBefore.Count == spheresNow.Count)
            return;

        spheresBefore.Clear();
        spheresBefore.AddRange(spheresNow);
    }
}
