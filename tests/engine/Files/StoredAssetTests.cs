/*
 * Stores data assets and scenes in a bundle, reads them back and uses them, to show that
 * references, animation, timelines and solids survive the trip. The last test covers how long a
 * renderer's own copy of a material lives. Kit is the sample asset, with one setting for each kind
 * of reference.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Engine.UI;
using static Kelvo.Testing.Solids;

namespace Kelvo.Engine.Tests.Files;

public sealed class StoredAssetTests : IDisposable
{
    /// <summary>
    /// Moves x from 0 to 4 within one second.
    /// </summary>
    private const string Slide = """{ "length": 1, "tracks": { ":SceneTransform.LocalPosition.X": [[0, 0], [1, 4]] } }""";

    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_data_asset_comes_back_with_its_sprites_clip_controller_and_template()
    {
        var atlas = new Texture2D(8, 4);
        var template = new SceneObject("Player");
        var kit = new Kit
        {
            Name = "Kit",
            Sprites =
            [
                new Sprite(atlas, 2, new Rect(4, 0, 4, 4)) { Name = "Logo", Border = new Padding { Left = 1 } },
                new Sprite(atlas),
            ],
            Clip = AnimationClip.Parse("Slide", Slide),
            Controller = AnimatorController.Parse(
                "Own", $$"""{ "layers": [{ "states": [{ "name": "A", "clip": {{Slide}} }] }] }"""),
            Template = template,
            Next = new Kit { Name = "Inner" },
        };

        // The template is handed over beside the kit that refers to it, so that the bundle can
        // store the object too.
        var read = AssetBundle.FromBytes("b", new BundleWriter().AddAsset("kit", kit, template).ToBytes()).Load<Kit>("kit")!;

        Assert.Equal(("Kit", "Inner", "Slide", 1f), (read.Name, read.Next!.Name, read.Clip!.Name, read.Clip.Length));
        var logo = read.Sprites[0];
        // A region 4 pixels wide at 2 pixels per unit gives a size of 2.
        Assert.Equal(("Logo", new Vector2(2), 4f, 1f), (logo.Name, logo.Size, logo.Region.X, logo.Border.Left));
        // Both sprites must share one texture after loading, not get a copy each.
        Assert.Same(logo.Texture, read.Sprites[1].Texture);
        // A loaded template stays inactive; only its clone takes part in the scene.
        Assert.False(read.Template!.IsActiveInHierarchy);
        var player = read.Template.Clone();
        player.AddComponent(new Animator { Controller = read.Controller }).Update(0.5f);
        // Halfway through the clip, x is halfway from 0 to 4.
        Assert.Equal(2, player.Transform.LocalPosition.X, 3);
    }

    [Fact]
    public void A_scene_from_a_bundle_carries_a_character_plays_its_timeline_and_takes_its_solids_away_again()
    {
        var town = Mesh(TownMesh()).Owner;
        town.AddComponent(new MeshRenderer { LightmapIndex = 2, LightmapScaleOffset = new Vector4(1, 2, 3, 4) });
        var gate = Box(new(0, 0, 4), new(2, 2, 4.2f)).Owner;
        // The track keeps the gate active for the first second only, so it blocks the way and then
        // opens.
        var closed = new TimelineTrack { Kind = TrackKind.Activation, Binding = gate, Clips = [new() { Duration = 1 }] };
        town.AddComponent(new TimelineDirector { PlaysOnStart = true, Tracks = [closed] });
        var bundle = AssetBundle.FromBytes("b", new BundleWriter().AddScene("Town", [town, gate]).ToBytes());
        // The originals must be gone, or their solids would stop the walker in place of the loaded
        // ones.
        Scene.Main.Unload();

        var scene = bundle.Load<SceneAsset>("Town")!.Open();
        var renderer = scene.Roots[0].GetComponent<Renderer>()!;
        Assert.Equal((2, new Vector4(1, 2, 3, 4)), (renderer.LightmapIndex, renderer.LightmapScaleOffset));
        var walker = Walker(new Vector3(1, 0, 5.2f), speed: 2);
        walker.MoveDirection = -Vector3.UnitZ;
        host.Step(55);
        // The gate's near face is at z = 4.2 and the walker halts 0.2 before it, still within the
        // clip's second.
        AssertNear(new Vector3(1, 0, 4.4f), walker.Transform.Position, 0.01f);
        host.Step(35);
        // After the clip the walker gets past the gate's far side at z = 4 with 0.2 to spare, and
        // stands on the town's loaded ground.
        Assert.True(walker.IsGrounded && walker.Transform.Position.Z < 3.8f);

        scene.Unload();
        // The walker does not belong to the loaded scene, so it alone may be left in the physics
        // world.
        Assert.Equal(walker.Owner, Assert.Single(PhysicsWorld.OverlapSphere(Vector3.Zero, 1000)).Owner);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Data_assets_in_a_circle_are_refused_by_name()
    {
        var kit = new Kit { Name = "Loop" };
        // The inner kit has no name, so the message has to give that of the outer one.
        kit.Next = new Kit { Next = kit };
        Assert.Contains("Loop", Assert.Throws<NotSupportedException>(() => new BundleWriter().AddAsset("kit", kit)).Message);
    }

    [Fact]
    public void A_renderers_own_material_changes_no_other_and_stays_while_a_copy_uses_it()
    {
        var shared = new RenderMaterial(Shader.UnlitName);
        var renderer = new SceneObject("Lamp").AddComponent(new MeshRenderer { Material = shared });
        // The first call gives the renderer a copy of its own; later calls return that same copy.
        var own = renderer.OwnMaterials()[0]!;
        own.SetFloat("_Cutoff", 0.9f);
        Assert.Same(own, renderer.OwnMaterials()[0]);
        Assert.Equal(0.5f, shared.GetFloat("_Cutoff"));

        var copy = renderer.Owner.Clone();
        renderer.Owner.DestroyNow();
        // The clone still uses the material, so the first unloading must spare it although the
        // first renderer is gone.
        host.Await((done, _) => UnusedAssets.Unload(done));
        Assert.True(own.IsAlive);

        copy.DestroyNow();
        host.Await((done, _) => UnusedAssets.Unload(done));
        // With its last user gone the renderer's copy is destroyed, while the shared material
        // stays, even though no renderer uses it.
        Assert.Equal((false, true), (own.IsAlive, shared.IsAlive));
    }

    private sealed class Kit : DataAsset
    {
        [Setting]
        public Sprite[] Sprites { get; set; } = [];

        [Setting]
        public AnimationClip? Clip { get; set; }

        [Setting]
        public AnimatorController? Controller { get; set; }

        [Setting]
        public SceneObject? Template { get; set; }

        [Setting]
        public Kit? Next { get; set; }
    }
}
