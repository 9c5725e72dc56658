using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Vrm;

/// <summary>Tells where an avatar sees from.</summary>
public sealed class FirstPerson : Component
{
    [Setting]
    public SceneObject? Bone { get => field.OrNull(); set; }

    /// <summary>Where the eyes are, in the bone's space.</summary>
    [Setting]
    public Vector3 Offset { get; set; }

    /// <summary>The point between the eyes, in the world.</summary>
    public Vector3 EyePoint => (Bone ?? Owner).Transform.TransformPoint(Offset);

    /// <summary>Takes the head of the object's animator, and the point between its eye bones.</summary>
    public void SetDefaults()
    {
        var animator = Owner.GetComponent<Animator>();
        Bone = animator?.GetBone(HumanBone.Head);
        Offset = Bone is { } head && animator!.GetBone(HumanBone.LeftEye) is { } left
            && animator.GetBone(HumanBone.RightEye) is { } right
            ? head.Transform.InverseTransformPoint((left.Transform.Position + right.Transform.Position) / 2)
            : new Vector3(0, 0.06f, 0);
    }
}
