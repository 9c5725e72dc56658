/*
 * Puts one visitor through the tutorial's town and keeps pictures along the way. The test enters
 * the world, checks who and what is near, hangs up its own camera and then runs Meet, Fly and
 * TakePhoto in that order. All three share the one player and the one lens, and each leaves both
 * where it last put them. Stand, Pose and Aim step the host after each change, so what follows
 * sees the result. KeepPhoto captures the stage alone, while KeepScreen keeps the whole screen
 * with rings around controls.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Vrm;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

/// <summary>
/// Does in the town what the tutorial tells a visitor to do. Of the pictures that it keeps,
/// <c>content/art/worlds/make/tutorial.sh</c> makes the tutorial's own.
/// </summary>
public sealed class TutorialTruthTests : ProgramTest
{
    private static readonly Vector2Int Window = new(1000, 800);

    /// <summary>
    /// Belongs to no object until the test adds it to "Lens"; Aim moves it through its Transform
    /// and so must come after that.
    /// </summary>
    private readonly VirtualCamera lens = new() { Priority = 20 };

    private SceneObject Player => App.Avatar.Parent!;

    [Fact]
    public void A_visitor_finds_Tavo_and_photo_spots_and_can_fly_and_take_a_filtered_photo()
    {
        StartAtHome();
        Host.Resize(Window.X, Window.Y);
        App.EnterStage(RunningProgram.TutorialWorld);
        var people = Scene.Find("/People")!.GetComponentsInTree<VrmFigure>();
        // The figures get their models some time after the entry. An empty list would pass here,
        // which the count below rules out.
        Host.StepUntil(() => people.TrueForAll(person => person.Model is not null));
        var tavo = people.Single(person => person.Name == "Tavo").Transform;
        var spots = Scene.Find("/Spots")!.GetComponentsInTree<InteractionSpot>();
        // The visitor arrives with Tavo at most 30 degrees off their line of sight and 1 to 4
        // units away.
        Assert.InRange(MathUtil.Angle(Player.Transform.Forward, tavo.Position - Player.Transform.Position), 0, 30);
        Assert.InRange(Vector3.Distance(Player.Transform.Position, tavo.Position), 1, 4);
        Assert.True(people.Count > 2 && spots.Count(spot => spot.playerState == PlayerState.PhotoSpot) > 1);

        new SceneObject("Lens").AddComponent(lens);

        // The pictures are shown small, so the controls are drawn larger than in any real window.
        App.Entry.Owner.GetComponent<UICanvas>()!.ScaleFactor = 4;
        Aim(from: new(30, 5, 7), to: new(4, 3.2f, -1.5f), fieldOfView: 42);
        Host.Step(40);

        // Sometimes they fly right before the lens.
        Scene.Find("/Scenery/Birds")!.IsActive = false;
        KeepPhoto("town");
        Meet(tavo);
        Fly();
        TakePhoto();
    }

    private void Meet(SceneTransform tavo)
    {
        // Places are given in Tavo's own space, so the picture stays the same if he is moved or
        // turned in the town.
        Aim(from: tavo.TransformPoint(new(-0.2f, 1.45f, 1.9f)), to: tavo.TransformPoint(new(0.05f, 1.35f, 0)));
        // First about 1.2 from him, in front of the lens, then 0.4 behind the lens on the same
        // line, x = -0.2, and so out of the picture.
        Stand(tavo.TransformPoint(new(-0.85f, 0, 0.8f)), yaw: 180);

        // He goes on waving, and looks at a visitor who stands behind the lens.
        Stand(tavo.TransformPoint(new(-0.2f, 0, 2.3f)), yaw: 180);
        Host.Step(60);
        KeepPhoto("tavo");

        Stand(tavo.TransformPoint(new(0.62f, 0, 0.15f)), tavo.EulerAngles.Y);
        Pose("pose-peace");
        Aim(from: tavo.TransformPoint(new(0.25f, 1.4f, 2.1f)), to: tavo.TransformPoint(new(0.25f, 1.3f, 0)));
        App.Click("Stage/Photo");
        Host.Step(300);
        KeepPhoto("together");
        // With the camera open, his gaze must have come to rest on the lens itself and not on the
        // visitor beside him.
        AssertNear(lens.Transform.Position, tavo.Owner.GetComponentInTree<Animator>()!.LookAt.Position, within: 0.05f);
        App.Click("Stage/CloseCamera");
    }

    private void Fly()
    {
        Stand(new(3, 0, 4), yaw: 25);
        var jump = App.Find("Stage/Jump").WorldArea.Center;
        // The press is held for 40 steps. Another 30 pass after the release, and the visitor must
        // still be at least 1.5 up.
        Host.MouseDown(jump);
        Host.Step(40);
        Host.MouseUp(jump);
        Host.Step(30);
        var aloft = Player.Transform.Position;
        Assert.InRange(aloft.Y, 1.5f, 8);

        // By the time of the picture they have sunk half a metre.
        Aim(from: aloft + new Vector3(0.4f, 1, 3.2f), to: aloft + 0.3f * Vector3.UnitY);
        // Aim's 2 steps and the 30 of KeepScreen pass before the picture, so the point aimed at
        // then lies about 0.8 above the feet.
        KeepScreen("flight", "Stage/Stick", "Stage/Jump");
    }

    private void TakePhoto()
    {
        Stand(new(15.05f, 0.04f, -0.05f), yaw: -90);
        Pose("pose-peace");
        var feet = Player.Transform.Position;
        Aim(from: feet + new Vector3(-2.7f, 1.25f, 0), to: feet + new Vector3(0, 1.1f, 0.36f));
        KeepScreen("camera", "Stage/Photo");

        App.Click("Stage/Photo");
        // Takes the pointer off the window, so that it no longer rests where the last click was.
        Host.Send(new MouseExited());
        KeepScreen("shutter", "Stage/Shutter");

        App.Click("Stage/Filters");
        Aim(from: feet + new Vector3(-2.1f, 1.25f, 0.1f), to: feet + new Vector3(0, 1.2f, -0.2f));
        // Drawn after the lens has moved, so that this picture and the filtered one are seen from
        // the same place.
        var plain = Host.Draw();
        App.Stage.Photo.Filters[2].Apply();
        Assert.False(Gallery.AreAlike(plain[300, 700], KeepScreen("filters", "Stage/Filters")[300, 700]));

        App.Click("Stage/Shutter");
        Assert.NotNull(App.Stage.Photo.CapturedRT);
    }

    private void Stand(Vector3 position, float yaw)
    {
        // Ends any walk still going on, which would carry the player away from the place set here.
        App.CurrentStage.Move(Vector3.Zero);
        Player.Transform.Position = position;
        Player.Transform.EulerAngles = new Vector3(0, yaw, 0);
        Host.Step(20);
    }

    private void Pose(string state)
    {
        Player.GetComponent<EmotionController>()!.PlayEmote(state, AnimationLayers.Emote, duration: 0);
        Host.Step(60);
    }

    private void Aim(Vector3 from, Vector3 to, float fieldOfView = 36)
    {
        lens.FieldOfView = fieldOfView;
        // The position comes first because LookAt turns the lens from where it stands at that
        // moment.
        lens.Transform.Position = from;
        lens.Transform.LookAt(to);
        Host.Step(2);
    }

    private void KeepPhoto(string name)
    {
        var photo = App.CurrentStage.Capture(Window, allowMSAA: true);
        Gallery.Keep(photo.ReadBack(), $"app/tutorial/{name}");
        // The pixels are read back before this, and the captured texture is released here by its
        // user.
        photo.DestroyNow();
    }

    private Picture KeepScreen(string name, params string[] ringed)
    {
        Host.Step(30);
        // The rings get a canvas of their own at scale 1, so their sizes are in screen pixels
        // whatever the scale of the app's canvas.
        var canvas = UICanvas.Create();
        canvas.ScaleFactor = 1;
        foreach (var area in ringed.Select(path => App.FindAll(path)[0].WorldArea))
        {
            var toEdge = Vector2.Min(area.Center, Screen.Size - area.Center);
            // The radius is half the height plus 22, but reaches at most 2 past the nearest screen
            // edge. A control 80 high gets 62; with its centre 40 from an edge it gets 42.
            var radius = MathF.Min(area.Height / 2 + 22, MathF.Min(toEdge.X, toEdge.Y) + 2);
            AddRing(area.Center, radius + 3, Color.White, width: 16);
            AddRing(area.Center, radius, OrvaneBlue, width: 10);
        }

        var picture = App.Keep($"tutorial/{name}");
        // Removed at once, or the rings would show in the next picture too.
        canvas.Owner.DestroyNow();
        return picture;

        // A square whose four corner radii are half its side is drawn as a circle.
        void AddRing(Vector2 center, float radius, Color color, float width)
        {
            UIRect.Create("Ring", canvas.Rect)
                .Fix(Axis.X, 2 * radius, anchor: 0, center.X).Fix(Axis.Y, 2 * radius, anchor: 0, center.Y)
                .Owner.AddComponent(new UI.Border
                {
                    Color = color, Width = width, TopLeft = radius, TopRight = radius, BottomLeft = radius, BottomRight = radius,
                });
        }
    }
}
