using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Animation;

/// <summary>
/// Plays an <see cref="AnimatorController"/> on its object and those below: a humanoid's bones and face, or properties of
/// any component. Everything but the passing of time also works while it is disabled; without a controller nothing
/// does anything. Once its states have come to rest it sleeps until it is told something new.
/// </summary>
public sealed partial class Animator : Component, IPoseUpdate, ILateUpdate
{
    private LayerPlayer[] layers = [];
    private PoseWriter? writer;
    private SceneObject?[]? bones;
    private bool hasPosed;

    /// <summary>Another controller starts afresh.</summary>
    [Setting]
    public AnimatorController? Controller
    {
        get;
        set
        {
            if (value == field)
                return;

            field = value;
            writer = null;
            Restart();
        }
    }

    /// <summary>
    /// Makes the animator a humanoid's, whose model is the animator's object or lies below it. The states play on.
    /// </summary>
    [Setting]
    public HumanoidAvatar? Avatar
    {
        get => field.OrNull();
        set
        {
            field = value;
            Rebind();
        }
    }

    /// <summary>False lets the animator start afresh whenever its object has been inactive.</summary>
    [Setting]
    public bool KeepsStateWhenInactive { get; set; }

    /// <summary>Holds until it is changed; a weight of 0 leaves the head to the clips.</summary>
    public LookAtGoal LookAt
    {
        get;
        set
        {
            IsAsleep &= value == field;
            field = value;
        }
    }

    public bool IsAsleep { get; private set; }

    /// <summary>The object that plays a human bone; null without an avatar, or where the body lacks it.</summary>
    public SceneObject? GetBone(HumanBone bone) => Avatar is { } avatar ? BonesOf(avatar)[(int)bone].OrNull() : null;

    /// <summary>Looks again for bones, face and properties, after the objects below have been exchanged.</summary>
    public void Rebind()
    {
        bones = null;
        writer = null;
        IsAsleep = false;
    }

    /// <summary>Puts states, layer weights and parameters back to how the controller begins.</summary>
    public void Restart()
    {
        parameters = new float[Parameters.Count];
        layers = [.. (Controller?.Layers ?? []).Select((layer, index) => new LayerPlayer(layer, index, parameters))];
        hasPosed = false;
        IsAsleep = false;
    }

    /// <summary>
    /// Lets <paramref name="seconds"/> pass and applies the pose at once; an enabled animator does so itself each frame.
    /// </summary>
    public void Update(float seconds)
    {
        ThrowIfDestroyed();
        var hasMovedOn = false;
        foreach (var layer in layers)
        {
            layer.Advance(seconds > 0 && float.IsFinite(seconds) ? seconds : 0);
            hasMovedOn |= layer.TakeTransition();
        }

        if (hasMovedOn)
            writer?.Retry();

        // From here on foreign code runs, and whatever it changes wakes the animator again.
        IsAsleep = !hasMovedOn && !(LookAt.Weight > 0);
        foreach (var layer in layers)
        {
            layer.CallBehaviours(this);

            // There is nothing to fade from before the first pose has been seen.
            if (!hasPosed)
                layer.EndFade();

            IsAsleep &= layer.IsAtRest;
        }

        hasPosed = true;
        Pose();
    }

    void IPoseUpdate.PoseUpdate()
    {
        if (!IsAsleep)
        {
            Update(Time.Delta);
            return;
        }

        foreach (var layer in layers)
            layer.Advance(Time.Delta);
    }

    /// <summary>An animator that came into play after this frame's poses must not be drawn without one.</summary>
    void ILateUpdate.LateUpdate()
    {
        if (!hasPosed)
            Update(0);
    }

    protected override void OnEnabled() => Wake();

    protected internal override void OnChildrenChanged() => Wake();

    protected internal override void OnDeactivated()
    {
        if (!KeepsStateWhenInactive)
            Restart();
    }

    private SceneObject?[] BonesOf(HumanoidAvatar avatar) => bones ??= avatar.FindBones(Owner);

    private void Wake()
    {
        IsAsleep = false;
        writer?.Retry();
    }

    private void Pose()
    {
        if (Controller is not { } controller)
            return;

        Span<Quaternion> rotations = stackalloc Quaternion[HumanBones.Count];
        rotations.Fill(Quaternion.Identity);
        var hipsOffset = Vector3.Zero;
        writer ??= new PoseWriter(Owner, controller.Channels);
        if (!writer.Write(layers, rotations, ref hipsOffset) || Avatar is not { } avatar)
            return;

        avatar.Pose(BonesOf(avatar), rotations, hipsOffset);
        var (left, right) = (rotations[(int)HumanBone.LeftEye], rotations[(int)HumanBone.RightEye]);
        if (LookAt.Weight > 0)
            LookAt.Apply(avatar, BonesOf(avatar), ref left, ref right);

        GetBone(HumanBone.Head)?.GetComponentInParents<IEyeRig>()?.Follow(ref left, ref right);
        avatar.Turn(BonesOf(avatar), HumanBone.LeftEye, left);
        avatar.Turn(BonesOf(avatar), HumanBone.RightEye, right);
    }
}
