/*
 * Gathers the parts of each show under one stage, whose animator holds their keyed poses and whose
 * director plays them. A looping show starts by itself and a bump starts one through a trigger on
 * a solid.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.World.TimeLine;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Makes the timelines that move scenery: for ever, when somebody bumps into something, or at a button.</summary>
internal static class Shows
{
    public static void AddTo(WorldScene world)
    {
        foreach (var show in world.Places.Shows)
        {
            var stage = new SceneObject(show.Id, world.Scenery);
            var cast = WorldScene.Group("Cast", stage, show.Keys.Keys.Select(world.Part));
            stage.AddComponent<Animator>().Controller = Movement.Controller(
                show.Id, [.. cast.Children.Select(part => (part.PathFrom(stage), PosesOf(part, show.Keys[part.Name])))]);

            // The mover that ends last sets the length: last keys at 4 and 6 give 6 seconds. Each
            // mover needs a key, and its latest must come last.
            var seconds = show.Keys.Values.Max(keys => keys[^1].At);
            var director = stage.AddComponent(new TimelineDirector
            {
                Tracks = [Movement.Track(stage, seconds)],
                Wrap = show.Loops ? TimelineWrap.Loop : TimelineWrap.None,
                PlaysOnStart = show.Loops,
            });
            if (show.HiddenBetween)
            {
                // The cast is hidden and not the stage, which carries the director that has to
                // show it again.
                cast.IsActive = false;
                director.Tracks.Add(
                    new() { Kind = TrackKind.Activation, Binding = cast, Clips = [new() { Duration = seconds }] });
            }

            // What goes round for ever is solid, and people in flight may meet it.
            if (show.Loops)
                stage.AddComponent<TimelineFixedStep>();

            if (show.Bumping is { } solid)
            {
                world.Part(solid).AddComponent(new TimelineTrigger
                {
                    Trigger = Trigger.OnPlayerCollision, PlayableDirector = director, DestroyOnComplete = false,
                });
            }
        }
    }

    /// <summary>
    /// The offset adds to the part's local position below the cast, so grouping comes first: (2, 0,
    /// 0) with offset (0, 1, 0) gives (2, 1, 0). Yaw and scale replace the part's own.
    /// </summary>
    private static Movement.Pose[] PosesOf(SceneObject part, Places.Key[] keys) => Array.ConvertAll(keys, key =>
        new Movement.Pose(key.At, part.Transform.LocalPosition + key.Offset, new Vector3(0, key.Yaw.Degrees, 0), key.Scale));
}
