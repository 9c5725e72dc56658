using Kelvo.Engine.Drawing;
using Kelvo.Engine.Gltf;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Gives a world what stops people: the solids of <c>collision.glb</c>, and unseen walls along its bounds.</summary>
internal static class Solids
{
    /// <summary>The art's poles, pots and rails. The camera passes them, or it would jump at each one.</summary>
    private const string Slender = "Slender";

    private const string Shell = "Shell";

    private const float WallThickness = 2;

    private static int UnseenByCamera => Layers.Named(StageLayers.IgnoreRaycast);

    public static void AddTo(WorldScene world)
    {
        var solids = GltfScene.Read("Solids", File.ReadAllBytes(Path.Combine(world.Folder, "collision.glb")));
        foreach (var solid in solids.Children)
        {
            // What is solid of a thing that moves or hides goes with it.
            var owner = world.Scenery.FindChild(solid.Name)
                ?? WorldScene.Add(solid.Name, world.Scenery, solid.Transform.Position);
            owner.AddComponent(new MeshCollider { Mesh = solid.GetComponent<Renderer>()!.Mesh });
        }

        solids.DestroyNow();
        world.Part(Slender).Layer = UnseenByCamera;
        world.Part(Shell).Layer = Layers.Named(StageLayers.Shell);
        Enclose(world.Root("Bounds"), world.Places.Bounds);
    }

    private static void Enclose(SceneObject walls, Places.Box bounds)
    {
        walls.Layer = UnseenByCamera;
        var middle = (bounds.Min + bounds.Max) / 2;
        var outside = Vector3.Abs(bounds.Max - bounds.Min) + new Vector3(2 * WallThickness);
        for (var axis = 0; axis < 3; axis++)
        {
            foreach (var side in (int[])[-1, 1])
            {
                walls.AddComponent(new BoxCollider
                {
                    Center = middle.WithElement(axis, middle[axis] + side * (outside[axis] - WallThickness) / 2),
                    Size = outside.WithElement(axis, WallThickness),
                });
            }
        }
    }
}
