namespace Kelvo.Studio.UI.View;

/// <summary>Puts an <see cref="UI.Announcement"/> on the element of a text.</summary>
public sealed class AnnouncementNode : ComponentNode<UI.Announcement>
{
    public static readonly BindableProperty<Graphic?> GroundProperty =
        Mirror<Graphic?>(nameof(Ground), null, (body, value) => body.Ground = value);

    public Graphic? Ground { get => GetValue(GroundProperty); set => SetValue(GroundProperty, value); }
}
