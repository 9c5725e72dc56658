using System.Collections;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Engine.Vrm;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World;

/// <summary>
/// Makes the <see cref="VrmFigure"/> on its object somebody who lives in the world: solid, with a shadow, and exchanging looks
/// with whoever comes near. A clip of a control track makes it greet.
/// </summary>
public sealed class Bystander : Component, ITimeControl
{
    /// <summary>The state of the figure's controller that a control clip starts.</summary>
    public const string GreetingState = "Greet";

    private const float FadeSeconds = 0.3f;

    private VrmFigure? Figure => Owner.GetComponent<VrmFigure>();

    public void OnControlStart() => Figure?.Model?.GetComponent<Animator>()?.CrossFade(GreetingState, FadeSeconds);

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
