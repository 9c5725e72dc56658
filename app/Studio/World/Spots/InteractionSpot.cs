using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>A place where the player can do something: sit, pose, press a button.</summary>
public sealed class InteractionSpot : Component;
