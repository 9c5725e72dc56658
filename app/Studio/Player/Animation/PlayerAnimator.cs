using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Network;

namespace Kelvo.Studio.Player;

/// <summary>Chooses the controller of a player's animator, and tells it how the player moves.</summary>
public sealed class PlayerAnimator : Component
{
    /// <summary>Must be set before a controller is chosen.</summary>
    public AnimationData? AnimationData { get; set; }

    public Animator Animator => field ??= Owner.GetComponent<Animator>()!;

    /// <summary>The length of the model's legs, as a share of those for which its movements are made.</summary>
    public float LegLength
    {
        get
        {
            if (AnimationData is not { } data || Animator.Avatar is not { HipsHeight: > 0 } avatar)
                return 1;

            var set = Animator.Controller == data.MaleAnimation.controller ? data.MaleAnimation : data.FemaleAnimation;
            return avatar.HipsHeight / set.HipsHeight;
        }
    }

    private AnimatorParameters Parameters => field ??= new AnimatorParameters(Animator);

    public void InitializeAnimationData(AnimationData animationData) => AnimationData = animationData;

    public void MovementAnimate(float forward, float turn, float jump, bool onGround)
    {
        Parameters.Forward = forward;
        Parameters.Turn = turn;
        if (!onGround && Parameters.OnGround)
            Parameters.LeaveGround(jump);
        else if (!onGround)
            Parameters.Jump = jump;

        Parameters.OnGround = onGround;
    }

    public void Fly(bool fly) => Parameters.Fly = fly;

    /// <summary>Fits the rate of the steps to the length of the model's legs.</summary>
    /// <param name="haste">How many times faster than a run the player goes, and 1 at any lower speed.</param>
    public void KeepPace(float haste) => Parameters.Pace = haste / LegLength;

    /// <exception cref="ArgumentException">The type is neither male nor female.</exception>
    public void SetPlayerAnimatorController(CharacterType characterType)
    {
        SetVRMAnimatorCotroller(Animator, characterType);

        // The model's own animator takes over when the model is left behind.
        if (Owner.GetComponent<PlayerCore>()?.VRMObject?.GetComponent<Animator>() is { } own)
            own.Controller = Animator.Controller;
    }

    /// <inheritdoc cref="SetPlayerAnimatorController"/>
    public void SetVRMAnimatorCotroller(Animator vrmAnimator, CharacterType characterType)
    {
        var data = AnimationData ?? throw new InvalidOperationException($"{this} has not been given its animation data.");
        vrmAnimator.Controller = characterType switch
        {
            CharacterType.Female => data.FemaleAnimation.controller,
            CharacterType.Male => data.MaleAnimation.controller,
            _ => throw new ArgumentException($"There are no animations for the type {characterType}.", nameof(characterType)),
        };
    }

    /// <summary>Chooses the controller here and, in a room, for the other members too.</summary>
    public void ReplacePlayerAnimation(CharacterType characterType)
    {
        SetPlayerAnimatorController(characterType);
        Owner.GetComponent<NetworkVRMView>()?.SetCharacterType(characterType);
    }

    /// <summary>Makes <paramref name="originAnimator"/> show what <paramref name="destAnimator"/> shows.</summary>
    public static void CopyAnimatorStates(Animator originAnimator, Animator destAnimator)
    {
        for (var layer = 0; layer < destAnimator.LayerCount; layer++)
        {
            var state = destAnimator.GetState(layer);
            originAnimator.SetLayerWeight(layer, MathF.Round(destAnimator.GetLayerWeight(layer)));
            originAnimator.Play(state.FullPathHash, layer, state.NormalizedTime);
        }

        originAnimator.Update(0);
    }
}
