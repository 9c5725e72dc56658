/*
 * Renders a world from its art files, without the running program, and writes two JPEGs back
 * beside them: the whole with its people, and a sheet of its photo places. Show loads a sample
 * character at a place, and Take sets the one shared camera, steps the host and reads the picture
 * back. The characters of a shot must exist before Take and are destroyed after it, so that they
 * do not turn up in the next.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvo.Content.Assets;
using Kelvo.Content.Worlds;
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Content.Tests;

/// <summary>
/// Takes the pictures that the art keeps of each world, with the sample characters in them. It only runs when it is asked for,
/// with <c>KELVO_PICTURES=1 ./test content -class '*WorldPictureTests'</c>.
/// </summary>
public sealed class WorldPictureTests : IDisposable
{
    /// <summary>At most how many photo places the sheet shows, in rows of this many, with this much white around each.</summary>
    private const int MostPainted = 6, Columns = 3, Margin = 10;

    /// <summary>
    /// Taken by index, both for the people on the cover and for the photo places, so MostPainted
    /// must not exceed their number, nor may a cover have more people. The letter begins the name
    /// of the clip.
    /// </summary>
    private static readonly (string Name, char Type)[] Samples =
        [("Shiori", 'f'), ("Hinata", 'f'), ("Itsuki", 'm'), ("Momiji", 'f'), ("Ren", 'm'), ("Kai", 'm')];

    private readonly TestHost host;

    public WorldPictureTests()
    {
        // Comes before the host is made, so a skipped run has nothing to dispose of.
        Assert.SkipWhen(Environment.GetEnvironmentVariable("KELVO_PICTURES") is null, "It replaces files of the art.");
        host = new TestHost();
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(Visitor.Town)]
    [InlineData(Visitor.Atelier)]
    [InlineData("Welcome")]
    public void Of_the_whole_and_of_its_photo_places(string world)
    {
        var art = new WorldArt(Visitor.ArtFile(world, ""));
        var scenery = art.Scenery();
        // Each shot steps the host 50 times, during which moving scenery would end up somewhere
        // else.
        foreach (var motion in scenery.GetComponentsInTree<SceneryMotion>())
            motion.Enabled = false;

        var lights = art.Lighting().GetComponent<SpotLighting>()!;
        var camera = new SceneObject("Camera").AddComponent(new Camera { Far = 400 });

        var cover = art.Places["cover"]!;
        // ToList makes the characters appear now; a lazy query would not have loaded them by the
        // time the picture is taken.
        var visitors = cover["people"]!.AsArray().Select((person, i) => Show(Samples[i], person!)).ToList();
        var whole = Picture.Decode(Png.Shrink(Take(cover, 1280, 720), 2));
        File.WriteAllBytes(Visitor.ArtFile(world, "picture.jpg"), whole.EncodeJpeg(92));
        visitors.ForEach(visitor => visitor.DestroyNow());

        // These parts are hidden for the rest of the test, so the cover has to be taken first.
        foreach (var name in art.Places["out_of_photos"]?.AsArray() ?? [])
            art.Part(scenery, (string)name!).IsActive = false;

        const int Width = Visitor.Width + Margin, Height = Visitor.Height + Margin;
        var spots = art.Places["spots"]!.AsArray().Take(MostPainted).ToList();
        var rows = (spots.Count + Columns - 1) / Columns;
        // Each picture brings the margin on one side, and one more closes the sheet. Five places
        // make two rows and a sheet of 3 * 650 + 10 = 1960 by 2 * 410 + 10 = 830.
        var sheet = new Picture(Math.Min(spots.Count, Columns) * Width + Margin, rows * Height + Margin);
        sheet.Pixels.AsSpan().Fill(new Color32(255, 255, 255, 255));
        for (var i = 0; i < spots.Count; i++)
        {
            var spot = spots[i]!;
            lights.Subject = Show(Samples[i], spot);
            var picture = Take(spot["camera"]!, Visitor.Width, Visitor.Height);
            // The first pictures go to the highest rows. On a sheet 830 high the first one fills
            // rows 420 to 819 and the fourth 10 to 409, which leaves white between and around
            // them.
            for (var y = 0; y < Visitor.Height; y++)
                picture.Row(y).CopyTo(sheet.Row(sheet.Height - (i / Columns + 1) * Height + y)[(i % Columns * Width + Margin)..]);

            lights.Subject.DestroyNow();
        }

        File.WriteAllBytes(Visitor.ArtFile(world, "spots.jpg"), sheet.EncodeJpeg(90));

        Picture Take(JsonNode shot, int width, int height)
        {
            camera.FieldOfView = (float)shot["fov"]!;
            camera.Transform.Position = WorldArt.VectorOf(shot["position"]);
            camera.Transform.LookAt(WorldArt.VectorOf(shot["target"]));
            camera.Target = new RenderTexture(width, height) { Samples = 4 };
            host.Step(50); // until those who wave and cheer have their hands up
            camera.Render();
            return camera.Target.ReadBack();
        }
    }

    /// <summary>Somebody at the beginning of the place's movement.</summary>
    private SceneObject Show((string Name, char Type) sample, JsonNode place)
    {
        var clip = $"{sample.Type}-{place["clip"]}";
        // The controller is a single layer with a single state, named like the clip that it plays.
        var layer = new { states = new[] { new { name = clip, clip } } };
        var controller = JsonSerializer.Serialize(new { layers = new[] { layer } });
        var person = new SceneObject(sample.Name);
        person.Transform.Position = WorldArt.VectorOf(place["position"]);
        // The place's yaw is negated for the engine's rotation about the vertical axis.
        person.Transform.LocalEulerAngles = new Vector3(0, -(float)place["yaw"]!, 0);
        person.AddComponent<SoftShadow>();
        var figure = person.AddComponent(new VrmFigure
        {
            File = new TextAsset(File.ReadAllBytes(Path.Combine(RunningProgram.Content, $"samples/{sample.Name}.vrm"))),
            Controller = AnimatorController.Parse(sample.Name, controller),
        });
        host.StandStillUntil(() => !figure.IsLoading);
        // Loading can also end without a model, which would otherwise leave an empty place in the
        // picture.
        Assert.NotNull(figure.Model);
        return person;
    }
}
