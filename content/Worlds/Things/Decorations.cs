using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Studio.World;

namespace Kelvo.Content.Worlds.Things;

/// <summary>
/// Adds what nobody uses: decorations of a season, the view of the card's picture, who the light is for, and what gives way to
/// the camera.
/// </summary>
internal static class Decorations
{
    /// <summary>The materials that yield and are walls, or hang flat on one.</summary>
    private static readonly string[] Upright = ["Signs", "Pictures", "Partition"];

    /// <summary>All that yield, save the ground at the user's feet. No wall of a room is made of them.</summary>
    private static readonly string[] Yielding = ["Leaves", "Glow", "Plain", "Water", "Wood", .. Upright];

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
        world.Scenery.AddComponent(new ClearSight { Renderers = [.. RenderersThatYield(world)] });
    }

    private static IEnumerable<Renderer> RenderersThatYield(WorldScene world)
    {
        foreach (var renderer in world.Roots.SelectMany(root => root.GetComponentsInTree<Renderer>(includeInactive: true)))
        {
            var yielding = renderer.Materials.OfType<RenderMaterial>().Where(one => Yielding.Contains(one.Name)).ToList();
            foreach (var material in yielding)
            {
                material.SetKeyword(ClearSight.Keyword, true);
                material.SetFloat("_IsUpright", Upright.Contains(material.Name) ? 1 : 0);
            }

            if (yielding is not [])
                yield return renderer;
        }
    }
}
