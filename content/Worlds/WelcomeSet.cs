using Kelvo.Content.Figures;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Main.Welcome;
using Kelvo.Welcome;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds;

/// <summary>
/// Packs the showcase of the welcome screen. The page lays it over a dark backdrop, under a white logo, so it has neither
/// sky nor ground: the podium floats, drawn in to fit the narrowest window.
/// </summary>
internal static class WelcomeSet
{
    private const float FieldOfView = 33;

    /// <summary>The camera looks at a height of 1; this much lift keeps the podium above the page's button.</summary>
    private const float Lift = 0.14f;

    /// <summary>The figure begins turned away by this much, so that it faces the user while it greets.</summary>
    private const float FirstYaw = 14;

    private static readonly Figure Host = new("Welcome", "F00", "FaceSet/Sunny", "HairSet/seaside", "ClothingSet/garden-party");

    public static void Write(WorldArt art, FigureExporter figures, string contentFolder)
    {
        var file = new TextAsset(figures.Export(Host)) { Name = Host.Name };
        var set = new SceneObject("WelcomeSet", active: false);
        var scenery = art.Scenery();
        Arrange(scenery);
        scenery.SetParent(set);
        scenery.Transform.LocalPosition = new Vector3(0, Lift, 0);

        var turntable = new SceneObject("Figure", set);
        turntable.Transform.LocalPosition = new Vector3(0, Lift, 0);
        turntable.Transform.LocalEulerAngles = new Vector3(0, FirstYaw, 0);
        turntable.AddComponent<SceneryMotion>().DegreesASecond = -(float)art.Places["showcase"]!["turns_degrees_a_second"]!;
        turntable.AddComponent<SoftShadow>();
        var figure = turntable.AddComponent(
            new VrmFigure { File = file, Controller = AnimatorController.Load("WelcomeAnimatorController") });

        // The set stands in the same scene as the editor's avatar, light and camera, and must not meet them.
        var layers = Layers.Mask("Welcome");
        var sun = art.Lighting();
        sun.SetParent(set);
        sun.GetComponent<Light>()!.CullingMask = layers;
        var camera = new SceneObject("Camera", set);
        camera.AddComponent(new Camera { BackgroundColor = Color.Clear, CullingMask = layers, Near = 1, Far = 40 });
        camera.AddComponent<PreviewCameraController>();
        camera.AddComponent(new ShowcaseLens { Figure = figure, FieldOfView = FieldOfView });
        set.SetLayerRecursively(Layers.Named("Welcome"));

        // Below an inactive object the set has its own flag up, and still does not wake.
        var shelf = new SceneObject("Shelf", active: false);
        set.SetParent(shelf);
        set.IsActive = true;
        var bundle = new BundleWriter().AddTemplate(WelcomeViewModel.SetName, set);
        SafeFile.Replace(WelcomeViewModel.SetFile(contentFolder), bundle.ToBytes());
        shelf.DestroyNow();
    }

    private static void Arrange(SceneObject scenery)
    {
        scenery.FindChild("Sky")!.DestroyNow();
        scenery.FindChild("Ground")!.DestroyNow();
        Place("Podium", 0.42f);
        Place("PodiumLines", 0.42f);
        Place("Halo", 0.3f, height: 1.05f);
        Place("ShapesNear", 0.66f, height: 0.02f);
        Place("Sparks", 0.62f, height: 0.1f);

        // Far clouds become a dusk-coloured haze, against which the logo stays legible.
        var far = scenery.FindChild("ShapesFar")!.GetComponent<Renderer>()!;
        foreach (var material in far.OwnMaterials())
            material!.SetColor("_Color", new Color(0.34f, 0.3f, 0.72f));

        void Place(string name, float scale, float height = 0)
        {
            var part = scenery.FindChild(name)!.Transform;
            part.LocalScale = new Vector3(scale);
            part.LocalPosition = new Vector3(0, height, 0);
        }
    }
}
