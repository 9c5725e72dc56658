using System.Collections;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Engine.Vrm;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World;

/// <summary>
/// Makes the <see cref="VrmFigure"/> on its object somebody who lives in the world: solid, with a shadow, and exchanging looks
/// with whoever comes near. A clip of a control track makes it greet, and it is told of photo mode, to pose.
/// </summary>
public sealed class Bystander : Component, ISceneLoadReceiver, ITimeControl
{
    /// <summary>The state of the figure's controller that a control clip starts.</summary>
    public const string GreetingState = "Greet";

    /// <summary>The parameter of the figure's controller that is true in photo mode.</summary>
    public const string PhotoParameter = "Photo";

    private const float FadeSeconds = 0.3f;

    private VrmFigure? Figure => Owner.GetComponent<VrmFigure>();

    private Animator? Animator => Figure?.Model?.GetComponent<Animator>();

    public void SceneLoadCompleted(SceneController sceneController)
    {
        sceneController.ViewEvents.OnEnterPhotoMode.AddListener(() => Animator?.SetBool(PhotoParameter, true));
        sceneController.ViewEvents.OnLeavePhtooMode.AddListener(() => Animator?.SetBool(PhotoParameter, false));
    }

    public void OnControlStart() => Animator?.CrossFade(GreetingState, FadeSeconds);

    public void SetTime(double time)
    {
    }

    public void OnControlStop()
    {
    }

    protected override void OnEnabled() => StartTask(EquipWhenShown());

    private IEnumerator EquipWhenShown()
    {
        yield return Wait.Until(() => Figure is not { IsLoading: true });
        if (Figure?.Model is not { Tag: not StageTags.Npc } model)
            yield break;

        StageModels.Equip(model, standsAlone: true);
        model.Tag = StageTags.Npc;
    }
}
