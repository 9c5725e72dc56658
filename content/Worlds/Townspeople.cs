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
        var tavo = Make(parent, Colored(figure, "apricot", "#3C9A94"), ["idle", "idle-4", "idle", "idle-2"], greeting: "wave");
        Greeting.AddTo(tavo, "I'm Tavo. Shall we take a photo together?\nタボです。一緒に写真を撮りませんか？");
        return tavo;
    }

    /// <summary>She stands before a shop window or a poster, and now and then thinks it over.</summary>
    public SceneObject Reader(SceneObject parent)
    {
        var figure = new Figure("Reader", "F00", "FaceSet/Graceful", "HairSet/breeze", "ClothingSet/autumn-walk");
        return Make(parent, Colored(figure, "forest", "#B5763C"), ["idle", "think", "idle", "idle-3"]);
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

    /// <summary>Plays the clips one after the other for ever; after the greeting it begins again.</summary>
    private static AnimatorController Routine(Figure figure, string[] clips, string? greeting)
    {
        List<object> states = [.. clips.Select((clip, index) => State($"{index}", clip, (index + 1) % clips.Length))];
        if (greeting is not null)
            states.Add(State(Bystander.GreetingState, greeting, next: 0));

        var clipPrefix = $"{char.ToLowerInvariant(figure.ModelType[0])}-";
        var json = JsonSerializer.Serialize(new { clipPrefix, layers = new[] { new { states } } });
        return AnimatorController.Parse(figure.Name, json);

        static object State(string name, string clip, int next) =>
            new { name, clip, transitions = new[] { new { after = 0.95, to = $"{next}", fade = FadeSeconds } } };
    }

    private Figure Colored(Figure figure, string hair, string eyes) =>
        figure with { Hair = hairColors.Single(color => color.Id == hair), Eyes = PresetColors.StringToColor(eyes) };

    private SceneObject Make(SceneObject parent, Figure figure, string[] clips, string? greeting = null)
    {
        // On this layer a figure stops a player, but not the camera behind them.
        var person = new SceneObject(figure.Name, parent) { Layer = Layers.Named(StageLayers.IgnoreRaycast) };
        person.AddComponent(new VrmFigure
        {
            File = new TextAsset(figures.Export(figure)) { Name = figure.Name },
            Controller = Routine(figure, clips, greeting),
        });
        person.AddComponent<Bystander>();
        return person;
    }
}
