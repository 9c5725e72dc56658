/*
 * Builds a world's scenery and lighting from its art folder, writes them to an asset bundle, opens
 * the scene from that bundle and compares a rendering with the art's own picture. The camera
 * stands where the art's `cover` place puts it, so both pictures share one view.
 */
using Kelvo.Content.Worlds;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Content.Tests;

public sealed class WorldArtTests : BuiltContent
{
    [Theory]
    [InlineData("ArdelMain")]
    [InlineData("Atelier")]
    [InlineData("Welcome")]
    public void A_world_that_has_been_through_a_bundle_looks_like_the_picture_of_its_art(string name)
    {
        var folder = Path.Combine(ArtFolder, "../worlds", name);
        var art = new WorldArt(folder);
        SceneObject[] roots = [art.Scenery(), art.Lighting()];
        var bundle = AssetBundle.FromBytes(name, new BundleWriter().AddScene(name, roots).ToBytes());
        // The originals go once their bytes are written and before the scene is opened, so what is
        // drawn can only come from the bundle.
        Array.ForEach(roots, root => root.DestroyNow());
        bundle.Load<SceneAsset>(name)!.Open();

        var cover = art.Places["cover"]!;
        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = (float)cover["fov"]!, Far = 400 });
        camera.Transform.Position = WorldArt.VectorOf(cover["position"]);
        camera.Transform.LookAt(WorldArt.VectorOf(cover["target"]));
        camera.Target = new RenderTexture(640, 360) { Samples = 4 };
        camera.Render();

        // The art's picture has people in it, and the losses of a JPEG file.
        var drawn = Gallery.Keep(camera.Target.ReadBack(), $"content/world-{name}");
        var painted = Picture.Decode(File.ReadAllBytes(Path.Combine(folder, "picture.jpg")));
        // Up to a tenth of the picture may differ, which is 23,040 of 640 × 360 pixels.
        Assert.InRange(Gallery.Difference(painted, drawn, tolerance: 20), 0, 0.1f);
    }
}
