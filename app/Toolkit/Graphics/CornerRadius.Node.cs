namespace Kelvo.UI.View;

/// <summary>
/// A filled rounded rectangle. It takes its arc sprite from the view model, and draws nothing until there is one.
/// </summary>
public sealed class CornerRadius : RoundedNode<UI.CornerRadius>
{
    public static readonly BindableProperty<Sprite?> SpriteProperty =
        Mirror<Sprite?>(nameof(Sprite), null, (body, value) => body.Sprite = value);

    private static readonly Binding SharedArc = Bind<ViewModel>(model => model.Resources.Arc);

    public CornerRadius() => this[SpriteProperty] = SharedArc;

    public Sprite? Sprite { get => GetValue(SpriteProperty); set => SetValue(SpriteProperty, value); }
}
