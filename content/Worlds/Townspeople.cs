using System.Text.Json;
using Kelvo.Content.Figures;
using Kelvo.Content.Sources;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Main.ModelEditor;
using Kelvo.Studio;
using Kelvo.Studio.World;

namespace Kelvo.Content.Worlds;

/// <summary>
/// The figures that live in the worlds. Each is made at its parent's origin, facing +Z, for the caller to place. The parent
/// must be out of play, or the figure would load itself into the tree that is to be packed.
/// </summary>
/// <param name="artFolder">The folder <c>content/art</c>.</param>
public sealed class Townspeople(FigureExporter figures, string artFolder)
{
    private const float FadeSeconds = 0.4f;

    private readonly HairColor[] hairColors =
        new ArtFolder(Path.Combine(artFolder, "characters")).Read<HairColorsArt>("hair/colours.json").Colours;

    /// <summary>The guide whom the tutorial names. He greets a visitor who walks up to him, once in a visit.</summary>
    public SceneObject Tavo(SceneObject parent)
    {
        var figure = new Figure("Tavo", "M00", "FaceSet/Bright", "HairSet/traveller", "ClothingSet/campus") { Skin = 8 };
        var tavo = Make(parent, Colored(figure, "apricot", "#3C9A94"), ["idle", "idle-4", "idle", "idle-2"], pose: "pose-peace");
        Greeting.AddTo(tavo, "I'm Tavo. Shall we take a photo together?\nタボです。一緒に写真を撮りませんか？");
        return tavo;
    }

    /// <summary>She stands in a quiet corner, lost in thought now and then.</summary>
    public SceneObject Reader(SceneObject parent)
    {
        var figure = new Figure("Reader", "F00", "FaceSet/Graceful", "HairSet/breeze", "ClothingSet/autumn-walk");
        return Make(parent, Colored(figure, "forest", "#B5763C"), ["idle", "think", "idle", "idle-3"], pose: "pose-salute");
    }

    /// <summary>She needs about a metre to either side.</summary>
    public SceneObject Dancer(SceneObject parent)
    {
        var figure = new Figure("Dancer", "F00", "FaceSet/Lively", "HairSet/plum", "ClothingSet/city-weekend") { Skin = 10 };
        return Make(parent, Colored(figure, "rose", "#8A55B8"), ["dance-1", "dance-2"]);
    }

    /// <summary>He sits on something that lies 0.45 m above his own point.</summary>
    public SceneObject Dreamer(SceneObject parent)
    {
        var figure = new Figure("Dreamer", "M00", "FaceSet/Calm", "HairSet/gallery", "ClothingSet/skate-park");
        return Make(parent, Colored(figure, "lemon", "#4A7FD0"), ["sit"]);
    }

    /// <summary>Plays the clips one after the other for ever, and begins again after a greeting or a photo.</summary>
    private static AnimatorController Routine(Figure figure, string[] clips, string? pose)
    {
        const string Photo = Bystander.PhotoParameter;
        object[] posing = pose is null ? [] : [new { when = new[] { Photo }, to = Photo, fade = FadeSeconds }];
        object[] back = [new { when = new[] { $"!{Photo}" }, to = "0", fade = FadeSeconds }];
        object[] states =
        [
            .. clips.Select((clip, index) => State($"{index}", clip, (index + 1) % clips.Length)),
            State(Bystander.GreetingState, "wave", next: 0),
            new { name = Photo, clip = pose, transitions = back },
        ];
        return AnimatorController.Parse(figure.Name, JsonSerializer.Serialize(new
        {
            clipPrefix = $"{char.ToLowerInvariant(figure.ModelType[0])}-",
            parameters = new Dictionary<string, string> { [Photo] = nameof(AnimatorParameterKind.Bool) },
            layers = new[] { new { states } },
        }));

        object State(string name, string clip, int next) =>
            new { name, clip, transitions = posing.Append(new { after = 0.95, to = $"{next}", fade = FadeSeconds }) };
    }

    private Figure Colored(Figure figure, string hair, string eyes) =>
        figure with { Hair = hairColors.Single(color => color.Id == hair), Eyes = PresetColors.StringToColor(eyes) };

    /// <param name="pose">What it does in photo mode; without one it carries on.</param>
    private SceneObject Make(SceneObject parent, Figure figure, string[] clips, string? pose = null)
    {
        // On this layer a figure stops a player, but not the camera behind them.
        var person = new SceneObject(figure.Name, parent) { Layer = Layers.Named(StageLayers.IgnoreRaycast) };
        person.AddComponent(new VrmFigure
        {
            File = new TextAsset(figures.Export(figure)) { Name = figure.Name },
            Controller = Routine(figure, clips, pose),
        });
        person.AddComponent<Bystander>();
        person.AddComponent<FadesBeforeAvatar>();
        return person;
    }
}
