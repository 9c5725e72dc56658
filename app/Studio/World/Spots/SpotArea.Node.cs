namespace Kelvo.Studio.World.View;

/// <summary>Puts a <see cref="World.SpotArea"/> on the element that holds the spots' buttons and cards.</summary>
public sealed class SpotArea : ComponentNode<World.SpotArea>
{
    public static readonly BindableProperty<UIRect?> RoomProperty =
        Mirror<UIRect?>(nameof(Room), null, (body, value) => body.Room = value);

    public UIRect? Room { get => GetValue(RoomProperty); set => SetValue(RoomProperty, value); }
}
