using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>What acts on every joint during one step; speeds are metres a step.</summary>
internal readonly record struct SpringForces(float KeptSpeed, float Stiffness, Vector3 Gravity);

/// <summary>
/// One bone of a <see cref="SpringBone"/>: a point at its tip moves freely in the world, and the bone aims at it.
/// </summary>
internal struct SpringJoint
{
    public const int NoParent = -1;

    /// <summary>How long a bone without children counts, by the VRM standard.</summary>
    private const float LastBoneLength = 0.07f;

    private readonly SceneObject bone;
    private readonly Quaternion restRotation;

    /// <summary>The way from the bone to its tip at rest, in its parent's space.</summary>
    private readonly Vector3 restArm;

    private Matrix4x4 parentToWorld;
    private Quaternion rotation;
    private Quaternion rotationBefore;
    private Vector3 tip;
    private Vector3 speed;

    public SpringJoint(SceneObject bone, int parent)
    {
        this.bone = bone;
        Parent = parent;
        var transform = bone.Transform;
        rotation = rotationBefore = restRotation = transform.LocalRotation;
        parentToWorld = Anchor;
        restArm = bone.ChildSpan is [var child, ..]
            ? Vector3.Transform(child.Transform.LocalPosition * transform.LocalScale, restRotation)
            : MathUtil.Normalize(transform.LocalPosition) * LastBoneLength;
        tip = Vector3.Transform(transform.LocalPosition + restArm, parentToWorld);
    }

    /// <summary>The place in the chain of the joint above.</summary>
    public int Parent { get; }

    private readonly Matrix4x4 Anchor => bone.Parent?.Transform.LocalToWorld ?? Matrix4x4.Identity;

    public void ApproachAnchor(float share) => parentToWorld = share < 1 ? Matrix4x4.Lerp(parentToWorld, Anchor, share) : Anchor;

    public void HangOn(in SpringJoint parent)
    {
        var transform = parent.bone.Transform;
        parentToWorld = MathUtil.Trs(transform.LocalPosition, parent.rotation, transform.LocalScale) * parent.parentToWorld;
    }

    /// <summary>Goes on from the motion of the joint that this bone had before, if any; its parent must be in place.</summary>
    public void TakeOver(ReadOnlySpan<SpringJoint> formerJoints, int likelyIndex)
    {
        for (var i = 0; i < formerJoints.Length; i++)
        {
            ref readonly var former = ref formerJoints[(likelyIndex + i) % formerJoints.Length];
            if (former.bone != bone)
                continue;

            var toNewRest = Quaternion.Conjugate(former.restRotation) * restRotation;
            rotation = Quaternion.Normalize(former.rotation * toNewRest);
            rotationBefore = Quaternion.Normalize(former.rotationBefore * toNewRest);
            speed = former.speed;
            break;
        }

        var arm = Vector3.Transform(restArm, rotation * Quaternion.Conjugate(restRotation));
        tip = Vector3.Transform(bone.Transform.LocalPosition + arm, parentToWorld);
    }

    public void Carry(in Matrix4x4 movement)
    {
        parentToWorld *= movement;
        tip = Vector3.Transform(tip, movement);
        speed = Vector3.TransformNormal(speed, movement);
    }

    public void Swing(in SpringForces forces, ReadOnlySpan<Vector4> spheres)
    {
        var head = Vector3.Transform(bone.Transform.LocalPosition, parentToWorld);
        var arm = Vector3.TransformNormal(restArm, parentToWorld);
        var length = arm.Length();
        var pushed = tip + speed * forces.KeptSpeed + MathUtil.Normalize(arm) * forces.Stiffness + forces.Gravity;
        var next = head + MathUtil.Normalize(pushed - head) * length;
        foreach (var sphere in spheres)
        {
            var outwards = next - sphere.AsVector3();
            if (outwards.LengthSquared() < sphere.W * sphere.W)
                next = head + MathUtil.Normalize(sphere.AsVector3() + MathUtil.Normalize(outwards) * sphere.W - head) * length;
        }

        rotationBefore = rotation;

        // A bone without length, a scale of zero or settings that are no numbers: the joint waits at its rest.
        if (next == head || !MathUtil.IsFinite(next) || !Matrix4x4.Invert(parentToWorld, out var worldToParent))
        {
            tip = head + arm;
            speed = Vector3.Zero;
            rotation = restRotation;
            return;
        }

        (tip, speed) = (next, next - tip);
        rotation = MathUtil.FromToRotation(restArm, Vector3.TransformNormal(next - head, worldToParent)) * restRotation;
    }

    /// <summary>
    /// Turns the bone as it will be <paramref name="stepsAhead"/> after the last step; looking back instead would lag.
    /// </summary>
    public readonly void Show(float stepsAhead) =>
        bone.Transform.LocalRotation = Quaternion.Lerp(rotationBefore, rotation, 1 + stepsAhead);

    public readonly void ReturnToRest() => bone.Transform.LocalRotation = restRotation;
}
