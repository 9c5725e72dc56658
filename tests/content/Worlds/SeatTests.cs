/*
 * Checks the seats and photo places of the town and the atelier: where their users end up, what
 * their cameras show and whether they let go again. Most tests open a world through `Visitor`,
 * take a place with `Use`, measure, and call `Leave` before the next one. `Visit` does this round
 * for the tests that want a picture, and calls the given `look` while the user is still seated.
 * The test of arrivals needs no running world and works from the places file alone.
 */
using Kelvo.Content.Worlds;
using Kelvo.Engine;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.PostProcessing;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;

namespace Kelvo.Content.Tests;

public sealed class SeatTests
{
    /// <summary>
    /// Taken from the height of the hips in `Visit`, to tell how far they are above the seat.
    /// </summary>
    private const float SeatHeight = 0.45f;

    /// <summary>The art's sheet has three pictures in a row, and this much around each.</summary>
    private const int Margin = 10;

    /// <summary>
    /// `painted` says how many of the first spots have a picture on the art's sheet. Later ones are
    /// still visited and kept, but compared with nothing.
    /// </summary>
    [Theory]
    [InlineData(Visitor.Town, 6)]
    [InlineData(Visitor.Atelier, 5)]
    public void Every_photo_place_gives_the_picture_that_the_art_promises(string world, int painted)
    {
        using var visitor = new Visitor(world);
        var sheet = Picture.Decode(File.ReadAllBytes(visitor.ArtFile("spots.jpg")));
        List<Picture> pairs = [];
        List<(string Id, float Difference)> differences = [];
        foreach (var (i, spot) in visitor.Places.Spots.Index())
        {
            var picture = Visit(visitor, spot, () => visitor.Look());
            pairs.Add(picture);
            if (i >= painted)
                continue;

            // Rows are measured back from the sheet's height. Spot 4 is in column 4 % 3 = 1 and
            // row 4 / 3 = 1, so it begins one picture and two margins from the left, and two
            // pictures and two margins short of the height.
            var top = sheet.Height - (i / 3 + 1) * (Visitor.Height + Margin);
            pairs.Add(sheet.Crop(Margin + i % 3 * (Visitor.Width + Margin), top, Visitor.Width, Visitor.Height));
            // `pairs[^1]` is the painted picture added just above, so this must follow that line.
            differences.Add((spot.Id, Gallery.Difference(pairs[^1], picture, tolerance: 32)));
        }

        // Somebody else sits there, and what moves has moved.
        visitor.Keep("spots", columns: 4, pairs);
        Assert.All(differences, spot => Assert.InRange(spot.Difference, 0, 0.25f));
    }

    [Theory]
    [InlineData(Visitor.Town)]
    [InlineData(Visitor.Atelier)]
    public void Nobody_arrives_in_the_picture_of_a_photo_place(string world)
    {
        const float Aspect = 16f / 9, ElbowRoom = 0.35f;
        var places = Places.Read(Visitor.ArtFile(world, "places.json"));
        foreach (var place in places.Spots.Concat(places.Seats).Where(place => place.Camera is not null))
        {
            var (eye, target, fov) = place.Camera!;
            // Height is dropped here and from `way`, so the test is made on the ground plan.
            var ahead = MathUtil.Normalize((target - eye) with { Y = 0 });
            foreach (var arrival in places.Spawn)
            {
                var way = (arrival.Position - eye) with { Y = 0 };
                var depth = Vector3.Dot(way, ahead);
                // Half the width of the picture at that depth; `TanPi(fov / 360)` is the tangent
                // of half the angle in degrees. With 60 degrees at depth 3 it is 0.577 × 3 × 16 /
                // 9 = 3.08, so an arrival must be more than 3.43 aside.
                var edge = depth * float.TanPi(fov / 360) * Aspect;
                var aside = Vector3.Cross(way, ahead).Length();
                // A negative depth is behind the camera and passes whatever its distance aside.
                Assert.True(depth < 0 || aside > edge + ElbowRoom, $"{arrival.Position} is in the picture of {place.Id}.");
            }
        }
    }

    [Theory]
    [InlineData(Visitor.Town, CharacterType.Female)]
    [InlineData(Visitor.Atelier, CharacterType.Male)]
    public void Every_seat_takes_its_user_and_gives_them_back(string world, CharacterType type)
    {
        using var visitor = new Visitor(world, type);
        visitor.Keep("seats", columns: 3, [.. visitor.Places.Seats.Select(seat => Visit(visitor, seat, () => Side(seat)))]);

        Picture Side(Places.Seat seat)
        {
            // The offset turns with the seat, so each user is seen from the same side whichever
            // way the seat faces.
            var offset = Vector3.Transform(new Vector3(0.7f, 1.5f, 1.9f), MathUtil.Euler(0, seat.Yaw.Degrees, 0));
            // A seat with a camera or shares is shown through the stage's current view; the others
            // are looked at from the offset.
            return seat is { Camera: null, Shares: null }
                ? visitor.LookFrom(seat.Position + offset, seat.Position + 0.65f * Vector3.UnitY, 45)
                : visitor.Look();
        }
    }

    /// <summary>
    /// Tries the ground in and around each trigger on a grid of 0.1, starting 0.2 outside its
    /// bounds. A trigger 1 wide is thus tried at about 14 positions along that side.
    /// </summary>
    [Theory]
    [InlineData(Visitor.Town)]
    [InlineData(Visitor.Atelier)]
    public void Nobody_ever_stands_in_two_places_at_once(string world)
    {
        using var visitor = new Visitor(world);
        var capsule = visitor.Player.Owner.GetComponent<CapsuleCollider>()!;
        var triggers = Visitor.All<InteractionSpot>().Select(spot => spot.Owner.GetComponent<Collider>()!).ToList();
        SortedSet<string> shared = [];
        foreach (var trigger in triggers)
        {
            for (var x = trigger.Bounds.Min.X - 0.2f; x < trigger.Bounds.Max.X + 0.2f; x += 0.1f)
            {
                for (var z = trigger.Bounds.Min.Z - 0.2f; z < trigger.Bounds.Max.Z + 0.2f; z += 0.1f)
                {
                    // Spots where the visitor can't stand don't count, so triggers may overlap
                    // there.
                    if (!visitor.Stand(new Vector3(x, trigger.Bounds.Center.Y, z)))
                        continue;

                    var around = triggers.Where(other => PhysicsWorld.ComputePenetration(capsule, other, out _, out _)).ToList();
                    // One trigger around the visitor is fine, two are not. The list keeps the
                    // order of `triggers`, so the same overlap gives the same text and enters the
                    // set once.
                    if (around.Count > 1)
                        shared.Add(string.Join(" and ", around.Select(other => other.Name)));
                }
            }
        }

        Assert.Empty(shared);
    }

    [Fact]
    public void A_bench_offers_its_seats_all_along()
    {
        using var visitor = new Visitor(Visitor.Town);
        foreach (var seat in visitor.Places.Seats.Where(seat => seat.Id.StartsWith("Bench", StringComparison.Ordinal)))
        {
            foreach (var aside in (float[])[-0.35f, 0.35f])
            {
                // The points are in the seat's own space, 0.35 to either side and 0.7 along its
                // forward axis, so they fit a bench that faces any way.
                Assert.True(visitor.Stand(Visitor.Spot(seat.Id).Transform.TransformPoint(new Vector3(aside, 0, 0.7f))));
                visitor.Wait(0.1f);
                // With no valid offer this is null, so the comparison fails with the name of the
                // seat that was expected.
                var offered = visitor.Stage.IsValidTargetInteraction ? visitor.Stage.TargetInteraction!.Name : null;
                Assert.Equal(seat.Id, offered);
            }
        }
    }

    [Theory]
    [InlineData(Visitor.Town, Places.SeatKind.Photo)] // who sits there is seen from nearer
    [InlineData(Visitor.Atelier, Places.SeatKind.Photo, Places.SeatKind.Seat)]
    public void Pictures_show_their_user_from_head_to_foot(string world, params Places.SeatKind[] kinds)
    {
        using var visitor = new Visitor(world, CharacterType.Male);
        var camera = visitor.Controller.CameraManager.MainCamera;
        var body = visitor.Player.Owner.GetComponent<Animator>()!;
        var places = visitor.Places.Spots.Concat(visitor.Places.Seats);
        foreach (var place in places.Where(place => place.Camera is not null && kinds.Contains(place.Kind)))
        {
            visitor.Use(place.Id);
            foreach (var (width, height) in ((int, int)[])[(450, 800), (1024, 576)])
            {
                // The window changes while the user is seated, and the wait lets the camera adapt
                // before anything is measured.
                visitor.Host.Resize(width, height);
                visitor.Wait(0.1f);
                foreach (var bone in (HumanBone[])[HumanBone.Head, HumanBone.LeftFoot, HumanBone.RightFoot])
                {
                    var seen = camera.WorldToViewport(body.GetBone(bone)!.Transform.Position);
                    // Viewport values run from 0 to 1 across the window. At 450 by 800 a bone must
                    // lie between 45 and 405 pixels across and between 64 and 680 up.
                    Assert.True(
                        seen is { X: > 0.1f and < 0.9f, Y: > 0.08f and < 0.85f },
                        $"{place.Id} has the {bone} at {seen} in a window of {width} by {height}.");
                }
            }

            visitor.Leave();
        }
    }

    [Theory]
    [InlineData(Visitor.Town)]
    [InlineData(Visitor.Atelier)]
    public void A_friend_can_be_put_down_in_the_picture_of_every_seat(string world)
    {
        using var visitor = new Visitor(world);
        var friends = visitor.Player.PlacementController;
        var file = File.ReadAllBytes(Path.Combine(RunningProgram.Content, "samples", "Momiji.vrm"));
        visitor.App.CurrentStage.PlaceModel(file, new InDeviceCharacterModel("Momiji", CharacterType.Female));
        // The friend is placed once, and the loop needs it to be there; it is then carried from
        // seat to seat.
        visitor.Host.StepUntil(() => friends.PlaceObject is not null);
        foreach (var seat in visitor.Places.Spots.Concat(visitor.Places.Seats))
        {
            // Skips seats with neither a camera nor shares.
            if (seat is { Camera: null, Shares: null })
                continue;

            visitor.Use(seat.Id);
            var feet = visitor.Controller.CameraManager.MainCamera.WorldToViewport(friends.PlaceObject!.Transform.Position);

            // The open drawer covers the rest of a wide window.
            var isSeen = feet is { X: > 0 and < 0.85f, Y: < 0.5f };
            Assert.True(friends.CanPlacement && isSeen, $"{seat.Id} leaves no room for a friend.");
            visitor.Leave();
        }
    }

    [Fact]
    public void A_photo_place_shows_its_user_large_in_an_upright_window()
    {
        using var visitor = new Visitor(Visitor.Atelier);
        visitor.Use("Ladder");
        visitor.Host.Resize(450, 800);
        visitor.Wait(0.1f);
        var camera = visitor.Controller.CameraManager.MainCamera;
        var body = visitor.Player.Owner.GetComponent<Animator>()!;
        float HeightOf(HumanBone bone) => camera.WorldToViewport(body.GetBone(bone)!.Transform.Position).Y;
        // The span from foot to head is a share of the window's height: between 200 and 560 of 800
        // pixels.
        Assert.InRange(HeightOf(HumanBone.Head) - HeightOf(HumanBone.LeftFoot), 0.25f, 0.7f);
    }

    [Fact]
    public void Whoever_sits_at_a_photo_place_looks_into_the_camera_of_a_photo()
    {
        using var visitor = new Visitor(Visitor.Atelier);
        visitor.Use("Sofa");
        visitor.App.Click("Stage/Photo");
        // The head gets two seconds to turn before its direction is compared with the way to the
        // camera.
        visitor.Wait(2);

        var head = visitor.Player.Owner.GetComponent<Animator>()!.GetBone(HumanBone.Head)!.Transform;
        Assert.InRange(MathUtil.Angle(head.Forward, visitor.Camera.Position - head.Position), 0, 15);
    }

    [Fact]
    public void An_avatar_that_stays_behind_in_the_booth_leaves_no_outlines_and_brings_the_signs_back()
    {
        using var visitor = new Visitor(Visitor.Town);
        var usual = Shown();
        visitor.Use("Booth");
        Assert.Equal((0, usual.Volumes + 1), Shown());

        // Only the interaction is suspended, with the avatar handed over; the visitor doesn't call
        // `Leave`. The counts must still return to those taken before.
        Visitor.Spot("Booth").GetComponent<InteractionSpot>()!.SuspendInteraction(visitor.Player.VRMObject);
        Assert.Equal(usual, Shown());

        // Counts what is active and enabled, so a sign that is merely switched off is missing from
        // the number.
        static (int Signs, int Volumes) Shown() => (
            Visitor.All<Rotate>().Count(sign => sign.IsActiveAndEnabled),
            Visitor.All<PostProcessVolume>().Count(volume => volume.IsActiveAndEnabled));
    }

    /// <summary>
    /// Takes a seat, checks the user's position, hips and camera, gets the picture, and leaves
    /// again. The order matters: `look` may move the view, so the camera is checked before it, and
    /// the next visit needs the player back in the normal state.
    /// </summary>
    private static Picture Visit(Visitor visitor, Places.Seat seat, Func<Picture> look)
    {
        var stood = visitor.Use(seat.Id);
        var isPhoto = seat.Kind == Places.SeatKind.Photo;
        Assert.Equal((seat.Id, isPhoto), (seat.Id, visitor.Stage.ModeIsPhoto));
        // The swing carries its user about, so the position there may be 0.9 off instead of 0.02.
        var play = seat.Id == "Swing" ? 0.9f : 0.02f;
        Assert.True(Vector3.Distance(visitor.Position, seat.Position) < play, $"{seat.Id} is missed.");

        var hips = visitor.Player.Owner.GetComponent<Animator>()!.GetBone(HumanBone.Hips)!.Transform.Position;
        var overSeat = visitor.Player.Transform.InverseTransformPoint(hips).Y - SeatHeight;
        // Hips must be 0.49 to 0.61 above the player's origin, which is 0.04 to 0.16 over the
        // seat. Photo places are exempt.
        Assert.True(isPhoto || overSeat is > 0.04f and < 0.16f, $"The hips are {overSeat} m over {seat.Id}.");
        Assert.False(visitor.IsCameraInWall, $"The camera of {seat.Id} is in a wall.");
        var picture = look();

        visitor.Leave();
        Assert.Equal(PlayerState.Normal, visitor.Player.PlayerState);
        // `stood` comes from `Use`, and leaving must bring the user back to within 0.05 of it.
        Assert.True(Vector3.Distance(stood, visitor.Position) < 0.05f && visitor.Depth() < 0.01f, $"{seat.Id} keeps its user.");
        return picture;
    }
}
