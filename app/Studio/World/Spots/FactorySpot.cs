using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>A place that shows an item, with a link to it.</summary>
public sealed class FactorySpot : Component;
