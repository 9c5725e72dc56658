namespace Kelvo.Studio.World.PopUp.View;

/// <summary>Moves its element to a popup spot's point on the screen.</summary>
public sealed class PopupPanel : ComponentNode<PopUp.PopupPanel>
{
    public static readonly BindableProperty<PopupSpot?> TargetPopupSpotProperty =
        Mirror<PopupSpot?>(nameof(TargetPopupSpot), null, (body, value) => body.popupSpot = value);

    public PopupSpot? TargetPopupSpot
    {
        get => GetValue(TargetPopupSpotProperty);
        set => SetValue(TargetPopupSpotProperty, value);
    }
}
