/*
 * Checks post-processing by drawing small scenes and comparing colours at chosen points of the
 * picture. The constructor puts a layer on the camera; a test then adds volumes whose profiles
 * hold effects, draws, and reads the result. Two effects declared at the end make the outcome easy
 * to compute: one scales and shifts a colour, the other turns distance into grey. Their renderers
 * are named by an attribute on the settings and not created by the tests, so a static property
 * hands out the texture that a renderer saw.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Tests.Drawing;

namespace Kelvo.Engine.Tests.PostProcessing;

public sealed class PostProcessLayerTests : DrawingTest
{
    /// <summary>
    /// Starts the shader text of both effects, which then add only their uniforms and a shade
    /// function from colour to colour.
    /// </summary>
    private const string Step = "#include \"Include/Effect.inc\"\n#include \"Include/Step.inc\"\n";

    private readonly PostProcessLayer layer;

    public PostProcessLayerTests()
    {
        layer = Camera.Owner.AddComponent<PostProcessLayer>();
        Camera.BackgroundColor = Grey;
    }

    [Fact]
    public void Each_parameter_comes_from_the_highest_volume_that_overrides_it()
    {
        var high = new Affine();
        // The factor is overridden, whereas the offset merely holds 0.4 and must never show. On
        // its own this volume leaves the picture grey; its 0.5 counts once a volume with all
        // overrides set has joined.
        high.factor.Override(0.5f);
        high.offset.Value = 0.4f;
        var highVolume = Volume(1, high);
        AssertColor(Grey, Host.Draw());

        // Factor 0.5 comes from priority 1 and offset 0.2 from priority -1, so grey becomes 0.5 *
        // 0.5 + 0.2 = 0.45. The volumes of priority 2 and 3 would turn the picture black if the
        // Default layer or a weight of 0 let them count.
        Volume(-1, On(new Affine { factor = new(0), offset = new(0.2f) }));
        Volume(2, On(new Affine { factor = new(0) })).Owner.Layer = Layers.Default;
        Volume(3, On(new Affine { factor = new(0) })).Weight = 0;
        AssertColor(new Color(0.45f, 0.45f, 0.45f), Host.Draw());

        // Now the factor falls back to the 0 of the lowest volume, and only its offset of 0.2 is
        // left.
        highVolume.Enabled = false;
        AssertColor(new Color(0.2f, 0.2f, 0.2f), Host.Draw());

        layer.Enabled = false;
        AssertColor(Grey, Host.Draw());
    }

    [Fact]
    public void Steps_run_by_their_stage_and_keep_apart_properties_of_the_same_name()
    {
        // Affine is listed first but belongs to the stage after the stack. The vignette therefore
        // blackens the corner before 0.2 is added; the other way round the corner would end at 0.
        // The offset travels as _Intensity, so another effect's value under that name would spoil
        // both colours.
        Volume(0, On(new Affine { offset = new(0.2f) }), On(new Vignette { intensity = new(1) }), On(new Grain()));
        var picture = Host.Draw();

        AssertColor(new Color(0.7f, 0.7f, 0.7f), picture);
        AssertColor(new Color(0.2f, 0.2f, 0.2f), picture, 0.99f, 0.99f);
    }

    [Theory]
    [InlineData(CameraClear.ColorAndDepth, 1)]
    [InlineData(CameraClear.Depth, 4)]
    [InlineData(CameraClear.Nothing, 1)]
    public void Effects_stay_in_the_viewport_and_work_on_what_earlier_cameras_left(CameraClear clear, int samples)
    {
        // Draws no objects, only its blue background, which the main camera then finds in its
        // viewport unless it clears the colour.
        new SceneObject("Behind").AddComponent(new Camera { Order = -1, BackgroundColor = Blue, CullingMask = 0 });
        Screen.AntiAliasing = samples;
        Camera.Viewport = new Rect(0.5f, 0.5f, 0.5f, 0.5f);
        Camera.Clear = clear;
        var square = Show(Square(0.3f), Unlit(Green), z: -1);
        Volume(0, On(new Affine { factor = new(0.5f) }));
        Host.Draw();
        // The square moves between two frames, so that anything left over from the first would
        // show in the second.
        square.Transform.Position = new Vector3(-0.2f, -0.2f, 0);
        var picture = Host.Draw();

        AssertColor(Blue, picture, -0.5f, -0.5f);
        AssertColor(new Color(0, 0.5f, 0), picture, 0.5f, 0.5f);
        // This point lies inside the viewport but beside the moved square. The factor halves what
        // is there: grey to 0.25, written as Grey * Grey, or the blue of the camera behind to 0.5.
        AssertColor(clear == CameraClear.ColorAndDepth ? Grey * Grey : new Color(0, 0, 0.5f), picture, 0.62f, 0.62f);
    }

    [Theory]
    [InlineData(true, 1, false)]
    [InlineData(false, 1, false)]
    [InlineData(false, 4, false)]
    [InlineData(false, 4, true)]
    public void An_effect_reads_distances_in_metres(bool isOrthographic, int samples, bool multisamples)
    {
        Sampling.AlwaysMultisamples = multisamples;
        Screen.AntiAliasing = samples;
        Camera.IsOrthographic = isOrthographic;
        Show(Square(), Unlit(Red), z: -1);
        Volume(0, On(new Distances()));
        var picture = Host.Draw();

        // The shader divides metres by ten, so 0.4 means that the square is 4 metres away. Beside
        // it nothing is hit, and a distance of ten metres or more comes out white.
        AssertColor(new Color(0.4f, 0.4f, 0.4f), picture);
        AssertColor(Color.White, picture, 0.9f);
    }

    [Theory]
    [InlineData(false, 0.25f)]
    [InlineData(true, 0.75f)]
    public void Only_an_HDR_camera_hands_on_what_is_brighter_than_white(bool allowHdr, float expected)
    {
        Camera.AllowHdr = allowHdr;
        Screen.AntiAliasing = 4;
        Show(Square(), Unlit(new Color(3, 0, 0)));
        // A red of 3 times 0.25 gives 0.75 if it reaches the effect whole, but 0.25 if it was cut
        // to 1 before.
        Volume(0, On(new Affine { factor = new(0.25f) }));

        AssertColor(new Color(expected, 0, 0), Host.Draw());
    }

    [Fact]
    public void The_textures_of_a_photo_go_after_a_while_and_those_of_the_view_stay()
    {
        Volume(0, On(new Affine()));
        Host.StepAndDraw();
        var ofView = AffineRenderer.LastPicture!;
        // A target of another size makes the layer work with textures of 64 by 32, which the
        // following frames no longer use.
        Camera.Target = new RenderTexture(64, 32);
        Camera.Render();
        var ofPhoto = AffineRenderer.LastPicture!;
        Camera.Target = null;
        for (var i = 0; i < 40; i++)
            Host.StepAndDraw();

        // The view must still get the very same texture after forty frames, while the photo's has
        // been released. Destroying the layer releases the view's too.
        Assert.Same(ofView, AffineRenderer.LastPicture);
        Assert.True(ofPhoto is { Width: 64, IsAlive: false });
        layer.DestroyNow();
        Assert.False(ofView.IsAlive);
    }

    [Fact]
    public void A_profile_refuses_a_second_effect_of_a_kind() => Assert.Equal(
        "Effect already exists in the stack",
        Assert.Throws<InvalidOperationException>(() => new PostProcessProfile(new Grain()).Add(new Grain())).Message);

    /// <summary>
    /// Sets the overrides, without which the values given to an effect would be ignored, and
    /// returns the effect in its own type for use inline.
    /// </summary>
    private static T On<T>(T effect) where T : EffectSettings
    {
        effect.SetAllOverrides(true);
        return effect;
    }

    private PostProcessVolume Volume(float priority, params EffectSettings[] effects) =>
        PostProcessVolume.Create(Camera.Owner, priority, new PostProcessProfile(effects));

    [PostProcess(typeof(AffineRenderer), EffectStage.AfterStack)]
    public sealed class Affine : EffectSettings
    {
        /// <summary>
        /// With the defaults, factor 1 and offset 0, the effect runs but leaves colours as they
        /// are.
        /// </summary>
        [Setting]
        public EffectParameter<float> factor { get; init; } = new(1);

        [Setting]
        public EffectParameter<float> offset { get; init; } = new(0);
    }

    [PostProcess(typeof(DistancesRenderer), EffectStage.BeforeStack)]
    public sealed class Distances : EffectSettings;

    private sealed class AffineRenderer : EffectRenderer<Affine>
    {
        private readonly RenderMaterial sheet = new(Shader.FromText("Affine",
            Step + "#float _Factor\n#float _Intensity\nvec3 shade(vec3 color) { return color * _Factor + _Intensity; }"));

        public static RenderTexture? LastPicture { get; private set; }

        public override void Render(EffectContext context)
        {
            // Keeps the incoming picture only while the offset is 0. As the property is static, a
            // test must draw before it reads it.
            if (Settings.offset == 0f)
                LastPicture = context.Flush();

            sheet.SetFloat("_Factor", Settings.factor);
            sheet.SetFloat("_Intensity", Settings.offset);
            context.Shade(sheet);
        }
    }

    private sealed class DistancesRenderer : EffectRenderer<Distances>
    {
        private readonly RenderMaterial sheet = new(Shader.FromText("Distances",
            Step + "#include \"Include/Depth.inc\"\nvec3 shade(vec3 color) { return vec3(distanceAt(uv) / 10.0); }"));

        /// <summary>
        /// The shader calls distanceAt, so the renderer has to ask for the depth.
        /// </summary>
        public override bool NeedsDepth => true;

        public override void Render(EffectContext context) => context.Shade(sheet);
    }
}
