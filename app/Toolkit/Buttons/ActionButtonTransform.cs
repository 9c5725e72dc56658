namespace Kelvo.View;

/// <summary>A round button, to which its host adds an icon as a further child.</summary>
public class ActionButtonTransform : AnimatedButtonTransform
{
    public ActionButtonTransform() => Build(
        new LayoutElement { PreferredWidth = 24, PreferredHeight = 24 },
        new CornerRadius { Radius = 12 },
        new Element
        {
            Name = "Foreground", X = Fixed(22), Y = Fixed(22), Children = { new CornerRadius { Radius = 11 }, Shadows.Low() },
        });
}

/// <summary>The white round button.</summary>
public sealed class DefaultActionButtonTransform : ActionButtonTransform
{
    public DefaultActionButtonTransform() =>
        this[RuntimeAnimatorControllerProperty] = Bind<ViewModel>(model => model.Resources.ActionButtonRuntimeAnimatorController);
}

/// <summary>The blue round button.</summary>
public sealed class PrimaryActionButtonTransform : ActionButtonTransform
{
    public PrimaryActionButtonTransform() =>
        this[RuntimeAnimatorControllerProperty] =
            Bind<ViewModel>(model => model.Resources.PrimaryButtonRuntimeAnimatorController);
}
