/*
 * Gathers pictures of a world from the player's own camera and hands them to Visitor.Keep, which
 * lays them out in rows. TurnAround and Above swipe the camera away and then back, so that the
 * next strip starts from the same view; Film leaves it turned. Film and TurnAround are lazy and
 * step the program while their pictures are being collected, so the order inside a collection
 * expression is the order of play.
 */
using Kelvo.Content.Worlds;
using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Tests;

/// <summary>
/// Walks through the worlds and keeps what a player sees on their screen, in strips "worlds/*-walk-*". It only runs when it is
/// asked for, with <c>KELVO_WALK=1 ./test content -class '*WalkTests'</c>.
/// </summary>
public sealed class WalkTests
{
    /// <summary>
    /// Turns angles into swipes: 90 degrees are 360 pixels.
    /// </summary>
    private const float DegreesAPixel = 0.25f;

    /// <summary>
    /// The constructor runs before each test, so skipping here covers them all.
    /// </summary>
    public WalkTests() =>
        Assert.SkipWhen(Environment.GetEnvironmentVariable("KELVO_WALK") is null, "It makes pictures, and checks nothing.");

    [Theory]
    [InlineData(Visitor.Town, CharacterType.Female)]
    [InlineData(Visitor.Atelier, CharacterType.Male)]
    public void Past_every_place_and_onto_every_seat(string world, CharacterType type)
    {
        using var visitor = new Visitor(world, type);
        visitor.Keep("walk-arrival", columns: 4, [.. TurnAround(visitor, 0, 90, 180, 270)]);
        foreach (var seat in (Places.Seat[])[.. visitor.Places.Spots, .. visitor.Places.Seats])
        {
            // A place that cannot be reached is left out of the strips and does not fail the run.
            if (!visitor.Approach(Visitor.Spot(seat.Id).Transform, () => visitor.Stage.IsValidTargetInteraction))
                continue;

            List<Picture> pictures = [.. TurnAround(visitor, 0, 120, 240), Above(visitor)];
            // A seat adds four pictures to the four taken beside it, which fills two rows of four.
            if (seat.Kind == Places.SeatKind.Seat)
            {
                visitor.Use(seat.Id);
                pictures.Add(visitor.Look());
                pictures.AddRange(TurnAround(visitor, 120, 240));
                pictures.Add(Above(visitor));
                visitor.Leave();
            }

            visitor.Keep($"walk-{seat.Id}", columns: 4, pictures);
        }
    }

    [Fact]
    public void Hopping_flying_and_landing()
    {
        using var visitor = new Visitor(Visitor.Town);
        visitor.Keep("walk-hop", columns: 6, [.. Film(visitor, jumpSeconds: 0.1f)]);
        visitor.Keep("walk-flight", columns: 6, [.. Film(visitor, jumpSeconds: 0.9f)]);
        visitor.Player.Transform.Position = new Vector3(1.6f, 0.6f, 1.4f);
        visitor.Keep("walk-water", columns: 4, [.. TurnAround(visitor, 0, 60, 180), Above(visitor)]);
    }

    private static IEnumerable<Picture> Film(Visitor visitor, float jumpSeconds)
    {
        const float Step = 0.35f;
        // Turns the view by 150 degrees with a swipe of 600 pixels and does not turn it back, so a
        // second film starts from the view that the first one left.
        visitor.Stage.SetSwipe(new Vector2(150 / DegreesAPixel, 0));
        visitor.Wait(1);
        visitor.Stage.Jump(true);
        visitor.Wait(jumpSeconds);
        visitor.Stage.Jump(false);
        for (var i = 0; i < 12; i++)
        {
            yield return visitor.Look();
            visitor.Wait(Step);
        }
    }

    private static IEnumerable<Picture> TurnAround(Visitor visitor, params float[] angles)
    {
        var turned = 0f;
        foreach (var angle in angles)
        {
            // The angles count from the first view, but a swipe is relative, so only the
            // difference is swiped. For 0, 120 and 240 that is 0, 480 and 480 pixels, and -960 at
            // the end.
            visitor.Stage.SetSwipe(new Vector2((angle - turned) / DegreesAPixel, 0));
            turned = angle;
            visitor.Wait(1);
            yield return visitor.Look();
        }

        // Reached only if the caller takes all the pictures; one that stopped early would leave
        // the camera turned.
        visitor.Stage.SetSwipe(new Vector2(-turned / DegreesAPixel, 0));
        visitor.Wait(0.5f);
    }

    private static Picture Above(Visitor visitor)
    {
        visitor.Stage.SetSwipe(new Vector2(0, -40 / DegreesAPixel));
        visitor.Wait(1);
        var picture = visitor.Look();
        visitor.Stage.SetSwipe(new Vector2(0, 40 / DegreesAPixel));
        visitor.Wait(0.5f);
        return picture;
    }
}
