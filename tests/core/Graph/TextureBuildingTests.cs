/*
 * Runs a small character through whole update passes and reads back pixels, so the path from
 * presets to textures is tested end to end. A test dresses the inherited Character, calls Update,
 * and checks SkinPixel, Skin.Revision or a snapshot of the plugin instances in Live.Graph.
 * Expected values start from a base skin of 128 grey unless a preset names another image. One test
 * puts HeldPosts in place of the synchronization context to decide when a decoded image arrives.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Kelvo.Engine;
using KelvoCore.Common.SpecificTypes;
using static KelvoCore.Tests.Graphs.SmallCharacter;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Graphs;

public sealed class TextureBuildingTests : GraphFixture
{
    private static readonly Color Yellow = new(1, 1, 0), Cyan = new(0, 1, 1);

    /// <summary>
    /// Copies into a new array, so a kept result is a snapshot that later passes cannot change.
    /// </summary>
    private object[] Plugins => [.. Live.Graph.PluginInstanceCollection];

    [Fact]
    public void Layers_of_all_presets_stack_by_priority_on_the_last_image_that_one_of_them_names()
    {
        // The image of the preset worn later wins, so the base is white and not red. Priority 1
        // lays cyan at 0.4 over it, (153, 255, 255), and priority 2 multiplies by yellow, (153,
        // 255, 0). Stacking in the order of wearing would end with blue at 102.
        Character.WearTint("Late", Yellow, priority: 2, image: "red");
        Character.Wear("Early", preset => preset.AddLayer(preset.AddTexture("Skin", preset.AddImage("white")), 1,
            new ColorOverlayModifier { OverlayColorId = preset.AddColor(Cyan with { A = 0.4f }), Area = Whole }));
        Character.Wear("Stray", preset => preset.AddTexture("Nothing has this key"));
        Update();

        Assert.Equal(new(153, 255, 0), SkinPixel);
    }

    [Fact]
    public void Each_kind_of_modifier_gets_its_colours_and_images()
    {
        Character.Wear("Look", preset =>
        {
            var skin = preset.AddTexture("Skin");
            SkinGradationMapModifier.StrengthColorPair Tone(Color color) => new(preset.AddColor(color));
            preset.AddLayer(skin, 0,
                new SkinGradationMapModifier { Shadow = Tone(Color.Black), Main = Tone(Cyan), Highlight = Tone(Cyan) });
            preset.AddLayer(skin, 1, new TextureOverlayModifier
            {
                OverlayImageId = preset.AddImage("grey"), OverlayColorId = preset.AddColor(Yellow), Area = Whole,
                CompositionMode1 = Pb.Specifics.CompositionMode.CompositionMultiply,
                CompositionMode2 = Pb.Specifics.CompositionMode.CompositionDifference,
            });
            preset.AddLayer(skin, 2, new AlphaMaskModifier { AlphaMaskImageId = preset.AddImage("grey"), Area = Whole });
        });
        Update();

        // The gradient turns middle grey into its main tone, cyan. The overlay image, tinted to
        // (128, 128, 0), is laid on as a difference: |0 - 128|, |255 - 128| and |255 - 0| give
        // 128, 127 and 255. The grey mask then brings alpha to 128.
        Assert.Equal(new(128, 127, 255, 128), SkinPixel);
        Assert.InRange(Skin.GetTextureParameters()["Rim"].GetTexture()!.ReadBack()[9, 9].R, 127, 128);
    }

    [Fact]
    public void Another_colour_or_image_patches_the_chain_and_another_layer_rebuilds_it()
    {
        var color = Character.WearTint("Tint", Yellow).Common.Colors.Values.Single();
        Update();
        var (plugins, revision) = (Plugins, Skin.Revision);

        color.Value = Cyan;
        Update();
        Assert.Equal((new Color32(0, 128, 128), revision + 1), (SkinPixel, Skin.Revision));

        // An embedded image raises no change flag of its own.
        Character.Wear("Pale", preset => preset.AddTexture("Skin", preset.AddEmbeddedImage((10, Png(new(255, 255, 255))))));
        Update();
        Assert.Equal(new(0, 255, 255), SkinPixel);
        Assert.Equal(plugins, Plugins);

        // A second layer changes the shape of the chain: its one plugin goes and two new ones
        // come. Cyan times yellow leaves green.
        Character.WearTint("More", Yellow);
        Update();
        Assert.Equal(new(0, 255, 0), SkinPixel);
        Assert.Equal((1, 2), (plugins.Except(Plugins).Count(), Plugins.Except(plugins).Count()));
    }

    [Theory]
    [InlineData("colour")]
    [InlineData("image")]
    [InlineData("file")]
    [InlineData("mode")]
    public void Taking_off_a_broken_preset_brings_the_character_back(string fault)
    {
        Character.WearTint("Good", Yellow);
        var good = Update().Describe();
        var png = fault == "file" ? [1, 2, 3] : Png(default);
        Character.Wear("Broken", preset => preset.AddLayer(preset.AddTexture("Skin"), 1, new TextureOverlayModifier
        {
            OverlayColorId = fault == "colour" ? "missing" : preset.AddColor(Cyan),
            OverlayImageId = fault == "image" ? "missing" : preset.AddEmbeddedImage((10, png)),
            CompositionMode2 = (Pb.Specifics.CompositionMode)(fault == "mode" ? 99 : 0),
        }));

        Assert.ThrowsAny<Exception>(Update);
        Character.TakeOff("Broken");

        Assert.Equal(good, Update().Describe());
    }

    [Fact]
    public void An_embedded_image_is_decoded_once_at_the_fitting_quality_and_outlives_one_of_its_users()
    {
        var preset = Character.Wear("Painted", preset =>
        {
            var image = preset.AddEmbeddedImage((10, Png(new(1, 2, 3))), (50, Png(new(9, 9, 9))));
            preset.AddTexture("Skin", image);
            preset.Collection.Global.Textures["second"] = new Texture { Id = "second", ImageIdOverride = image, Modifiers = [] };
        });
        Update();
        var decoded = Skin.GetTextureParameters()["Main"].GetTexture();

        // Skin still uses the image after this. Assert.Same compares identity, so releasing it and
        // decoding the same pixels again would fail.
        preset.Global.Textures.Clear();
        Update();
        Update();

        Assert.Same(decoded, Skin.GetTextureParameters()["Main"].GetTexture());
        Assert.Equal(new(1, 2, 3), SkinPixel);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pass_that_is_stopped_during_a_decode_releases_the_image(bool arrivesFirst)
    {
        Character.Wear("Painted", preset => preset.AddTexture("Skin", preset.AddEmbeddedImage((10, Png(new(1, 2, 3))))));
        using var mainThread = new HeldPosts();

        StopPass();
        GC.Collect();
        GC.WaitForPendingFinalizers();

        // A counter that is collected with a share left would post its release.
        Assert.Empty(mainThread.Posts);

        // Kept out of line so that the enumerator and the delegates holding it leave the stack
        // before the caller collects; a leaked share could otherwise stay reachable and its
        // finalizer would not run.
        [MethodImpl(MethodImplOptions.NoInlining)]
        void StopPass()
        {
            var steps = Live.Builder.Build(Live.Graph, Character.Model);
            while (steps.Current is null)
                Assert.True(steps.MoveNext());

            // The image arrives either before the pass is disposed or after it; its share must be
            // released both ways.
            Action[] events = [mainThread.RunNext, ((IDisposable)steps).Dispose];
            foreach (var happen in arrivesFirst ? events : events.Reverse())
                happen();
        }
    }

    [Fact]
    public void A_material_that_awaits_the_sweep_does_not_mind_that_its_texture_was_rebuilt()
    {
        var skinId = Character.Model.BaseCollection.Common.Textures.Values.Single().Id;
        Character.WearTint("Tint", Yellow);
        Character.WearShoes().Common.Materials.Values.Single().TextureOverrideParameters["Main"].SetSpecificOverrideId(skinId);
        Update();

        // Tint and shoes go in one pass: the skin texture is rebuilt while the shoes' material
        // still points to it by id.
        Character.Model.Transferables.Clear();
        Update();

        Assert.Equal(new(128, 128, 128), SkinPixel);
    }

    /// <summary>Stands in for the main thread's queue while it lives.</summary>
    private sealed class HeldPosts : SynchronizationContext, IDisposable
    {
        /// <summary>
        /// Initializers run before the constructor body, so this reads the context that was current
        /// before the swap.
        /// </summary>
        private readonly SynchronizationContext? former = Current;

        public HeldPosts() => SetSynchronizationContext(this);

        public BlockingCollection<Action> Posts { get; } = [];

        public override void Post(SendOrPostCallback d, object? state) => Posts.Add(() => d(state));

        /// <summary>
        /// Waits for work that another thread may yet post and runs it on the caller's thread.
        /// After 30 seconds Take is cancelled, so a missing post fails the test instead of hanging
        /// it.
        /// </summary>
        public void RunNext() => Posts.Take(new CancellationTokenSource(TimeSpan.FromSeconds(30)).Token)();

        public void Dispose() => SetSynchronizationContext(former);
    }
}
