/*
 * Draws the toon material on squares and balls and compares single points, or counts of black
 * outline pixels, with values worked out by hand. The constructor gives each test a lit and a
 * shade colour, no ambient light and a blue background; a test then changes the material, light or
 * camera. ShowToon comes last before drawing, because it sets the remaining floats and validates
 * the material, which turns the blend mode into a queue and keywords.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Hosting;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class ToonTests : DrawingTest
{
    /// <summary>
    /// Lit and Shade differ in red and green but share their blue, 0.4, so a test can tell both
    /// from the blue background and from a black outline.
    /// </summary>
    private static readonly Color Lit = new(0.8f, 0.6f, 0.4f);
    private static readonly Color Shade = new(0.4f, 0.2f, 0.4f);

    // A square that faces the light, a quarter of a second on, seen in the red one of its texture's quarters.
    private static readonly Dictionary<string, (Action<ToonTests> Set, Color Expected)> Features = new()
    {
        ["texture offset"] = (test => test.Paint("_MainTex").SetTextureOffset("_MainTex", new(0.5f, 0)), Lit * Green),
        ["scrolling"] = (test => test.Paint("_MainTex").SetFloat("_UvAnimScrollY", 2), Lit * Blue),
        ["rotation"] = (test => test.Paint("_MainTex").SetFloat("_UvAnimRotation", 1), Lit * Green),
        ["masked scrolling"] = (test =>
        {
            // In a quarter of a second this scrolls by 2 * 0.25 = 0.5, which would show blue; the
            // black mask holds the texture still at red.
            test.Paint("_MainTex").SetFloat("_UvAnimScrollY", 2);
            test.Paint("_UvAnimMaskTexture", Color.Black);
        }, Lit * Red),
        ["cut out by the texture"] = (test =>
        {
            // Alpha 0.6 lies below the raised cutoff of 0.7, so the background shows through.
            test.Paint("_MainTex", Red with { A = 0.6f }).SetFloat("_Cutoff", 0.7f);
            test.toon.SetFloat("_BlendMode", (int)ToonBlendMode.Cutout);
        }, Blue),
        ["half the light's hue"] = (test =>
        {
            // Half the attenuation takes the light halfway to white: (1, 0.5, 0) becomes (1, 0.75,
            // 0.5).
            test.light.Color = new Color(1, 0.5f, 0);
            test.toon.SetFloat("_LightColorAttenuation", 0.5f);
        }, Lit * new Color(1, 0.75f, 0.5f)),
        ["ambient light"] = (test =>
        {
            // With the light off only ambient remains: one Grey is its colour, the other the
            // intensity of 0.5.
            test.light.Enabled = false;
            Light.Ambient = Grey;
            test.toon.SetFloat("_IndirectLightIntensity", 0.5f);
        }, Lit * Grey * Grey),
        ["a lesser light in the shade"] = (test =>
        {
            // The new light from behind becomes the main one and leaves the square in full shade.
            // The red one in front then adds half of Lit's red: 0.4 + 0.8 / 2 = 0.8.
            test.light.Color = Red;
            Shine(-Vector3.UnitZ);
        }, Shade with { R = Shade.R + Lit.R / 2 }),
        ["shading grade"] = (test => test.Paint("_ShadingGradeTexture", Color.Black), Shade),
        ["flattened normal map"] = (test => test.Paint("_BumpMap", new Color(1, 0.5f, 0.52f)).SetFloat("_BumpScale", 0), Lit),
        ["emission map"] = (test => test.Paint("_EmissionMap").SetColor("_EmissionColor", Grey * Grey), Lit with { R = 1 }),
        ["lifted, sharpened and painted rim"] = (test =>
        {
            // Seen head on the rim is 0, the lift makes it 0.5 and the power 0.5 * 0.5 = 0.25,
            // which the texture lets through in green only.
            test.Paint("_RimTexture", Green).SetColor("_RimColor", Color.White);
            test.toon.SetFloat("_RimLift", 0.5f);
            test.toon.SetFloat("_RimFresnelPower", 2);
        }, Lit with { G = Lit.G + 0.25f }),
        ["rim kept out of the shade"] = (test =>
        {
            // A lift of 1 gives the full rim even head on. With a mix of 0.75, three quarters of
            // it follow the light and vanish in the shade, leaving 0.25.
            test.light.Transform.LookAt(-Vector3.UnitZ);
            test.toon.SetColor("_RimColor", Green);
            test.toon.SetFloat("_RimLift", 1);
            test.toon.SetFloat("_RimLightingMix", 0.75f);
        }, Shade with { G = Shade.G + 0.25f }),
        ["lit from behind and seen from there"] = (test =>
        {
            // Without culling the back is drawn, and its normal must be turned towards the viewer
            // or it would come out in shade.
            test.toon.SetFloat("_CullMode", (int)CullMode.Off);
            test.light.Transform.LookAt(-Vector3.UnitZ);
            test.Camera.Transform.Position = 5 * Vector3.UnitZ;
            test.Camera.Transform.LookAt(Vector3.Zero);
        }, Lit),
    };

    /// <summary>
    /// C# runs these initialisers before the base constructor, so they must not need anything that
    /// it sets up.
    /// </summary>
    private readonly RenderMaterial toon = new(Shader.ToonName);
    private readonly Light light = Shine(Vector3.UnitZ);

    public ToonTests()
    {
        Light.Ambient = Color.Black;
        Camera.BackgroundColor = Blue;
        toon.SetColor("_Color", Lit);
        toon.SetColor("_ShadeColor", Shade);
    }

    /// <summary>
    /// Only the names go to the test runner; Each_parameter_shows looks up the action and the
    /// colour by name.
    /// </summary>
    public static TheoryData<string> FeatureNames => [.. Features.Keys];

    [Theory]
    [MemberData(nameof(FeatureNames))]
    public void Each_parameter_shows(string feature)
    {
        // The change has to come before ShowToon, whose validation acts on settings such as
        // _BlendMode.
        Features[feature].Set(this);
        ShowToon(Square());

        AssertColor(Features[feature].Expected, Host.Draw(0.25f), -0.25f, -0.25f);
    }

    // Lit from the right, the unit ball's N.L is its x.
    [Theory]
    [InlineData(0f, 1f, 0.05f, 1f)]
    [InlineData(0f, 1f, -0.05f, 0f)]
    [InlineData(0.5f, 1f, 0.45f, 0f)]
    [InlineData(-0.5f, 0.5f, -0.125f, 0.5f)]
    [InlineData(1f, 0.9f, 0.8f, 0f)]
    public void The_threshold_moves_and_softens(float shift, float toony, float x, float litShare)
    {
        // The expected shares fit a ramp from the shift up to lerp(1, shift, toony). For -0.5 and
        // 0.5 it runs from -0.5 to 0.25, so x = -0.125 is halfway. With toony at 1 it is a hard
        // step at the shift.
        light.Transform.LookAt(-Vector3.UnitX);
        ShowToon(Ball(1), ("_ShadeShift", shift), ("_ShadeToony", toony));

        AssertColor(Color.Lerp(Shade, Lit, litShare), Host.Draw(), x);
    }

    [Fact]
    public void The_shade_has_its_own_texture_which_may_be_the_main_one()
    {
        // Light from behind leaves only the shade colour to be seen.
        light.Transform.LookAt(-Vector3.UnitZ);
        toon.SetTexture("_MainTex", Quarters());
        toon.SetTexture("_ShadeTexture", toon.GetTexture("_MainTex"));
        ShowToon(Square());
        AssertColor(Shade * Red, Host.Draw(), -0.25f, -0.25f);

        toon.SetTexture("_ShadeTexture", new Texture2D(new Picture(1, 1, [(Color32)Grey])));
        // Red alone survives, so the shade texture multiplies the main one and does not replace
        // it.
        AssertColor(Shade * Grey * Red, Host.Draw(), -0.25f, -0.25f);
    }

    [Fact]
    public void Matcap_rim_and_emission_are_added_even_in_the_dark()
    {
        light.Enabled = false;
        toon.SetColor("_EmissionColor", new Color(0.2f, 0, 0));
        toon.SetColor("_RimColor", Green);
        ShowToon(Ball(1));
        // At x = 0.795 the normal's share towards the viewer is sqrt(1 - 0.632), about 0.61, which
        // leaves a rim of about 0.4.
        AssertColor(new Color(0.2f, 0.4f, 0), Host.Draw(), 0.795f);

        // The rim goes to black so that only emission and matcap add up. The ball's normals then
        // pick the quarters as they lie in the picture: blue at the upper left, green at the lower
        // right.
        toon.SetColor("_RimColor", Color.Black);
        toon.SetTexture("_SphereAdd", Quarters());
        var picture = Draw("toon-matcap");
        AssertColor(new Color(0.2f, 0, 1), picture, -0.5f, 0.5f);
        AssertColor(new Color(0.2f, 1, 0), picture, 0.5f, -0.5f);
    }

    [Theory]
    [InlineData(255, 128, 1, 0)]
    [InlineData(128, 255, 0, 1)]
    public void A_normal_map_tilts_the_surface_along_its_texture_axes(byte red, byte green, float x, float y)
    {
        light.Transform.LookAt(new Vector3(-x, -y, 0));
        toon.SetTexture("_BumpMap", new Texture2D(new Picture(1, 1, [new Color32(red, green, 255)])));
        // The light grazes the flat square, so an untilted normal gives 0. Channels of 255, 128
        // and 255 give about (1, 0, 1), normalised to 0.71 towards the light, which passes the
        // threshold of 0.5. A flipped axis would give shade.
        ShowToon(Square(), ("_ShadeShift", 0.5f));

        AssertColor(Lit, Host.Draw());
    }

    // The camera sees 2 * size metres on 200 pixels.
    [Theory]
    [InlineData(1, 10f, 1f, 10)]
    [InlineData(1, 10f, 2f, 5)]
    [InlineData(2, 10f, 1f, 10)]
    [InlineData(2, 10f, 2f, 10)]
    [InlineData(1, 0.3f, 1f, 1)]
    [InlineData(0, 10f, 1f, 0)]
    public void An_outline_keeps_its_width_in_the_world_or_on_the_screen(int mode, float width, float size, int pixels)
    {
        Host.Resize(300, 200);
        Camera.OrthographicSize = size;
        // Without antialiasing a pixel is either outline or not, so pure black can be counted.
        Screen.AntiAliasing = 0;
        ShowToon(Ball(), ("_OutlineWidthMode", mode), ("_OutlineWidth", width));
        var picture = Draw($"toon-outline-{mode}-{width}-{size}");

        // Each count runs from the picture's edge to its middle and meets one side of the outline.
        // In the world, 10 is 0.1 metres: 10 pixels at size 1 and 5 at size 2. On the screen it
        // stays 10. A width of 0.3 still gives one pixel. The wide picture shows that both
        // directions agree.
        Assert.Equal(pixels, Enumerable.Range(0, 150).Count(x => picture[x, 100] == (Color32)Color.Black));
        Assert.Equal(pixels, Enumerable.Range(0, 100).Count(y => picture[150, y] == (Color32)Color.Black));
    }

    // The back of a flat strand of hair: only its hull shows.
    [Fact]
    public void An_outline_is_as_wide_at_a_sharp_edge()
    {
        Screen.AntiAliasing = 0;
        var back = Square();
        // The reversed order turns the square's back to the camera, where it is culled.
        back.SetSubmesh(0, [3, 2, 1, 0], MeshTopology.Quads);
        // The normals lean only partly outwards, yet the outline must reach its full width
        // sideways.
        back.Normals = Array.ConvertAll(back.Vertices, at => Vector3.Normalize(new Vector3(at.X, 0, 1)));
        ShowToon(back, ("_OutlineWidthMode", 1), ("_OutlineWidth", 10));
        var picture = Draw("toon-outline-sharp");

        // 100 pixels for the square and 10 on either side.
        Assert.Equal(120, Enumerable.Range(0, picture.Width).Count(x => picture[x, 100] == (Color32)Color.Black));
    }

    // Its hull must not fold over in front of it.
    [Fact]
    public void No_outline_shows_in_a_shallow_groove()
    {
        var groove = Square(0.05f);
        // The normals lean inwards, so the two sides of the hull move towards each other and could
        // cross.
        groove.Normals = Array.ConvertAll(groove.Vertices, at => Vector3.Normalize(new Vector3(-5 * at.X, 0, -1)));
        ShowToon(groove, ("_OutlineWidthMode", 1), ("_OutlineWidth", 10));

        Assert.DoesNotContain((Color32)Color.Black, Draw("toon-outline-groove").Pixels);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0.5f)]
    public void An_outline_has_its_own_colour_or_takes_on_the_surfaces(int colorMode, float shareOfSurface)
    {
        toon.SetColor("_OutlineColor", Grey);
        toon.SetFloat("_OutlineLightingMix", 0.5f);
        ShowToon(Ball(), ("_OutlineWidthMode", 1), ("_OutlineWidth", 10), ("_OutlineColorMode", colorMode));

        // The hull seen at the rim faces away from the light, so the surface colour it takes on is
        // Shade, mixed in by half in mode 1.
        AssertColor(Grey * Color.Lerp(Color.White, Shade, shareOfSurface), Draw($"toon-outline-colour-{colorMode}"), 0.83f);
    }

    [Fact]
    public void An_outline_on_the_screen_thins_beyond_its_greatest_distance()
    {
        // Only in perspective does distance change the size of things on the screen.
        Camera.IsOrthographic = false;
        Camera.FieldOfView = 30;
        Screen.AntiAliasing = 0;
        ShowToon(Ball(), ("_OutlineWidthMode", 2), ("_OutlineWidth", 10), ("_OutlineScaledMaxDistance", 2.5f));
        var picture = Host.Draw();

        // An outline of 10 pixels is down to about half, as the ball is about twice as far away as
        // the greatest distance.
        Assert.InRange(Enumerable.Range(0, 100).Count(x => picture[x, 100] == (Color32)Color.Black), 5, 6);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cut_edge_is_smooth_and_solid(bool asGpu)
    {
        Sampling.AlwaysMultisamples = asGpu;
        toon.SetTexture("_MainTex", new Texture2D(new Picture(2, 1, [new Color32(255, 255, 255, 0), (Color32)Color.White])));
        // The roll makes the edge cut across pixels at a slant, so a smooth edge must leave partly
        // covered ones.
        Camera.Transform.LocalEulerAngles = new Vector3(0, 0, 20);
        ShowToon(Square(2), ("_BlendMode", (int)ToonBlendMode.Cutout));
        var pixels = Draw($"toon-cutout-{asGpu}").Pixels;

        // The background has red 0 and the lit surface 0.8 * 255 = 204; values well between them
        // are blended edge pixels. Too few mean a jagged edge, too many a blurred one.
        Assert.InRange(pixels.Count(pixel => pixel.R is > 20 and < 180), 50, 400);
        Assert.All(pixels, pixel => Assert.Equal(255, pixel.A));
    }

    [Fact]
    public void The_width_texture_takes_the_outline_away()
    {
        toon.SetTexture("_OutlineWidthTexture", new Texture2D(1, 1));
        ShowToon(Ball(), ("_OutlineWidthMode", 1), ("_OutlineWidth", 10));

        // Surface and shade have a blue of 0.4 * 255 = 102 and the background 255, so anything
        // below 90 would be outline, even a blended pixel of it.
        Assert.DoesNotContain(Host.Draw().Pixels, pixel => pixel.B < 90);
    }

    [Theory]
    [InlineData(ToonBlendMode.Opaque, 0.2f, 1f, 2000)]
    [InlineData(ToonBlendMode.Cutout, 0.45f, 0f, 2450)]
    [InlineData(ToonBlendMode.Cutout, 0.55f, 1f, 2450)]
    [InlineData(ToonBlendMode.Transparent, 0.25f, 0.25f, 3000)]
    [InlineData(ToonBlendMode.TransparentWithDepth, 0.25f, 0.25f, 2501)]
    public void The_blend_mode_decides_what_alpha_does(ToonBlendMode mode, float alpha, float shown, int queue)
    {
        // The queue and keywords start out wrong on purpose: validation has to replace both, even
        // a queue that would suit a transparent material.
        toon.RenderQueue = 2990;
        toon.Keywords = ["_ALPHATEST_ON", "_ALPHABLEND_ON"];
        toon.SetColor("_Color", Lit with { A = alpha });
        ShowToon(Square(), ("_BlendMode", (int)mode));

        Assert.Equal(queue, toon.RenderQueue);
        // Cutout alpha must give all or nothing with multisampling too: 0.55 passes the default
        // cutoff and may not come out as partial coverage.
        foreach (var samples in (int[])[0, 4])
        {
            Screen.AntiAliasing = samples;
            AssertColor(Color.Lerp(Blue, Lit, shown), Host.Draw());
        }
    }

    [Theory]
    [InlineData(2990, 2990)]
    [InlineData(2000, 2951)]
    public void A_stored_material_keeps_its_queue_within_the_range_of_its_mode(int stored, int kept)
    {
        toon.SetFloat("_BlendMode", (int)ToonBlendMode.Transparent);
        toon.RenderQueue = stored;
        // When the user did not change the mode, a queue within its range stays and one outside
        // moves to the nearest end, here from 2000 up to 2951.
        ToonMaterial.Validate(toon, isBlendModeChangedByUser: false);

        Assert.Equal(kept, toon.RenderQueue);
    }

    /// <summary>Gives the material a texture of one colour, or else the four quarters.</summary>
    private RenderMaterial Paint(string texture, Color? color = null)
    {
        toon.SetTexture(texture, color is { } plain ? new Texture2D(new Picture(1, 1, [(Color32)plain])) : Quarters());
        return toon;
    }

    private void ShowToon(GpuMesh mesh, params ReadOnlySpan<(string Name, float Value)> floats)
    {
        foreach (var (name, value) in floats)
            toon.SetFloat(name, value);

        // The floats must be set by now, since validation reads them. Passing true makes it reset
        // the queue to the mode's default.
        ToonMaterial.Validate(toon, isBlendModeChangedByUser: true);
        Show(mesh, toon);
    }
}
