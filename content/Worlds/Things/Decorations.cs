using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Studio.World;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Adds what nobody uses: decorations of a season, the view of the card's picture, and who the light is for.</summary>
internal static class Decorations
{
    public static void AddTo(WorldScene world)
    {
        foreach (var name in world.Places.Seasonal)
            world.Root("Seasons").AddComponent(new ChristmasOnly { Target = world.Part(name) });

        var cover = world.Root("CoverView");
        cover.Transform.Position = world.Places.Cover.Position;
        cover.Transform.LookAt(world.Places.Cover.Target);
        cover.AddComponent(new VirtualCamera { Priority = int.MinValue, FieldOfView = world.Places.Cover.Fov });
        cover.AddComponent<PreviewOnly>();

        world.Sun.AddComponent(new PlayerLighting
        {
            Lights = [.. world.Roots.SelectMany(root => root.GetComponentsInTree<SpotLighting>(includeInactive: true))],
        });
    }
}
