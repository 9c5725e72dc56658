using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;

namespace Kelvo.Studio.Player;

/// <summary>The parameters by which a player's controller shows how it moves.</summary>
public sealed class AnimatorParameters(Animator animator)
{
    private const float DampSeconds = 0.1f;

    /// <summary>All of them, as a room must stream them.</summary>
    public static string[] Names =>
    [
        nameof(Forward), nameof(Turn), nameof(Jump), nameof(JumpLeg), nameof(OnGround), nameof(Crouch), nameof(Fly), nameof(Pace),
    ];

    /// <summary>The share of the running speed; damped.</summary>
    public float Forward { get => animator.GetFloat(nameof(Forward)); set => Damp(nameof(Forward), value); }

    /// <summary>How far the way lies to the right, in radians; damped.</summary>
    public float Turn { get => animator.GetFloat(nameof(Turn)); set => Damp(nameof(Turn), value); }

    /// <summary>The speed upwards; damped.</summary>
    public float Jump { get => animator.GetFloat(nameof(Jump)); set => Damp(nameof(Jump), value); }

    public float JumpLeg { get => animator.GetFloat(nameof(JumpLeg)); set => animator.SetFloat(nameof(JumpLeg), value); }

    public bool OnGround { get => animator.GetBool(nameof(OnGround)); set => animator.SetBool(nameof(OnGround), value); }

    public bool Crouch { get => animator.GetBool(nameof(Crouch)); set => animator.SetBool(nameof(Crouch), value); }

    public bool Fly { get => animator.GetBool(nameof(Fly)); set => animator.SetBool(nameof(Fly), value); }

    /// <summary>How much faster than in their clips the legs must step for the feet to hold the floor.</summary>
    public float Pace { get => animator.GetFloat(nameof(Pace)); set => animator.SetFloat(nameof(Pace), value); }

    /// <summary>Sets <see cref="Jump"/> at once, since what it holds is the speed of the last landing.</summary>
    public void LeaveGround(float jump) => animator.SetFloat(nameof(Jump), jump);

    private void Damp(string name, float goal) => animator.SetFloat(name, goal, DampSeconds, Time.Delta);
}
