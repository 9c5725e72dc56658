/*
 * Checks the drawing of characters and their surroundings: culling of skinned meshes, highlights
 * round a model, atmosphere with fog, and a sun that yields to spots. Each test sets up a scene
 * with the helpers of DrawingTest, then steps or draws the host so that components act, and reads
 * back pixels or light settings. Time matters in the highlight test, where every step and draw
 * moves the fades on.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class CharacterDrawingTests : DrawingTest
{
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(9, 0, true)]
    [InlineData(9, 100, false)]
    [InlineData(18, 100, true)]
    public void A_skinned_mesh_is_culled_by_where_its_bones_and_shapes_take_it(float boneX, float shape, bool isCulled)
    {
        // The view reaches from -1 to 1 in x. A bone at 9 takes the square out of it, the full
        // shape brings it back by 9, and a bone at 18 leaves it at 9 even so.
        var mesh = Square();
        mesh.BindPoses = [Matrix4x4.Identity];
        mesh.BoneWeights = [.. Enumerable.Repeat(new BoneWeight { Weight0 = 1 }, 4)];
        mesh.AddBlendShapeFrame("Back", 100, [.. Enumerable.Repeat(new Vector3(-9, 0, 0), 4)]);
        var bone = new SceneObject("Bone");
        bone.Transform.Position = new Vector3(boneX, 0, 0);
        var skin = new SceneObject("Skin").AddComponent(
            new SkinnedRenderer { Mesh = mesh, Material = Unlit(Red), Bones = [bone], BlendShapeWeights = [shape] });
        // Vertices follow the bone, so the renderer's own height of 50 must affect neither the
        // culling nor the picture.
        skin.Transform.Position = new Vector3(0, 50, 0);

        Assert.Equal(isCulled, mesh.BoneBoxes.IsOutOfSight(skin, new Frustum(Camera)));
        AssertColor(isCulled ? Color.Black : Red, Host.Draw());
    }

    [Fact]
    public void A_highlight_runs_round_the_whole_model_and_fades_in_and_out()
    {
        var model = new SceneObject("Model");
        Show(Square(0.25f), Unlit(Red), x: -0.25f).Owner.SetParent(model);
        Show(Square(0.25f), Unlit(Red), x: 0.25f).Owner.SetParent(model);
        var highlighter = model.AddComponent(
            new Highlighter { ConstantColor = Green, IsConstantOn = true, Easing = HighlightEasing.CubicIn });
        // Half of the 0.15 s fade: the cubic easing gives 0.5 cubed, or 0.125.
        Host.Step(seconds: 0.075f);
        Assert.Equal(0.125f, highlighter.Color.A, 3);

        Host.Step(10);
        var picture = Draw("highlight");
        // The two squares end at 0.5, so 0.505 is the first pixel outside them. The one at 0.005
        // touches their seam, where no outline may show.
        AssertColor(Green, picture, x: 0.505f, tolerance: 30);
        AssertColor(Red, picture, x: 0.005f);
        AssertColor(Color.Black, picture, x: 0.6f);

        highlighter.IsConstantOn = false;
        AssertColor(Color.Black, Host.Draw(0.15f), x: 0.505f);

        highlighter.IsTweenOn = true;
        highlighter.TweenSeconds = 0.2f;
        highlighter.TweenGradient = new Gradient { ColorKeys = [new(Blue, 0)], AlphaKeys = [new(0, 0), new(1, 1)] };
        // The alpha climbs to 1 within one TweenSeconds and is back at 0 after the next.
        AssertColor(Blue, Host.Draw(highlighter.TweenSeconds), x: 0.505f, tolerance: 30);
        AssertColor(Color.Black, Host.Draw(highlighter.TweenSeconds), x: 0.505f);
    }

    [Fact]
    public void An_atmosphere_lights_from_above_and_below_and_fogs_by_distance_while_it_is_enabled()
    {
        Show(Ball(), new RenderMaterial(Shader.LitName));
        var before = Host.Draw();
        var air = new SceneObject("Air").AddComponent(new Atmosphere { SkyLight = Blue, GroundLight = Red });
        var picture = Draw("atmosphere");
        // At y = 0.4 on a ball of radius 0.8 the normal's y is 0.5, so the sky's share is (1 +
        // 0.5) / 2 = 0.75.
        AssertColor(new Color(0.25f, 0, 0.75f), picture, y: 0.4f, tolerance: 6);
        AssertColor(new Color(0.75f, 0, 0.25f), picture, y: -0.4f, tolerance: 6);

        Camera.IsOrthographic = false;
        air.Fog = Green with { A = 0.5f };
        // The ball's front is 5 - 0.8 = 4.2 from the camera, halfway to the end of the fog. With
        // alpha 0.5 that mixes in a quarter of green and leaves three quarters of (0.5, 0, 0.5).
        air.FogEnd = 2 * 4.2f;
        AssertColor(new Color(0.375f, 0.25f, 0.375f), Host.Draw(), tolerance: 8);

        Camera.IsOrthographic = true;
        air.Enabled = false;
        Assert.Equal(0, Gallery.Difference(before, Host.Draw()));
    }

    [Fact]
    public void The_sun_gives_way_to_a_spots_light_while_somebody_stands_there()
    {
        var sun = Shine(Vector3.UnitZ);
        var walker = new SceneObject("Walker");
        sun.Owner.AddComponent(new SpotLighting { Subject = walker, Spots = [new(Vector3.Zero, Vector3.UnitX, Red)] });
        Host.Step(2);
        Assert.Equal(Red, sun.Color);
        Assert.Equal(1, sun.Transform.Forward.X, 3);

        walker.Transform.Position = new Vector3(5, 0, 0);
        Host.Step();
        Assert.Equal(Color.White, sun.Color);
        Assert.Equal(1, sun.Transform.Forward.Z, 3);

        walker.Transform.Position = Vector3.Zero;
        Host.Step();
        // A colour set from outside while the spot rules is overridden at the next step, but kept
        // as the one the sun returns to.
        sun.Color = Blue;
        Host.Step();
        Assert.Equal(Red, sun.Color);

        walker.Transform.Position = new Vector3(5, 0, 0);
        Host.Step();
        Assert.Equal(Blue, sun.Color);
    }
}
