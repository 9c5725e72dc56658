using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>
/// Turns an avatar's head and eyes to the most interesting thing within the sphere around its head, which its object must have
/// before this is added.
/// </summary>
public sealed class LookAt : Component, IPhysicsUpdate, ITriggerHandler
{
    /// <summary>A look that is weaker than this does not show.</summary>
    private const float Unseen = 0.001f;

    /// <summary>The most interesting comes first.</summary>
    private static readonly string[] TargetTags = [StageTags.PhotoCamera, StageTags.Player, StageTags.Vrm, StageTags.Npc];

    private readonly List<Collider> near = [];
    private Animator? animator;
    private SphereCollider? range;
    private Vector3 position;
    private float weight;

    /// <summary>At first the head turns by 54 degrees at most.</summary>
    [Setting]
    public LookAtValue LookAtValue { get; set; } = new() { clampWeight = 0.7f };

    public Collider? Target { get => field is { IsActiveAndEnabled: true } ? field : null; private set; }

    /// <summary>Adds what everybody whose head is near a camera looks at, as long as it is active.</summary>
    public static SceneObject AddPhotoTarget(SceneObject camera)
    {
        var target = new SceneObject("PhotoTarget", camera)
        {
            Tag = StageTags.PhotoCamera,
            Layer = Layers.Named(StageLayers.IgnoreRaycast),
        };
        target.AddComponent(new SphereCollider { IsTrigger = true, Radius = 3.5f });
        return target;
    }

    public void ChangeWeights(LookAtValue lookAtValue) => LookAtValue = lookAtValue;

    /// <summary>Forgets the target and looks round again.</summary>
    public void Reset()
    {
        Target = null;
        if (range is null)
            return;

        foreach (var collider in PhysicsWorld.OverlapSphere(Transform.Position + range.Center, range.Radius, found: near))
            Consider(collider);

        near.Clear();
    }

    void IPhysicsUpdate.PhysicsUpdate()
    {
        if (Target is { } target)
        {
            // A new look starts at its target, or the head would first swing to wherever the last one ended.
            var goal = target.Bounds.Center + LookAtValue.lookOffset;
            position = weight < Unseen ? goal : Vector3.Lerp(position, goal, Time.Delta * 5);
            weight = float.Lerp(weight, 1, MathUtil.SmoothStep(Time.Delta * 10));
        }
        else
            weight = weight < Unseen ? 0 : float.Lerp(weight, 0, MathUtil.SmoothStep(Time.Delta * 7));

        var value = LookAtValue;
        animator?.LookAt =
            new LookAtGoal(position, weight, value.bodyWeight, value.headWeight, value.eyesWeight, value.clampWeight);
    }

    void ITriggerHandler.OnTriggerEnter(Collider other) => Consider(other);

    void ITriggerHandler.OnTriggerExit(Collider other)
    {
        if (other is not CapsuleCollider)
            Reset();
    }

    protected override void OnCreated()
    {
        animator = Owner.GetComponent<Animator>();
        range = Owner.GetComponentInTree<SphereCollider>();
    }

    protected override void OnEnabled() => Reset();

    protected override void OnDisabled()
    {
        weight = 0;
        animator.OrNull()?.LookAt = default;
    }

    private static int RankOf(Collider? collider) =>
        Array.IndexOf(TargetTags, collider?.Owner.Tag) is >= 0 and var rank ? rank : TargetTags.Length;

    private void Consider(Collider collider)
    {
        if (collider is not CapsuleCollider && collider != range && RankOf(collider) < RankOf(Target))
            Target = collider;
    }
}
