/*
 * Sets up each exhibit of a world in one pass: it finds the sample by name, makes the named part
 * turn, stands the exported figure on it and adds a spot with the card's position, link and
 * portrait. FigureOf supplies the figure with a controller that holds its pose. The portraits must
 * be on disk before AddTo runs, since they are read at once.
 */
using System.Text.Json;
using Kelvo.Content.Figures;
using Kelvo.Content.Samples;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Files;
using Kelvo.Engine.Physics;
using Kelvo.Engine.UI;
using Kelvo.Engine.Vrm;
using Kelvo.Studio.World;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Shows a sample character as a figurine on a turntable, with a card that leads to the published models.</summary>
/// <param name="samplesFolder">Where the samples' portraits have been written.</param>
internal sealed class Exhibits(FigureExporter figures, Sample[] samples, string samplesFolder)
{
    /// <summary>
    /// A full turn takes 20 seconds.
    /// </summary>
    private const float DegreesASecond = 18;

    /// <summary>Of the card's middle over the turntable, for a figure that is not scaled; it clears the head.</summary>
    private const float CardHeight = 2.6f;

    public void AddTo(WorldScene world)
    {
        foreach (var exhibit in world.Places.Exhibits)
        {
            // Names are compared exactly, case included, and an unknown one stops the build.
            var sample = Array.Find(samples, sample => sample.Figure.Name == exhibit.Sample)
                ?? throw new InvalidDataException($"No sample is called \"{exhibit.Sample}\".");
            var turntable = world.Part(exhibit.On);
            turntable.AddComponent(new RigidBody { IsKinematic = true });
            turntable.AddComponent(new KinematicRotate { DegreesASecond = DegreesASecond });

            // The turntable's middle, raised to the top of its collider so that the figure stands
            // on it; the part therefore needs a collider.
            var top = turntable.Transform.Position with { Y = turntable.GetComponent<Collider>()!.Bounds.Max.Y };
            var figurine = WorldScene.Add(exhibit.Sample, turntable, top, exhibit.Yaw);
            figurine.Transform.LocalScale = new Vector3(exhibit.Scale);
            figurine.AddComponent(FigureOf(sample));

            var spot = world.AddSpot(exhibit.Sample, top, yaw: default, exhibit.Reach);
            var portrait = Pictures.Read(samplesFolder, $"{exhibit.Sample}-portrait.png");
            // The card's height follows the figure's scale: at 0.5 it hangs 1.3 over the
            // turntable.
            spot.AddComponent(new FactorySpot
            {
                DisplayTarget = WorldScene.Add("Card", spot, top + Vector3.UnitY * CardHeight * exhibit.Scale).Transform,
                UserData = new FactoryUserData { Name = exhibit.Sample, Url = exhibit.Url, Icon = new Sprite(portrait) },
            });
        }
    }

    private VrmFigure FigureOf(Sample sample)
    {
        var figure = sample.Figure;
        // The model type's first letter, in lower case, picks the clip: type F00 in the pose
        // "wait" plays "f-wait".
        var state = new { name = sample.Pose, clip = $"{char.ToLowerInvariant(figure.ModelType[0])}-{sample.Pose}" };
        // The anonymous types' member names become the JSON keys as they stand, so renaming one
        // changes what the controller's parser is given.
        var controller = JsonSerializer.Serialize(new { layers = new[] { new { states = new[] { state } } } });
        return new VrmFigure
        {
            File = new TextAsset(figures.Export(figure)) { Name = figure.Name },
            Controller = AnimatorController.Parse(figure.Name, controller),
        };
    }
}
