/*
 * Drives the whole program through visits to the AR stage and measures the character's place,
 * heading and size, and the pixels of captured pictures. A test enters the stage, applies
 * gestures, movement or camera frames through Stage, lets the host step its frames, and then reads
 * the result back. Steps must come between an action and its check, as motion, loading and drawing
 * advance only with them. Whether App.Device.Camera holds a feed before the stage is entered
 * decides between the live picture and the still room. Proportions collects the lengths that have
 * to grow with the character.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.AR;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Tests;

/// <summary>The character on the AR stage: where it stands, how it follows the user's hand, and what the camera shows.</summary>
public sealed class ARStageTests : ProgramTest
{
    /// <summary>
    /// The point on the floor where the character is placed, straight ahead along Z.
    /// </summary>
    private static readonly Vector3 Spot = new(0, 0, ARSessionOrigin.AimDistance);

    public ARStageTests() => StartAtHome();

    private IStageModel Stage => App.CurrentStage;

    private SceneTransform Player => App.Avatar.Parent!.Transform;

    [Fact]
    public void The_character_faces_the_camera_from_the_floor_and_a_reset_takes_back_what_the_gestures_did()
    {
        App.EnterStage();
        // Or an idle motion would move the head meanwhile.
        Player.Owner.GetComponent<Animator>()!.Enabled = false;
        AssertNear(Spot, Player.Position, within: 0.02f);
        AssertNear(-Vector3.UnitZ, Player.Forward, within: 0.001f);
        var (height, proportions) = (Bone(HumanBone.Head).Y, Proportions());

        // A quarter of the screen's width turns the character by 90 degrees, from -Z to +X, and a
        // tenth of its height lifts it by half a metre.
        Stage.SetSwipe(new Vector2(Screen.Width / 4f, 0));
        Stage.SetPan(new Vector2(0, Screen.Height / 10f));
        // The scale is multiplied by e to the power of minus the value, so -ln 2 doubles it. Two
        // such pinches make 4, and the NaN between them must change nothing, or it would spoil the
        // scale for good.
        Stage.SetPinch(-MathF.Log(2));
        Stage.SetPinch(float.NaN);
        Stage.SetPinch(-MathF.Log(2));
        Host.Step(60);
        AssertNear(Vector3.UnitX, Player.Forward, within: 0.001f);
        AssertNear(Spot with { Y = 0.5f }, Player.Position, within: 0.03f);
        // The lift isn't scaled: the head is at 0.5 plus four times its first height.
        Assert.Equal(0.5f + 4 * height, Bone(HumanBone.Head).Y, 0.1f);
        Assert.Equal(proportions.Select(value => 4 * value), Proportions());

        // Reloading goes back to the search for a floor with the character hidden, so the entry
        // has to be finished again before its place can be measured.
        App.Stage.Reload();
        Assert.Equal((true, false), (App.Stage.PromptScan, App.Avatar.IsActive));
        App.FinishEntry();
        AssertNear(Spot, Player.Position, within: 0.02f);
        AssertNear(-Vector3.UnitZ, Player.Forward, within: 0.001f);
        Assert.Equal(height, Bone(HumanBone.Head).Y, 0.03f);
        Assert.Equal(proportions, Proportions());
    }

    [Fact]
    public void A_new_model_takes_the_present_scale_and_the_next_visit_does_not()
    {
        App.EnterStage();
        var (first, proportions) = (App.Avatar, Proportions());
        Stage.SetPinch(MathF.Log(2));
        Stage.SetSwipe(new Vector2(50, 0));
        // The new model loads while frames go by, so the test steps until another object has
        // become the avatar. The old one would pass the check on proportions without proving
        // anything.
        Stage.ReplaceModel(Host.Await<byte[]>(Main.ModelEditor!.GetVrm), new(App.Model.SelectedCharacter!));
        Host.StepUntil(() => App.Avatar != first);
        Assert.Equal(proportions.Select(value => value / 2), Proportions());

        // A new visit starts at full size and facing the camera, although the last one ended at
        // half size and turned.
        App.LeaveStage();
        App.EnterStage();
        Assert.Equal(proportions, Proportions());
        AssertNear(-Vector3.UnitZ, Player.Forward, within: 0.001f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0.1f)]
    [InlineData(4)]
    public void It_runs_and_jumps_in_proportion_to_its_size_and_never_leaves_its_floor(float scale)
    {
        // Before a real camera it can run on and on.
        App.Device.Camera = new TestCamera { Next = new Picture(4, 4) };
        App.EnterStage();
        Stage.SetPinch(-MathF.Log(scale));
        Host.Send(new KeyChanged(Key.W, IsDown: true));
        // The first 60 frames let it reach its full speed. Only the next 60 are measured, and
        // dividing by the scale makes one expectation serve for all sizes: at 0.1 it covers 0.5
        // instead of 5.
        Host.Step(60);
        var from = Player.Position;
        Host.Step(60);
        AssertNear(new Vector3(0, 0, 5), (Player.Position - from) / scale, within: 0.15f);
        Host.Send(new KeyChanged(Key.W, IsDown: false));

        Stage.Jump(true);
        // The top of the jump falls on an unknown frame, so the height is followed frame by frame.
        // After 150 frames it must be back on the floor.
        var highest = 0f;
        for (var frame = 0; frame < 150; frame++)
        {
            Host.Step();
            highest = MathF.Max(highest, Player.Position.Y);
        }

        Assert.InRange(highest / scale, 0.7f, 2.5f);
        Assert.Equal(0, Player.Position.Y / scale, 0.03f);
    }

    [Theory]
    [InlineData(1, false, 4.3f)]
    [InlineData(-1, false, 0.7f)]
    [InlineData(1, true, 7.5f)]
    public void It_walks_neither_past_the_camera_nor_up_the_still_rooms_wall(float ahead, bool hasCamera, float expected)
    {
        // Without a feed the still room's wall stops it at 4.3. With one there is no wall, and 7.5
        // is just a point that it must be able to reach.
        App.Device.Camera = hasCamera ? new TestCamera { Next = new Picture(4, 4) } : null;
        App.EnterStage();
        Stage.Move(new Vector3(0, ahead, 0));
        Host.StepUntil(() => MathF.Abs(Player.Position.Z - expected) < 0.1f);
        // Reaching the distance isn't enough in the room: after another 60 frames of walking it
        // must still be there, so something has stopped it.
        if (!hasCamera)
            Host.Step(60);

        App.Keep($"ar-end-{ahead}-{hasCamera}");
        Assert.Equal(expected, Player.Position.Z, 0.1f);
    }

    [Theory]
    [InlineData(900, 600)]
    [InlineData(570, 1020)]
    public void It_walks_to_the_edges_of_the_picture_and_back(int width, int height)
    {
        Host.Resize(width, height);
        App.EnterStage();
        // The edges are shares of the picture's width, seen from the camera. The third way also
        // comes nearer, where the same edge lies at a smaller X in the world, so a fixed limit in
        // metres would fail.
        foreach (var (way, edge) in new[] { (new Vector3(1, 0, 0), 0.88f), (new(-1, 0, 0), 0.12f), (new(1, -1, 0), 0.88f) })
        {
            Stage.Move(way);
            // The walk is long enough to arrive at the edge from the opposite one, and the pause
            // lets the character come to rest before the head is measured.
            Host.Step(180);
            Stage.Move(Vector3.Zero);
            Host.Step(60);
            App.Keep($"ar-side-{width}-{way.X}-{way.Y}");
            Assert.Equal(edge, Stage.camera!.WorldToViewport(Bone(HumanBone.Head)).X, 0.09f);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0.1f)]
    public void It_turns_its_face_to_the_camera_at_any_size(float scale)
    {
        App.EnterStage();
        Stage.SetPinch(-MathF.Log(scale));
        // An eighth of the width turns the body by 45 degrees, so the head has to turn on its own
        // to come within 10 degrees of the camera.
        Stage.SetSwipe(new Vector2(Screen.Width / 8f, 0));

        // Some idle motions look about for seconds. A pose keeps the head's own direction.
        Player.Owner.GetComponent<EmotionController>()!.PlayEmote("pose-hips", AnimationLayers.Emote, 0);
        Host.Step(60);
        App.Keep($"ar-look-{scale}");

        var head = Player.Owner.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform;
        var way = Stage.camera!.Transform.Position - head.Position;
        // Without their Y both directions lie flat, and only the heading counts. A tenfold smaller
        // character is far below the camera and needn't look up to it.
        Assert.InRange(MathUtil.Angle(way with { Y = 0 }, head.Forward with { Y = 0 }), 0, 10);
    }

    [Fact]
    public void Moving_ends_an_emote()
    {
        App.EnterStage();
        App.Stage.Emotions.Items.First(item => item.ClipName == "wave").Play();
        Host.Step(50);

        // An idle motion can lift a hand, too.
        var emotions = Player.Owner.GetComponent<EmotionController>()!;
        Assert.Equal("wave", emotions.ShownEmote);
        // Even a move of zero length ends the emote, so no walking is needed.
        Stage.Move(Vector3.Zero);
        Host.Step(30);
        Assert.Null(emotions.ShownEmote);
    }

    [Theory]
    [InlineData(450, 800)]
    [InlineData(1100, 800)]
    [InlineData(1600, 400)]
    public void The_still_room_fills_any_window_and_the_character_stands_large_and_whole_on_its_rug(int width, int height)
    {
        Host.Resize(width, height);
        App.EnterStage();
        App.Keep($"ar-room-{width}x{height}");
        var picture = Photo(width, height);
        // Opposite corners would be black if the room left a margin at any side of the picture.
        Assert.DoesNotContain(new Color32(0, 0, 0), new[] { picture[0, 0], picture[width - 1, height - 1] });

        // The head bone is below the top of the head, so 0.2 m is added for the crown. With the
        // feet at 0.3 or lower and the crown at 0.75 or higher, the character takes up at least
        // 45% of the height.
        var crown = Bone(HumanBone.Head) + new Vector3(0, 0.2f, 0);
        Assert.InRange(Stage.camera!.WorldToViewport(Player.Position).Y, 0.18f, 0.3f);
        Assert.InRange(Stage.camera.WorldToViewport(crown).Y, 0.75f, 0.97f);

        // The rug's rim is rose between 0.8 and 0.9 m from the middle, and white just inside that.
        var towardsRim = new Vector3(0.6f, 0, -0.8f);
        var (rose, white) = (At(Spot + 0.85f * towardsRim), At(Spot + 0.765f * towardsRim));
        Assert.True(rose.R - rose.G > 35 && white.R - white.G < 20, $"{rose} and {white}");

        // These colours and the place of the hips are taken while the character is there. After
        // the reload the same points must show the bare floor, lighter by more than 10, and the
        // room behind.
        var withShadow = At(Spot + new Vector3(0.2f, 0, -0.1f));
        var withCharacter = At(Bone(HumanBone.Hips));
        var hips = Bone(HumanBone.Hips);
        App.Stage.Reload();
        App.Keep($"ar-scan-{width}x{height}");
        picture = Photo(width, height);
        Assert.True(At(Spot + new Vector3(0.2f, 0, -0.1f)).G > withShadow.G + 10);
        Assert.False(Gallery.AreAlike(withCharacter, At(hips), tolerance: 12));

        // Reads from whatever picture holds at the moment of the call, so assigning a new photo
        // changes its answers. Viewport and picture both count from the lower left, and the point
        // must be in view, since a share of 1 would already lie outside the picture.
        Color32 At(Vector3 point)
        {
            var seen = Stage.camera!.WorldToViewport(point);
            return picture[(int)(seen.X * width), (int)(seen.Y * height)];
        }
    }

    [Fact]
    public void A_cameras_frames_take_the_rooms_place_undistorted_and_it_is_let_go_on_leaving()
    {
        var camera = new TestCamera();
        App.Device.Camera = camera;
        Host.Resize(600, 200);
        App.EnterStage();
        // The feed has no frame yet, so the light room shows instead of black.
        Assert.True(Photo(600, 200)[20, 20] is { R: > 100, G: > 100, B: > 100 });

        // A square with a blue lower half and a green left edge, of which the window shows the middle third.
        var frame = new Picture(60, 60);
        var (red, green, blue) = (new Color32(255, 0, 0), new Color32(0, 255, 0), new Color32(0, 0, 255));
        // At 600 by 200 a frame pixel becomes 10 window pixels, and rows 20 to 39 are seen. Window
        // row 2 is then frame row 20, blue, and row 197 is row 39, red. The green edge is 60 wide.
        // The black rows come into view only if the frame is squeezed.
        for (var y = 0; y < 60; y++)
        {
            frame.Row(y).Fill(y is < 18 or > 42 ? new Color32(0, 0, 0) : y < 30 ? blue : red);
            frame.Row(y)[..6].Fill(green);
        }

        camera.Next = frame;
        Host.Step(3);
        var picture = Photo(600, 200);
        Assert.Equal([green, blue, red], [picture[30, 100], picture[580, 2], picture[580, 197]]);

        App.LeaveStage();
        Assert.True(camera.IsDisposed);
    }

    [Fact]
    public void The_scan_prompt_shows_until_the_floor_is_found_with_only_the_planes_glyph_lit()
    {
        App.Device.Camera = new TestCamera { Next = new Picture(4, 4) };
        Host.Resize(570, 1020);
        App.BeginEntry(RunningProgram.AR);
        Host.StepUntil(() => App.Model.studio.stage is not null && !App.Stage.IsBeingLoaded);
        Host.Step(30);
        App.FindText("Move your smartphone and\r\nscan the ground surface.");

        // Near its foot the glyph is four tiles, with the dark of the camera between and beside them.
        var (picture, box) = (App.Keep("ar-scan-dark"), App.Find("Plane").WorldArea);
        var row = picture.Row((int)(box.Y + 0.18f * box.Height)).Slice((int)box.X, (int)box.Width).ToArray();
        // Counts the steps from dark to light along the row: one for each tile, provided that the
        // row begins in the dark.
        Assert.Equal(4, row.Zip(row.Skip(1)).Count(pair => pair.First.R < 150 && pair.Second.R >= 150));

        App.FinishEntry();
        Assert.Null(App.TryFind("Plane"));
    }

    [Fact]
    public void A_shallow_focus_follows_the_character_and_keeps_the_floor_at_its_distance_sharp()
    {
        const int Side = 600;
        var stripes = new Picture(Side, Side);
        // Two black pixels alternate with two white ones. As 600 is a multiple of 4, the rows are
        // alike and the stripes stand upright, at one frame pixel to one window pixel.
        for (var i = 0; i < stripes.Pixels.Length; i++)
            stripes.Pixels[i] = i / 2 % 2 == 0 ? new Color32(0, 0, 0) : new Color32(255, 255, 255);

        App.Device.Camera = new TestCamera { Next = stripes };
        Host.Resize(Side, Side);
        App.EnterStage();
        Stage.Move(new Vector3(0, -1, 0));
        // Coming closer than 2 moves the focus from where it was on entering, so a focus that
        // stayed behind would fail.
        Host.StepUntil(() => Player.Position.Z < 2);
        Stage.Move(Vector3.Zero);
        Stage.postProcessProfileManager!.GetParameter<DepthOfFieldParameter>().Parameter = 1;
        Host.Step(30);

        var picture = Gallery.Keep(Photo(Side, Side), "app/ar-focus");
        // Somewhere in the lowest third the floor is as far off as the character and keeps its
        // stripes, while in the middle row they blur into grey.
        Assert.InRange(Enumerable.Range(0, Side / 3).Max(Contrast), 120, 255);
        Assert.InRange(Contrast(Side / 2), 0, 40);

        // The range of green over 40 pixels near the left edge, ten pairs of stripes: about 255
        // when sharp, and near 0 when they run together.
        int Contrast(int y)
        {
            var greys = picture.Row(y)[20..60].ToArray().Select(pixel => pixel.G).ToList();
            return greys.Max() - greys.Min();
        }
    }

    private Vector3 Bone(HumanBone bone) => Player.Owner.GetComponent<Animator>()!.GetBone(bone)!.Transform.Position;

    private Picture Photo(int width, int height) => Stage.Capture(new(width, height), allowMSAA: true).ReadBack();

    /// <summary>Every value that is measured in the world.</summary>
    private float[] Proportions()
    {
        var outlines = App.Avatar.GetComponentsInTree<Renderer>().SelectMany(renderer => renderer.Materials)
            .Where(material => material!.HasKeyword("MTOON_OUTLINE_WIDTH_WORLD")).ToList();
        var springs = App.Avatar.GetComponentsInTree<SpringBone>();
        var spheres = App.Avatar.GetComponentsInTree<SpringColliderGroup>().SelectMany(group => group.Colliders).ToList();
        // A kind that the model lacks would add no values, and the comparisons would pass without
        // having tested it.
        Assert.DoesNotContain(0, new[] { outlines.Count, springs.Count, spheres.Count });
        var controller = Player.Owner.GetComponent<PlayerController>()!;
        // The order is fixed, so lists from different moments, or from two loads of the same
        // model, can be compared value by value.
        return
        [
            controller.BaseJumpHeight, controller.globalSpeed,
            .. outlines.Select(material => material!.GetFloat("_OutlineWidth")),
            .. springs.SelectMany(spring => new[] { spring.GravityPower, spring.Stiffness, spring.HitRadius }),
            .. spheres.SelectMany(sphere => new[] { sphere.Radius, sphere.Offset.Y }),
        ];
    }

    private sealed class TestCamera : ICameraFeed
    {
        public Picture? Next { get; set; }

        public bool IsDisposed { get; private set; }

        /// <summary>
        /// Hands out a frame once. Null afterwards means that nothing new has come, and the stage
        /// goes on showing the last frame.
        /// </summary>
        public Picture? TakeFrame()
        {
            var frame = Next;
            Next = null;
            return frame;
        }

        public void Dispose() => IsDisposed = true;
    }
}
