/*
 * Places models before the player's view in the small world and checks where they stand, when a
 * place is refused, and which model a tap or a late load affects. The constructor gives the tests
 * a common view to start from, in which the middle of the picture meets the floor. Place then
 * begins a placement and waits until the controller holds the new object. After something is
 * moved, frames must be stepped before CanPlacement is read.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Placement;

namespace Kelvo.Tests;

public sealed class PlacementTests : SmallWorldTest
{
    public PlacementTests()
    {
        Enter();
        // This reaches the animator through the player, so it must follow Enter. A swaying camera
        // would move the aimed place by more than the centimetres that the tests tell apart.
        HoldStill();
        // Without an offset the ray goes through the middle of the view, which is why the first
        // test expects 0.5, 0.5. Tests with several friends set an offset of their own.
        Placement.RayOffset = Vector2.Zero;
        World.SetSwipe(new Vector2(0, -150));
        Host.Step(90);
    }

    private PlacementController Placement => Controller.PlayerCore!.PlacementController;

    [Fact]
    public void A_model_hangs_in_the_middle_of_the_view_and_only_solid_walls_and_slopes_refuse_it()
    {
        var model = Place("m1");
        var place = model.Transform.Position;
        Assert.Equal(0, place.Y, 1e-3f);
        AssertNear(new Vector3(0.5f, 0.5f, 0), World.camera!.WorldToViewport(place) with { Z = 0 }, within: 0.01f);

        // The wall's near face is 0.1 to the side of the model and is refused; moved by 0.07 it is
        // at 0.17 and is allowed. The clearance that is needed lies between the two.
        var wall = Solids.Box(place + new Vector3(0.1f, 0, -1), place + new Vector3(1, 2, 1));
        AssertMayStand(false);
        wall.Transform.Position += Vector3.UnitX * 0.07f;
        AssertMayStand(true);
        // The trigger encloses the place, and the capsule's side comes within 0.1 of its middle
        // (0.3 less the radius 0.2), as near as the refused wall. Neither may count as an
        // obstacle.
        Solids.Box(place - Vector3.One, place + Vector3.One, isTrigger: true);
        var neighbour = new SceneObject("Neighbour").AddComponent(new CapsuleCollider { Radius = 0.2f });
        neighbour.Transform.Position = place + new Vector3(-0.3f, 1, 0);
        AssertMayStand(true);

        // The centre lies half the thickness below the origin, so the top face passes through the
        // origin and stays 0.1 above the place however the slope is tilted. The two angles enclose
        // a limit of 45 degrees.
        var slope = new SceneObject("Slope")
            .AddComponent(new BoxCollider { Size = new(4, 0.02f, 4), Center = new(0, -0.01f, 0) });
        slope.Transform.Position = place + new Vector3(0, 0.1f, 0);
        slope.Transform.EulerAngles = new Vector3(44.9f, 0, 0);
        AssertMayStand(true);
        slope.Transform.EulerAngles = new Vector3(45.05f, 0, 0);
        AssertMayStand(false);
        Assert.False(Placement.TryPlacement());

        void AssertMayStand(bool expected)
        {
            Host.Step(5);
            Assert.Equal(expected, Placement.CanPlacement);
            Assert.Same(
                expected ? HighlighColors.DefaultGradient : HighlighColors.ErrorGradient,
                model.GetComponent<Highlighter>()!.TweenGradient);
        }
    }

    [Fact]
    public void A_tap_fixes_a_model_a_second_takes_it_over_and_the_next_needs_a_place_of_its_own()
    {
        var first = Place("m1");
        // The point is one metre above the feet, so that the tap meets the body and not the floor.
        // The first tap ends the placement and removes the highlight, the second makes the model
        // the current one.
        var middle = World.camera!.WorldToViewport(first.Transform.Position + Vector3.UnitY).AsVector2();
        World.SelectPlacedVRM(middle);
        Assert.Null(Placement.PlaceObject);
        Assert.Null(first.GetComponent<Highlighter>());
        World.SelectPlacedVRM(middle);
        Assert.Same(first, World.currentVRM);

        // Opposite to the constructor's swipe and twice as long, this leaves a view in which the
        // next model finds no place. The refused model has the same id, yet the list names it
        // once.
        World.SetSwipe(new Vector2(0, 300));
        Host.Step(90);
        Place("m1");
        Assert.False(Placement.TryPlacement());
        Assert.Equal(["m1"], World.GetPresentingModelIDList());
    }

    [Fact]
    public void Friends_placed_in_one_view_stand_side_by_side_and_a_tap_fixes_one_even_behind_another()
    {
        Placement.RayOffset = new Vector2(0.2f, -0.3f);
        var own = World.currentVRM;
        // Each friend is fixed before the next is placed, so the later ones have to find room
        // beside those that stand. ToList makes this happen once; a lazy query would place new
        // friends at each reading.
        var friends = Enumerable.Range(0, 8).Select(_ =>
        {
            var friend = Place("friend");
            Tap(friend);
            return friend.Transform;
        }).ToList();
        // Take(i) pairs each friend with those before it, which gives 28 pairs for eight friends
        // and none twice.
        var gaps = friends.SelectMany((one, i) => friends.Take(i).Select(two => Vector3.Distance(one.Position, two.Position)));
        Assert.InRange(gaps.Min(), 0.5f, 2);

        // Beyond lies the drawer from which they are picked.
        Assert.All(friends.Take(4), friend => Assert.InRange(World.camera!.WorldToViewport(friend.Position).X, 0, 0.85f));

        var last = Place("last");
        // The first friend moves a tenth of the way towards the camera at the same height, and so
        // stands before the last one on the line of the tap. The tap must still go to the model
        // being placed.
        friends[0].Position = last.Transform.Position + 0.1f * (View.Position - last.Transform.Position) with { Y = 0 };
        Host.Step(2);
        Tap(last);
        Assert.Null(Placement.PlaceObject);
        Assert.Same(own, World.currentVRM);

        void Tap(SceneObject model) =>
            World.SelectPlacedVRM(World.camera!.WorldToViewport(model.Transform.Position + Vector3.UnitY).AsVector2());
    }

    [Fact]
    public void A_friend_comes_onto_a_step_and_beside_a_wall_also_when_the_view_changes_because_the_player_sits_down()
    {
        Placement.RayOffset = new Vector2(0.2f, -0.3f);
        var place = Place("first").Transform.Position;
        Solids.Box(place - new Vector3(0.5f, 0, 0.5f), place + new Vector3(0.5f, 0.2f, 0.5f));
        Assert.Equal(0.2f, Place("early").Transform.Position.Y, 1e-3f);

        // The block stands on the middle of the step and is 2 high, so the model that is already
        // held is refused for as long as the view stays as it is.
        Solids.Box(place - new Vector3(0.4f, 0, 0.4f), place + new Vector3(0.4f, 2, 0.4f));
        Host.Step(5);
        Assert.False(Placement.CanPlacement);

        Controller.PlayerCore!.PlayerState = PlayerState.Chair;
        Host.Step(60);
        Assert.True(Placement.CanPlacement);

        Place("late");
        Assert.True(Placement.CanPlacement);
    }

    [Theory]
    [InlineData("stands", "new", "taken")]
    [InlineData("was deleted", "taken")]
    [InlineData("is the player's again", "new", "taken")]
    public void A_late_model_replaces_the_one_for_which_it_was_picked_and_none_that_was_taken_over(
        string former, params string[] expected)
    {
        var own = World.currentVRM!;
        // As with taps, the first selection only fixes the placed model, so own is still current
        // when the replacements are asked for. The second selection makes taken current, with no
        // frame stepped between.
        var taken = Place("taken");
        World.SelectModel(taken);
        var completed = 0;
        World.onModelLoadCompleted += _ => completed++;

        // The second to arrive replaces the first.
        World.ReplaceModel(Vrm, new InDeviceCharacterModel(Character) { KelvoHubId = "new" });
        World.ReplaceModel(Vrm, new InDeviceCharacterModel(Character) { KelvoHubId = "new" });
        World.SelectModel(taken);
        if (former == "was deleted")
            World.DeleteModel(own);
        if (former == "is the player's again")
            World.SelectModel(own);

        // The place is noted before the wait, since own may be replaced during it. Both loads
        // report completion even where the former model was deleted and neither new one stays.
        var place = own.Transform.Position;
        Until(() => completed == 2);
        Host.Step();
        var standing = Controller.Owner.GetComponentsInTree<ModelInfo>();
        Assert.Equal(expected, standing.Select(model => model.KelvoHubID!).Order());
        if (former != "was deleted")
            AssertNear(place, standing.First(model => model.KelvoHubID == "new").Transform.Position, within: 0.01f);
    }

    private SceneObject Place(string hubId)
    {
        // The controller may still hold the model placed before, so the wait is for a different
        // one. Five more frames let its place and the verdict on it settle.
        var former = Placement.PlaceObject;
        World.PlaceModel(Vrm, new InDeviceCharacterModel(Character) { KelvoHubId = hubId });
        Until(() => Placement.PlaceObject is { } model && model != former);
        Host.Step(5);
        return Placement.PlaceObject!;
    }
}
