using Kelvo.Content.Figures;
using Kelvo.Content.Packing;
using Kelvo.Content.Worlds;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using KelvoCore.AssetStorage;
using Outfit = Kelvo.Content.Figures.Figure;

namespace Kelvo.Bench.Drawing;

/// <summary>The main world, seen from where the camera comes to rest after arriving, with people on its spawn points.</summary>
internal sealed class Town
{
    private static readonly Outfit[] Outfits =
    [
        new("First", "F00"),
        new("Second", "M00"),
        new("Third", "F00", "HairSet/seaside", "ClothingSet/garden-party"),
        new("Fourth", "M00", "Tops/2"),
    ];

    private readonly TestHost host;
    private readonly WorldArt art = new(Path.GetFullPath("../../content/art/worlds/ArdelMain", RunningProgram.Content));
    private int visitors;

    public Town(TestHost host)
    {
        this.host = host;

        // Exporting here would leave this process's heap full of holes.
        FreshProcess.Run(Export);
        art.Scenery();
        art.Lighting();
        var arrival = art.Places["timeline"]!;
        var shot = arrival["path"]!.AsArray()[^1]!;
        Camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = (float)arrival["fov"]! });
        Camera.Transform.Position = WorldArt.VectorOf(shot["position"]);
        Camera.Transform.LookAt(WorldArt.VectorOf(shot["target"]));
    }

    public static int MostVisitors => Outfits.Length;

    public Camera Camera { get; }

    private static string Folder => Path.GetFullPath("../visitors", RunningProgram.Content);

    /// <summary>Loads one more character from its VRM file.</summary>
    public void AddVisitor()
    {
        var spawn = art.Places["spawn"]![visitors]!;
        var place = new SceneObject("Visitor");

        // A step further in, so that all four are in the picture.
        place.Transform.Position = WorldArt.VectorOf(spawn["position"]) - 1.5f * Vector3.UnitZ;
        var figure = place.AddComponent(new VrmFigure
        {
            File = new TextAsset(File.ReadAllBytes(FileOf(Outfits[visitors++]))),
            Controller = AnimatorController.Load("WelcomeAnimatorController"),
        });
        host.StepUntil(() => !figure.IsLoading);
        figure.File!.DestroyNow();
        figure.File = null;
        place.AddComponent<SoftShadow>();
    }

    private static string FileOf(Outfit outfit) => Path.Combine(Folder, $"{outfit.Name}.vrm");

    private static void Export()
    {
        using var host = new TestHost();
        using var storage = ContentFolder.Open(RunningProgram.Content);
        var cache = new BuildCache(Path.Combine(Folder, "cache"));
        var exporter = new FigureExporter(host, storage, cache);
        foreach (var outfit in Outfits)
            SafeFile.Replace(FileOf(outfit), exporter.Export(outfit));

        cache.Sweep();
    }
}
