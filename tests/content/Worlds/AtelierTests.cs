/*
 * Walks a visitor through the atelier and uses what answers there: the buttons, the music player,
 * the guitar and the exhibit. Each step checks the state of the scene or stage and adds a picture
 * to one list, which is kept as a single sheet at the end. The steps share one visitor, so each
 * starts from the state the last one left.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.WorldActions.Audio;

namespace Kelvo.Content.Tests;

public sealed class AtelierTests
{
    [Fact]
    public void What_can_be_held_pressed_and_looked_at_answers()
    {
        using var visitor = new Visitor(Visitor.Atelier);
        List<Picture> pictures = [visitor.Look()];

        // Each button goes round, and ends where the room began.
        foreach (var (button, turns, from, at) in (ReadOnlySpan<(string, int, Vector3, Vector3)>)
        [
            ("BackdropButton", 3, new(0, 1.4f, 0), new(-5, 1.2f, 1)),
            ("WeatherButton", 2, new(2.5f, 1.4f, 0), new(6, 1.3f, 1.4f)),
            ("PrintButton", 3, new(2.2f, 1.4f, 2.2f), new(4, 1.2f, 3.8f)),
        ])
        {
            var first = Shown();
            for (var turn = 1; turn <= turns; turn++)
            {
                visitor.Use(button);
                // Only the last turn may match the beginning: with three turns, the first two must
                // differ from it. The button's name is on both sides just to appear in a failure.
                Assert.Equal((button, turn == turns), (button, first.SequenceEqual(Shown())));
                pictures.Add(visitor.LookFrom(from, at, 50));
            }
        }

        var music = Scene.Find("/Music")!.GetComponent<AudioPlayer>()!;
        var record = Scene.Find("/Scenery/Record")!.GetComponent<SceneryMotion>()!;
        // Stopping keeps the piece: after `NextButton` the index stays 1 while the music is off,
        // and `PreviousButton` goes to 0 and starts playing again. The record's motion must
        // follow.
        foreach (var (button, piece, plays) in (ReadOnlySpan<(string, int, bool)>)
            [("MusicButton", 0, true), ("NextButton", 1, true), ("MusicButton", 1, false), ("PreviousButton", 0, true)])
        {
            visitor.Use(button);
            Assert.Equal((piece, plays), (music.Index, record.Enabled));
        }

        pictures.Add(visitor.LookFrom(new(-3, 1.6f, -2), new(-4.6f, 0.7f, -4)));
        Assert.True(visitor.Stand(visitor.Places.Props.Single().Position));
        // The offer is read only after a short wait, which gives the stage time to notice where
        // the visitor stands.
        visitor.Wait(0.2f);
        Assert.True(visitor.Stage.IsValidTargetInteraction, "Where one plays the guitar, it is not offered.");
        visitor.Use("HoldGuitar");
        var body = visitor.Player.Transform;
        var guitar = Scene.Find("/Scenery/Guitar")!.Transform;
        // The guitar must have come to the body, within 0.3 of a point one unit above the player's
        // position.
        Assert.InRange(Vector3.Distance(body.Position + Vector3.UnitY, guitar.Position), 0, 0.3f);
        pictures.Add(visitor.LookFrom(body.TransformPoint(new(0.4f, 1.2f, 2.2f)), body.Position + Vector3.UnitY));
        visitor.Leave();

        var exhibit = Visitor.Spot("Hinata").Transform;
        Assert.True(visitor.Approach(exhibit, () => visitor.Stage.IsValidFactorySpot));
        pictures.Add(visitor.LookFrom(exhibit.Position + new Vector3(-1.2f, 0.5f, -1.4f), exhibit.Position));
        visitor.App.Keep("../worlds/exhibit");
        visitor.Stage.SelectFactorySpot();
        Assert.Equal(new Uri(visitor.App.Services.Address, "/models"), visitor.OpenedPage);

        pictures.Add(visitor.LookFrom(new(5.7f, 1.2f, -3), new(7, 2.5f, 4), 70));
        visitor.Keep("things", columns: 3, pictures);
        Assert.Empty(visitor.App.Errors);

        // Describes the room by part, main texture and ambient light. Sorting makes two
        // descriptions comparable whatever order the tree gives its parts in.
        static string[] Shown() =>
        [
            .. Scene.Find("/Scenery")!.GetComponentsInTree<MeshRenderer>()
                .Select(part => $"{part.Name} {part.Material!.GetTexture("_MainTex")?.Name} {Light.Ambient}").Order(),
        ];
    }
}
