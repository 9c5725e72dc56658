using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>A place that shows a card of information while the player is near.</summary>
public sealed class PopupSpot : Component;
