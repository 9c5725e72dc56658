using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.PopUp;

namespace Kelvo.Studio.World;

/// <summary>A place that shows a card of information while the player stands in it.</summary>
public sealed class PopupSpot : Spot
{
    [Setting, Required]
    public PopupsData? PopupsData { get => field.OrNull(); set; }

    /// <summary>The point at which the card is shown.</summary>
    [Setting, Required]
    public SceneTransform? DisplayTarget { get => field.OrNull(); set; }

    protected override Vector3 DisplayPosition => (DisplayTarget ?? Transform).Position;

    protected override void OnPlayerEnter(SceneObject player) => SceneController?.OnEnterPopup(this);

    protected override void OnPlayerExit(SceneObject player) => SceneController?.OnExitPopup(this);
}
