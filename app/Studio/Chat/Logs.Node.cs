namespace Kelvo.Studio.UI.View;

/// <summary>Puts a <see cref="UI.Logs"/> on the element of a scroll view.</summary>
public sealed class Logs : ComponentNode<UI.Logs>
{
    public static readonly BindableProperty<UI.Log?> LogOriginProperty =
        Mirror<UI.Log?>(nameof(LogOrigin), null, (body, value) => body.LogOrigin = value);

    public UI.Log? LogOrigin { get => GetValue(LogOriginProperty); set => SetValue(LogOriginProperty, value); }
}
