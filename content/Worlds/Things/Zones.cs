/*
 * Makes each zone a trigger box that people can pass through, with a component for flight or for a
 * change of speed.
 */
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;
using Kelvo.Studio.World;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Marks where people fly, and where they go faster or slower.</summary>
internal static class Zones
{
    public static void AddTo(WorldScene world)
    {
        foreach (var zone in world.Places.Zones)
        {
            var volume = WorldScene.Add($"{zone.Kind}Zone", world.Root("Zones"), (zone.Min + zone.Max) / 2);
            volume.Layer = Layers.Named(StageLayers.IgnoreRaycast);
            // Abs allows the corners in either order: 4 and 1 on an axis give the middle 2.5 and
            // the size 3.
            volume.AddComponent(new BoxCollider { IsTrigger = true, Size = Vector3.Abs(zone.Max - zone.Min) });
            volume.AddComponent<Component>(
                zone.Kind == Places.ZoneKind.Fly ? new FlyZone() : new SpeedChangerZone { EnterValue = zone.Factor });
        }
    }
}
