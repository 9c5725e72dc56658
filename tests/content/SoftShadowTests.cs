/*
 * Measures how dark the ground is at one spot before a figure's feet while colliders, height and
 * the component itself change. The first reading is the reference for the later ones, so the steps
 * must keep their order.
 */
using Kelvo.Content.Thumbnails;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Tests;

public sealed class SoftShadowTests : BuiltContent
{
    [Fact]
    public void The_shadow_lies_on_the_ground_that_is_found_pales_with_height_and_goes_with_its_component()
    {
        using var booth = new PhotoBooth(Host, Storage);
        booth.Show(NewCharacter("F00"), "f-wait");
        var camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 20, BackgroundColor = Color.White });
        camera.Transform.Position = new Vector3(0, 1, 3);
        camera.Transform.LookAt(Vector3.Zero);
        var shadow = booth.Sitter.AddComponent<SoftShadow>();
        var standing = GroundBeforeTheFeet();
        Assert.InRange(standing, 170, 245);

        var floor = new SceneObject("Floor").AddComponent(new BoxCollider { Center = -Vector3.UnitY / 2 });
        booth.Sitter.AddComponent(new SphereCollider { Radius = 0.1f });
        shadow.GroundLayers = Layers.Everything;
        var seat = new SceneObject("Seat").AddComponent(new BoxCollider { Size = new Vector3(0.4f, 0.9f, 0.4f) });
        // Neither the wearer's own sphere nor a seat around the feet may be taken for the ground.
        Assert.InRange(GroundBeforeTheFeet(), standing - 2, standing + 2);

        seat.DestroyNow();
        booth.Sitter.Transform.Position = new Vector3(0, 2, 0);
        // Paler by at least 5, yet still short of pure white.
        Assert.InRange(GroundBeforeTheFeet(), standing + 5, 253);

        // A trigger does not count as ground, so the white background must be left untouched.
        floor.IsTrigger = true;
        Assert.Equal(255, GroundBeforeTheFeet());

        shadow.DestroyNow();
        Assert.DoesNotContain(Scene.Main.Roots, root => root.Name == nameof(SoftShadow));

        // Gives the green channel: 255 for the white background, less under the shadow.
        int GroundBeforeTheFeet()
        {
            var picture = Host.Draw();
            var pixel = camera.WorldToScreen(new Vector3(0, 0, 0.25f));
            return picture[(int)pixel.X, (int)pixel.Y].G;
        }
    }
}
