using Kelvo.Engine.Animation;
using static Kelvo.Engine.Markup.PropertiesOf<Kelvo.View.AnimatedButtonTransform>;

namespace Kelvo.View;

/// <summary>
/// A button that takes the look of each state from a controller. Its clips colour the button's own graphic, which is the
/// rim, and its child "Foreground", which is the ground; they dim a label or an icon through the button's group.
/// </summary>
public abstract class AnimatedButtonTransform : Element
{
    public static readonly BindableProperty<bool> InteractableProperty = Declare<bool>(nameof(Interactable), true);
    public static readonly BindableProperty<AnimatorController?> RuntimeAnimatorControllerProperty =
        Declare<AnimatorController?>(nameof(RuntimeAnimatorController));

    private readonly Button control;

    protected AnimatedButtonTransform() => Build(
        control = new Button
        {
            Transition = ControlTransition.Animation, OnClick = { OnClick },
            [Button.InteractableProperty] = Bind(this, button => button.Interactable),
        },
        new AnimatorNode { [AnimatorNode.ControllerProperty] = Bind(this, button => button.RuntimeAnimatorController) },
        new CanvasGroup());

    public Signal OnClick { get; } = new();

    public bool Interactable { get => GetValue(InteractableProperty); set => SetValue(InteractableProperty, value); }

    /// <inheritdoc cref="Control.IsFirstFocus"/>
    public bool IsFirstFocus { get => control.IsFirstFocus; set => control.IsFirstFocus = value; }

    public AnimatorController? RuntimeAnimatorController
    {
        get => GetValue(RuntimeAnimatorControllerProperty);
        set => SetValue(RuntimeAnimatorControllerProperty, value);
    }
}
