using Kelvo.Engine.Physics;

namespace Kelvo.Studio.Player;

/// <summary>Finds a player's ground; the engine's limits for slopes, steps and ledges are those of the worlds.</summary>
public sealed class PlayerGroundDetection : GroundDetection;
