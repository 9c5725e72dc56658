/*
 * Enters the tutorial world and checks how its figures treat a visitor: their heads turn to one
 * who is near, Tavo waves and speaks on the first approach only, and he fades when he stands
 * before the camera, except in photo mode. Approach holds the visitor at a point beside a figure
 * for a number of frames, in place of walking. Figures load over time, so the tests wait for that
 * before they use bones or materials.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;

namespace Kelvo.Tests;

public sealed class TownspeopleTests : ProgramTest
{
    private SceneTransform Player => App.Avatar.Parent!.Transform;

    /// <summary>
    /// This is null when no text is found under the people, which the tests take to mean that
    /// nobody speaks.
    /// </summary>
    private static string? Caption => Scene.Find("/People")!.GetComponentInTree<TextGraphic>()?.Text;

    [Fact]
    public void Each_stands_in_the_town_and_turns_to_a_visitor_and_Tavo_greets_once()
    {
        StartAtHome();
        Host.Resize(960, 640);
        App.EnterStage(RunningProgram.TutorialWorld);
        var people = Scene.Find("/People")!.GetComponentsInTree<VrmFigure>();
        Host.StepUntil(() => people.TrueForAll(person => !person.IsLoading));
        var tavo = people.Single(person => person.Name == "Tavo");
        Assert.Null(Caption);

        Approach(tavo, new Vector3(0.5f, 0, 0.9f), frames: 70);
        Assert.True(BoneOf(tavo, HumanBone.RightHand).Position.Y > BoneOf(tavo, HumanBone.Chest).Position.Y, "He should wave.");
        Host.Step(60);
        Assert.StartsWith("I'm Tavo.", Caption);
        var greeted = App.Keep("townspeople/greeting");
        var card = Scene.Find("/People")!.FindDescendant("Card")!.GetComponent<UIRect>()!.WorldArea;
        // The point is 8 pixels inside the card's left edge at half its height. The same pixel is
        // compared before and under the dialog, where it must have become much darker.
        var (x, y) = ((int)card.X + 8, (int)card.Center.Y);
        App.Stage.ConfirmExit();
        Host.Step(30);
        Assert.True(greeted[x, y].R > 220 && Host.Draw()[x, y].R < 110, "His words should not lie on top of a dialog's dimming.");
        App.Stage.CloseDialogs();

        // The visitor stays away long enough for the first greeting to end. The same approach that
        // brought the wave must then bring no words.
        Approach(tavo, new Vector3(0, 0, 4), frames: 300);
        Approach(tavo, new Vector3(0.5f, 0, 0.9f), frames: 70);
        Assert.Null(Caption);

        var lens = new SceneObject("Lens").AddComponent(new VirtualCamera { Priority = 20 }).Transform;
        foreach (var person in people)
        {
            // The visitor is 40 degrees to the side. A dance swings the head about, so its mean counts.
            var head = BoneOf(person, HumanBone.Head);
            // Each round holds the visitor for 30 frames and then measures the angle, with heights
            // left out so that only the heading counts. The first four rounds are dropped to give
            // the head time to turn. A figure that ignored the visitor would miss by about 40
            // degrees, twice the limit.
            var missed = Enumerable.Range(0, 20).Select(_ =>
            {
                Approach(person, new Vector3(1.2f, 0.3f, 1.4f), frames: 30);
                return MathUtil.Angle(head.Forward with { Y = 0 }, (Player.Position - head.Position) with { Y = 0 });
            }).ToList();
            lens.Position = person.Transform.TransformPoint(new Vector3(-0.4f, 1.3f, 3.4f));
            lens.LookAt(person.Transform.Position + 0.95f * Vector3.UnitY);
            Host.Step(2);
            App.Keep($"townspeople/{person.Name}");
            Assert.InRange(missed[4..].Average(), 0, 20);
        }
    }

    [Fact]
    public void Whoever_comes_between_a_visitor_and_the_camera_behind_them_fades_and_is_there_in_photos()
    {
        StartAtHome();
        App.EnterStage(RunningProgram.TutorialWorld);
        var tavo = Scene.Find("/People")!.GetComponentsInTree<VrmFigure>().Single(person => person.Name == "Tavo");
        Host.StepUntil(() => !tavo.IsLoading);
        var camera = Scene.FindComponent<Studio.World.SceneController>()!.CameraManager.MainCamera.Transform;

        Approach(tavo, new Vector3(1.2f, 0, 0.4f), frames: 60);
        Assert.Equal(1, Presence());

        // This puts him on the ground two fifths of the way from the visitor to the camera, and
        // the 60 frames give the fade time to finish.
        tavo.Transform.Position = Vector3.Lerp(Player.Position, camera.Position, 0.4f) with { Y = 0 };
        Host.Step(60);
        Assert.Equal(0, Presence());

        App.Click("Stage/Photo");
        Host.Step(60);
        Assert.Equal(1, Presence());

        // Single throws if the parts differ, so each reading also checks that the whole figure has
        // faded alike.
        float Presence() => tavo.Model!.GetComponentsInTree<Engine.Drawing.Renderer>()
            .Select(part => part.Material!.GetFloat(Studio.World.FadesBeforeAvatar.Presence)).Distinct().Single();
    }

    private static SceneTransform BoneOf(VrmFigure person, HumanBone bone) =>
        person.Model!.GetComponent<Animator>()!.GetBone(bone)!.Transform;

    /// <summary>Holds the visitor at a point of the figure's own space, which may be in mid-air.</summary>
    private void Approach(VrmFigure person, Vector3 place, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // The point is worked out and set anew before each frame, so the visitor follows a
            // figure that moves and does not drop from a point in mid-air.
            Player.Position = person.Transform.TransformPoint(place);
            Host.Step();
        }
    }
}
