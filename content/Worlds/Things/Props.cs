using Kelvo.Engine.Animation;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Makes the things that one picks up. Like a seat they hold their user, who puts them back by walking on.</summary>
internal static class Props
{
    public static void AddTo(WorldScene world)
    {
        foreach (var prop in world.Places.Props)
        {
            var thing = world.Part(prop.Id);
            var grip = thing.AddComponent(new ParentConstraint
            {
                Weight = 0,
                PositionOffset = prop.Held.Position,
                RotationOffset = new Vector3(0, 0, prop.Held.Roll.Degrees),
            });
            var spot = world.AddSpot($"Hold{prop.Id}", thing.Transform.Position, prop.Yaw, prop.Reach);
            Seats.Hold(spot, PlayerState.Chair, prop.Position, prop.Yaw);
            Seats.KeepHeadStill(spot);
            spot.AddComponent(new EmoteAction { ExcuteClipName = prop.Clip });
            spot.AddComponent(new ParentConstraintAction { Constraint = grip, DestBone = prop.Held.Bone });
        }
    }
}
