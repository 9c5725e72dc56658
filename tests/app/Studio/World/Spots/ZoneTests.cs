/*
 * Checks components that act on a place, a date or a mode: flying, walking pace, a seasonal
 * decoration and things hidden in photo mode. The zone tests enter a world and move the player in
 * and out of a box, while the decoration needs only an object and a stopped clock.
 */
using System.Globalization;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World;

namespace Kelvo.Tests;

public sealed class ZoneTests : SpotTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_stays_aloft_only_inside_a_fly_zone(bool hasLeft)
    {
        // The box reaches from z 2 to 6, so the origin is outside it, and up to 20 m high, so a
        // rising player stays within.
        Thing("Wind", There, new BoxCollider { IsTrigger = true, Size = new(4, 40, 4) }, new FlyZone());
        Enter();
        GoTo(There);
        if (hasLeft)
            GoTo(Vector3.Zero);

        Controller.Jump(true);
        Run(1);
        Controller.Jump(false);
        // Two seconds without the jump held are enough to land, unless the zone keeps the player
        // up.
        Run(2);

        Assert.Equal(hasLeft, Player.Transform.Position.Y < 0.1f);
    }

    [Fact]
    public void A_speed_zone_sets_one_pace_on_the_way_in_and_another_on_the_way_out()
    {
        var zone = new SpeedChangerZone { EnterValue = 1.5f, ExitValue = 0.5f };
        Thing("Lane", new(10, 0, 0), new BoxCollider { IsTrigger = true, Size = new(4, 4, 60) }, zone);
        Enter();

        // The lane covers x 8 to 12. Before it the pace is 5, inside it 5 × 1.5 = 7.5, and after
        // it 5 × 0.5 = 2.5, not the first pace again.
        Assert.Equal([5, 7.5, 2.5], ((float[])[0, 10, 0]).Select(x =>
        {
            GoTo(new Vector3(x, 0, -10));
            Player.PlayerController.MoveDirection = Vector3.UnitZ;
            // Lets the pace settle before the measured second begins.
            Run(0.5f);
            var start = Player.Transform.Position;
            Run(1);
            return Math.Round(Vector3.Distance(start, Player.Transform.Position), 1);
        }));
    }

    [Theory]
    [InlineData("2019-12-31 23:59:58", true)]
    [InlineData("2019-12-31 23:59:59", false)]
    public void The_decoration_is_shown_until_the_last_second_of_its_year(string now, bool isShown)
    {
        // Starts in the opposite state, so the component has to act in both cases.
        var tree = new SceneObject("Tree", active: !isShown);

        new SceneObject("Season").AddComponent(new ChristmasOnly { Target = tree, Clock = new StoppedClock(now) });

        Assert.Equal(isShown, tree.IsActive);
    }

    [Fact]
    public void Signs_are_hidden_in_photo_mode_and_the_makers_aids_are_gone()
    {
        Thing("Sign", There, new PhotoModeActivityToggle());
        Thing("Aid", There, new PreviewOnly());
        Enter();

        Controller.ViewEvents.OnEnterPhotoMode.Invoke();
        Assert.False(Find("Sign").IsActive);
        Controller.ViewEvents.OnLeavePhtooMode.Invoke();
        Assert.True(Find("Sign").IsActive);
        Assert.False(Has("Aid"));
    }

    private sealed class StoppedClock(string local) : TimeProvider
    {
        /// <summary>
        /// A fixed zone makes the result the same on any machine: 23:59:58 at +09:00 is 14:59:58
        /// UTC, which this zone turns back into 23:59:58.
        /// </summary>
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.CreateCustomTimeZone("East", TimeSpan.FromHours(9), "", "");

        public override DateTimeOffset GetUtcNow() =>
            DateTimeOffset.Parse($"{local} +09:00", CultureInfo.InvariantCulture).ToUniversalTime();
    }
}
