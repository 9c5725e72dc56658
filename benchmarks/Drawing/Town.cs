using Kelvo.Content.Worlds;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Bench.Drawing;

/// <summary>The main world, seen from where the camera comes to rest after arriving, with people on its spawn points.</summary>
internal sealed class Town
{
    /// <summary>Samples of the content, who differ in face, hair, colours and clothes.</summary>
    private static readonly string[] Names = ["Hinata", "Ren", "Shiori", "Kai"];

    private readonly TestHost host;
    private readonly WorldArt art = new(Path.GetFullPath("../../content/art/worlds/ArdelMain", RunningProgram.Content));
    private int visitors;

    public Town(TestHost host)
    {
        this.host = host;
        art.Scenery();
        art.Lighting();
        var arrival = art.Places["timeline"]!;
        var shot = arrival["path"]!.AsArray()[^1]!;
        Camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = (float)arrival["fov"]! });
        Camera.Transform.Position = WorldArt.VectorOf(shot["position"]);
        Camera.Transform.LookAt(WorldArt.VectorOf(shot["target"]));
    }

    public static int MostVisitors => Names.Length;

    public Camera Camera { get; }

    /// <summary>Loads one more character from its VRM file.</summary>
    public void AddVisitor()
    {
        var spawn = art.Places["spawn"]![visitors]!;
        var place = new SceneObject("Visitor");

        // A step further in, so that all four are in the picture.
        place.Transform.Position = WorldArt.VectorOf(spawn["position"]) - 1.5f * Vector3.UnitZ;
        var figure = place.AddComponent(new VrmFigure
        {
            File = new TextAsset(File.ReadAllBytes(Path.Combine(RunningProgram.Content, "samples", $"{Names[visitors++]}.vrm"))),
            Controller = AnimatorController.Load("WelcomeAnimatorController"),
        });
        host.StepUntil(() => !figure.IsLoading);
        figure.File!.DestroyNow();
        figure.File = null;
        place.AddComponent<SoftShadow>();
    }
}
