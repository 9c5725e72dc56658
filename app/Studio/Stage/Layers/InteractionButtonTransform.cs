/*
 * Hangs a round button at the stage's target interaction, with the icon bound to the stage and a
 * click passed to ExcuteInteration.
 */
using Kelvo.Studio.World.View;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The round button that hangs at the interaction spot in which the player stands.</summary>
public sealed class InteractionButtonTransform : Page<MainViewModel>
{
    private const float Size = StageButtons.Size;

    public InteractionButtonTransform()
    {
        // Both axes take the same fixed size of 21, and the corner radius and pointer shade use
        // half of it, 10.5. All three must change together, or the disc and its shade stop being
        // circles of one size.
        X = Fixed(Size);
        Y = Fixed(Size);
        Build(
        [
            new InteractionMarker { [InteractionMarker.TargetInteractionProperty] = OfStage(stage => stage.TargetInteraction) },
            new CornerRadius { Radius = Size / 2, Color = new WhiteFade70() },
            Shadows.Edge(),
            new Square(11, new Icon("", 11, Gray60) { [Text.ContentProperty] = OfStage(stage => stage.InteractionIcon) }),
            .. PointerShade.Over(new Button { OnClick = { () => Model.Studio.Stage.ExcuteInteration() } }, Size / 2),
        ]);
    }
}
