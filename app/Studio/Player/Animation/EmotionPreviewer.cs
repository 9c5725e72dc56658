using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>Poses a copy of a model for the tiles of the emotes.</summary>
public sealed class EmotionPreviewer : Component
{
    private Animator Animator => field ??= Owner.GetComponent<Animator>()!;

    public EmotionPreviewer Initialize(AnimatorController? controller)
    {
        // Tiles are framed by the bounds, which must not depend on the pose that the model was copied in.
        foreach (var renderer in Owner.GetComponentsInTree<SkinnedRenderer>(includeInactive: true))
            renderer.UpdateWhenOffscreen = false;

        Animator.Controller = controller;
        return this;
    }

    /// <summary>Shows one moment of one state, and nothing of what was shown before.</summary>
    public void Preview(string stateName, int layerIndex, float normalizedTime)
    {
        Animator.Restart();
        Animator.SetLayerWeight(layerIndex, 1);
        Animator.Play(stateName, layerIndex, normalizedTime);
        Animator.Update(0);
    }
}
