/*
 * Lays out the stick and the jump button in one row, with a wide spacer between them that pushes
 * them to opposite ends. Both controls report straight to the stage's view model: the stick sends
 * its tilt to Move, and the button sends its state to Jump.
 */
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.UI.Controller.View;
using static Kelvo.Main.View.Studio.Stage.StageButtons;
using static Kelvo.Main.View.Studio.Stage.StageParts;

namespace Kelvo.Main.View.Studio.Stage;

/// <summary>The row along the bottom of a stage, with the stick at its left end and the jump button at its right.</summary>
public sealed class MovementControlsTransform : Page<MainViewModel>
{
    /// <summary>
    /// 40 for a slot and 9 for the bottom margin make 49; there is no top padding. StageTransform
    /// insets its free middle by this height, so a change here moves that area too.
    /// </summary>
    public const float Height = SlotSize + Margin;

    private const float SlotSize = 40, Margin = 9;

    public MovementControlsTransform() => Build(
        new HorizontalLayoutGroup
        {
            ChildAlignment = Alignment.MiddleCenter, Padding = new(Left: Margin, Right: Margin, Bottom: Margin),
            ExpandsWidth = false, ExpandsHeight = false,
        },
        Stick(),
        Spacers.Wide(),
        new Square(SlotSize, JumpButton()));

    private StageViewModel Stage => Model.Studio.Stage;

    private Element Stick()
    {
        var stick = new JoyStick
        {
            OnStickTilt = { tilt => Stage.Move(tilt) },
            Colors = new() { Highlighted = Gray30, Pressed = Blue10 },
        };
        // The stick tints its target graphic, and this binding makes the white face that graphic,
        // so the highlight and press colours show on the knob.
        var face = new CornerRadius { Radius = 7, [CornerRadius.BodyProperty] = Bind(stick, node => node.TargetGraphic) };
        var knob = new Square(
            SlotSize,
            new Image { Color = Color.Clear },
            new Square(16, new CornerRadius { Radius = 8, Color = new BlackFade60() }),
            new Square(14, face, new Square(14, new Icon(Glyphs.Move, 8, Gray40))));
        return new Square(SlotSize, ImageOf(art => art.StageStickBackground), new Square(32, stick, knob).Named("Stick"));
    }

    private Element JumpButton()
    {
        // Press and release are reported apart, so the stage learns how long the button is held; a
        // plain click would give it a single event.
        var button = new EventTriggerButton
        {
            OnPointerDownEvent = { () => Stage.Jump(true) }, OnPointerUpEvent = { () => Stage.Jump(false) },
        };
        return new Square(22, [.. Shaded(button, radius: 11), new Square(22, ImageOf(art => art.StageJump))]).Named("Jump");
    }
}
