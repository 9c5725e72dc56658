using Kelvo.Engine.Animation;

namespace Kelvo.Engine.Markup;

/// <summary>Plays a controller on its element and on children that its clips name.</summary>
public class AnimatorNode : ComponentNode<Animator>
{
    public static readonly BindableProperty<AnimatorController?> ControllerProperty =
        Mirror<AnimatorController?>(nameof(Controller), null, (body, value) => body.Controller = value);

    public AnimatorController? Controller { get => GetValue(ControllerProperty); set => SetValue(ControllerProperty, value); }
}
