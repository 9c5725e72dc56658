/*
 * Writes a small tree of scene objects into a bundle, reads it back and checks what arrives, for
 * templates, for scenes and for damaged input. Lamp builds the tree used for this, with a mesh, a
 * material, an avatar and a Switch whose settings cover several kinds of value. A round trip runs
 * from BundleWriter through bytes to AssetBundle.Load, then Clone or Open. TestHost collects the
 * errors that loading reports, so it lives as long as the test.
 */
using System.IO.Compression;
using System.Text;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Tests.Files;

public sealed class TreeFileTests : IDisposable
{
    /// <summary>
    /// The second pixel is green with zero alpha, so a round trip that lost the colour under full
    /// transparency would fail the comparison.
    /// </summary>
    private static readonly Color32[] Pixels = [new(255, 0, 0), new(0, 255, 0, 0), new(0, 0, 255, 128), new(9, 8, 7)];

    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_template_comes_back_whole_and_wakes_only_in_its_clones()
    {
        var bytes = new BundleWriter().AddTemplate("Lamp", Lamp()).ToBytes();
        var template = (SceneObject)AssetBundle.FromBytes("props", bytes).Load("Lamp")!;
        // OnCreated has not run on the template, or this would hold the template's own arm.
        Assert.Null(template.GetComponent<Switch>()!.TargetWhenCreated);

        var lamp = template.Clone();
        var (arm, shade) = (lamp.Children[0], lamp.Children[1]);
        var light = lamp.GetComponent<Switch>()!;
        // The clone's OnCreated already saw its setting, and the reference leads to the clone's
        // arm rather than the template's.
        Assert.Same(arm, light.TargetWhenCreated);
        Assert.Equal((new Vector3(1, 2, 3), "Hinge", "Props", false),
            (arm.Transform.LocalPosition, arm.Tag, Layers.NameOf(arm.Layer), shade.IsActive));
        Assert.Equal((TextureWrap.Mirror, float.PositiveInfinity, ~Layers.Mask("Props")), (light.Mode, light.Reach, light.Mask));
        Assert.Equal((new Color(1, 0.5f, 0), arm.Transform), (light.Steps[0].Tint, light.Steps[0].Place));

        var renderer = arm.GetComponent<SkinnedRenderer>()!;
        Assert.Equal([arm, null], renderer.Bones);
        // Both renderers were given one mesh, so loading must yield one shared instance and not a
        // copy for each.
        Assert.Same(renderer.Mesh, shade.GetComponent<MeshRenderer>()!.Mesh);
        Assert.Equal([0, 2, 1], renderer.Mesh!.Submeshes[0].Indices);
        Assert.Equal(Vector3.UnitZ, renderer.Mesh.BlendShapes[0].Frames[0].DeltaVertices[2]);
        Assert.Equal(Pixels, ((Texture2D)renderer.Material!.GetTexture("_MainTex")!).GetPixels());
        Assert.Equal(new Color(0.1f, 0.2f, 0.3f), renderer.Material.GetColor("_Color"));
        // Hips is mapped to "Arm", whose local y is 2 under a lamp at the origin, hence a height
        // of 2.
        Assert.Equal(2, lamp.GetComponent<Animator>()!.Avatar!.HipsHeight);

        // Whatever was not looked at above would differ here.
        Assert.Equal(bytes, new BundleWriter().AddTemplate("Lamp", template).ToBytes());
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_scene_keeps_references_between_its_roots_and_goes_with_its_bundle_when_asked()
    {
        // Remote comes first but refers to the second root, so its reference can only be resolved
        // once a later root exists.
        var (remote, lamp) = (new SceneObject("Remote"), Lamp());
        remote.AddComponent(new Switch { Target = lamp });
        var bundle = AssetBundle.FromBytes("world", new BundleWriter().AddScene("Room", [remote, lamp]).ToBytes());

        var scene = ((SceneAsset)bundle.Load("Room")!).Open();
        Assert.Same(scene.Roots[1], scene.Roots[0].GetComponent<Switch>()!.TargetWhenCreated);

        // The mesh is taken before the unload, which also ends the scene through which it is
        // reached.
        var mesh = scene.Roots[1].GetComponentInTree<Renderer>()!.Mesh;
        bundle.Unload(destroyLoadedObjects: true);
        host.Step();
        Assert.False(mesh.Exists());
        Assert.DoesNotContain(scene, Scene.All);
    }

    [Fact]
    public void A_reference_out_of_the_tree_is_refused_by_name()
    {
        var remote = new SceneObject("Remote");
        remote.AddComponent(new Switch { Target = new SceneObject("Elsewhere") });
        var error = Assert.Throws<NotSupportedException>(() => new BundleWriter().AddTemplate("Remote", remote));
        Assert.Contains("Target of Switch \"Remote\"", error.Message);
    }

    /// <summary>
    /// Each row swaps one piece of valid JSON for a bad one and gives part of the expected error. A
    /// type name has to stand for a component, so a runtime class and an engine class are both
    /// refused. A reference has to exist and be of the right kind: resource/0 and node/400 fail
    /// with the same message.
    /// </summary>
    [Theory]
    [InlineData("Kelvo.Engine.Drawing.MeshRenderer", "System.Diagnostics.Process", "is no component")]
    [InlineData("Kelvo.Engine.Drawing.MeshRenderer", "Kelvo.Engine.Files.ScratchFolders", "is no component")]
    [InlineData("\"Target\":\"node/4\"", "\"Target\":\"resource/0\"", "is no SceneObject")]
    [InlineData("\"Target\":\"node/4\"", "\"Target\":\"node/400\"", "is no SceneObject")]
    [InlineData("\"Place\":\"node/5\"", "\"Place\":{}", "can only be referred to")]
    [InlineData("AAAAAAIAAAABAAAA", "AAAAAAkAAAABAAAA", "names vertex 9")]
    [InlineData(
        "\"resources\":[", "\"resources\":[{\"kind\":\"controller\",\"name\":\"../../Kelvo.Engine.Tests.deps\"},", "is missing")]
    [InlineData("\"version\":1", "\"version\":2", "version 1")]
    public void A_hostile_template_gives_an_error_and_leaves_nothing(string good, string bad, string reason)
    {
        var lamp = Lamp();
        var json = Encoding.UTF8.GetString(TreeWriter.Write([lamp]).ToBytes());
        // Without this the fixture's own root would still be in Scene.Main when the last check
        // looks for leftovers.
        lamp.DestroyNow();

        using var file = new MemoryStream();
        // Entry and archive must be closed before the bytes are taken, because ZipArchive writes
        // its directory on disposal. MemoryStream.ToArray still works afterwards.
        using (var zip = new ZipArchive(file, ZipArchiveMode.Create))
        using (var entry = new StreamWriter(zip.CreateEntry("template/Lamp").Open()))
            entry.Write(json.Replace(good, bad));

        // Load reports the error and returns null instead of throwing. If a row's text were not
        // found, Replace would change nothing and the lamp would load, so the rows must match what
        // TreeWriter writes.
        Assert.Null(AssetBundle.FromBytes("props", file.ToArray()).Load("Lamp"));
        Assert.Contains(reason, Assert.Single(host.Errors).Text);
        Assert.Empty(Scene.Main.Roots);
    }

    private static SceneObject Lamp()
    {
        var mesh = new GpuMesh("Blade")
        {
            Vertices = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY], BindPoses = [Matrix4x4.Identity],
        };
        mesh.SetSubmesh(0, [0, 2, 1]);
        mesh.AddBlendShapeFrame("Bend", 100, [Vector3.Zero, Vector3.Zero, Vector3.UnitZ]);
        var material = new RenderMaterial(Shader.UnlitName) { Keywords = ["GLOW"] };
        material.SetColor("_Color", new Color(0.1f, 0.2f, 0.3f));
        material.SetTexture("_MainTex", new Texture2D(new Picture(2, 2, Pixels)));

        var lamp = new SceneObject("Lamp");
        var arm = new SceneObject("Arm", lamp) { Tag = "Hinge", Layer = Layers.Named("Props") };
        arm.Transform.LocalPosition = new Vector3(1, 2, 3);
        arm.AddComponent(new SkinnedRenderer { Mesh = mesh, Material = material, Bones = [arm, null] })
            .LocalBounds = new Bounds(Vector3.One, Vector3.One);
        new SceneObject("Shade", lamp, active: false).AddComponent(new MeshRenderer { Mesh = mesh });
        lamp.AddComponent(new Switch
        {
            Target = arm,
            Mode = TextureWrap.Mirror,
            Reach = float.PositiveInfinity,
            Mask = ~Layers.Mask("Props"),
            Steps = [new Step { Tint = new Color(1, 0.5f, 0), Place = arm.Transform }],
        });
        var body = new HumanDescription(new Dictionary<HumanBone, string> { [HumanBone.Hips] = "Arm" }, []);
        lamp.AddComponent(new Animator { Avatar = new HumanoidAvatar(lamp, body) });
        return lamp;
    }

    private sealed class Switch : Component
    {
        [Setting] public SceneObject? Target { get; set; }
        [Setting] public TextureWrap Mode { get; set; }
        [Setting] public float Reach { get; set; }
        [Setting(IsLayerMask = true)] public uint Mask { get; set; }
        [Setting] public List<Step> Steps { get; set; } = [];

        /// <summary>
        /// It has no Setting attribute and shows what Target was at the moment OnCreated ran.
        /// </summary>
        public SceneObject? TargetWhenCreated { get; private set; }

        protected override void OnCreated() => TargetWhenCreated = Target;
    }

    /// <summary>
    /// Steps are no components and sit inside their owner's list, while Place is a reference to a
    /// node and cannot be written inline.
    /// </summary>
    private sealed class Step
    {
        [Setting] public Color Tint { get; set; }
        [Setting] public SceneTransform? Place { get; set; }
    }
}
