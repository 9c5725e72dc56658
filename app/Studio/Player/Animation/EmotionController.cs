using System.Collections;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Network;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.Player;

/// <summary>
/// Plays emotes and poses over a player's movement. In a room the owner's client asks all members to; on the others'
/// clients, asking does nothing.
/// </summary>
public sealed class EmotionController : NetworkComponent
{
    public const string NoEmote = "None";

    /// <summary>The one fade that each layer has at most, and the weight that it leads to.</summary>
    private readonly (RunningTask? Task, float Goal)[] fades = new (RunningTask?, float)[AnimationLayers.List.Count];

    /// <summary>The emote or pose that was asked for last; null after a cancel.</summary>
    private string? lastEmote;

    public Animator Animator => field ??= Owner.GetComponent<Animator>()!;

    /// <summary>The clip that was asked for last; "None" after a cancel.</summary>
    public string? NextClipName { get; private set; }

    /// <summary>The last emote, if it is over without a cancel, which would have faded its layer out.</summary>
    public string? EndedEmote => HasEnded(Animator) ? lastEmote : null;

    /// <summary>The emote or pose that can be seen, if any.</summary>
    public string? ShownEmote => Animator.GetLayerWeight(AnimationLayers.Emote.index) > 0
        && Animator.GetState(AnimationLayers.Emote.index).Name is not NoEmote and var name
            ? name
            : null;

    /// <summary>Whether an emote is over on an avatar or a player.</summary>
    public static bool HasEnded(Animator animator) =>
        animator.GetLayerWeight(AnimationLayers.Emote.index) == 1
        && animator.GetState(AnimationLayers.Emote.index).Name == NoEmote;

    public void PlayEmote(string clipName, AnimationLayer layer, float duration)
    {
        NextClipName = clipName;
        if (layer == AnimationLayers.Emote)
            lastEmote = clipName;

        if (View is not { } view)
            PlayLayerAnimation(clipName, duration, layer.index, layer.useFadeLayer);
        else if (view.IsMine)
            view.Call(nameof(PlayLayerAnimation), clipName, duration, layer.index, layer.useFadeLayer);
    }

    public void Cancel(float duration)
    {
        if (View is { IsMine: false })
            return;

        NextClipName = NoEmote;
        lastEmote = null;
        LeaveEmote(duration);
        for (var i = 0; i < AnimationLayers.List.Count; i++)
        {
            if (AnimationLayers.List[i] is not { useFadeLayer: true } layer || Animator.GetLayerWeight(layer.index) != 1)
                continue;

            if (View is { } view)
                view.Call(nameof(OnCancel), duration, layer.index);
            else
                OnCancel(duration, layer.index);
        }
    }

    [RemoteCall]
    public void PlayLayerAnimation(string clipName, float duration, int layerIndex, bool useFadeLayer)
    {
        if (!IsLayer(layerIndex) || !Animator.HasState(clipName))
            return;

        Animator.CrossFade(clipName, Sound(duration));
        if (useFadeLayer && (IsFadingOut(layerIndex) || MathUtil.Approximately(Animator.GetLayerWeight(layerIndex), 0)))
            StartFade(layerIndex, 1, Sound(duration));
    }

    [RemoteCall]
    public void OnCancel(float duration, int layerIndex)
    {
        // Another member's copy would else begin its next emote from this one.
        if (layerIndex == AnimationLayers.Emote.index)
            LeaveEmote(Sound(duration));

        if (IsLayer(layerIndex) && (!IsFadingOut(layerIndex) || Sound(duration) == 0))
            StartFade(layerIndex, 0, Sound(duration));
    }

    /// <summary>Copies a model, to be posed and drawn on the render layer <paramref name="layer"/> and then destroyed.</summary>
    public EmotionPreviewer CreateEmotionPreviewAnimator(SceneObject vrmObject, int layer)
    {
        // A copy takes its hair for resting where it finds it.
        foreach (var spring in vrmObject.GetComponentsInTree<SpringBone>())
            spring.ShowRest();

        var copy = vrmObject.Clone(vrmObject.Transform.Position, vrmObject.Transform.Rotation);

        // Its outlines and springs have been fitted to that size.
        copy.Transform.LocalScale = vrmObject.Transform.WorldScale;
        StageModels.Strip(copy);
        copy.SetLayerRecursively(layer);
        copy.IsActive = true;
        return copy.AddComponent<EmotionPreviewer>().Initialize(Animator.Controller);
    }

    private static bool IsLayer(int index) => index >= 0 && index < AnimationLayers.List.Count;

    private static float Sound(float duration) => float.IsFinite(duration) && duration > 0 ? duration : 0;

    /// <summary>Walking cancels in every frame, which must not start the same fade again and again.</summary>
    private void LeaveEmote(float duration)
    {
        if (Animator.GetState(AnimationLayers.Emote.index).Name != NoEmote || duration == 0)
            Animator.CrossFade(NoEmote, duration, AnimationLayers.Emote.index, startSeconds: duration);
    }

    private bool IsFadingOut(int layer) => fades[layer] is { Task.IsDone: false, Goal: 0 };

    private void StartFade(int layer, float goal, float duration)
    {
        fades[layer].Task?.Stop();
        if (duration > 0 && IsActiveAndEnabled)
            fades[layer] = (StartTask(Fade(layer, goal, duration)), goal);
        else
            Animator.SetLayerWeight(layer, goal);
    }

    private IEnumerator Fade(int layer, float goal, float duration)
    {
        var start = Animator.GetLayerWeight(layer);
        for (var time = 0f; time + Time.Delta < duration;)
        {
            Animator.SetLayerWeight(layer, MathUtil.Lerp(start, goal, time / duration));
            time += Time.Delta;
            yield return null;
        }

        Animator.SetLayerWeight(layer, goal);
    }
}
