using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Camera;
using Kelvo.Studio.World.TimeLine;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Says where visitors arrive and how the camera follows them, and makes the flight that shows them in.</summary>
internal static class Arrival
{
    public const float FarClip = 400;

    /// <summary>Any nearer, and long hair would be in the lens.</summary>
    private const float NearestView = 0.8f;

    /// <summary>The end of the flight, over which the view glides into the one behind the player.</summary>
    private const float HandOverSeconds = 1.2f;

    private const int Samples = 70;

    /// <summary>A drag across a usual window turns the view most of the way round.</summary>
    private static readonly Vector2 DegreesAPixel = new(0.25f, -0.25f);

    public static void AddTo(WorldScene world)
    {
        var first = world.Places.Spawn[0];
        var view = world.Places.View;
        var setting = world.Root(WorldSetting.ObjectName);
        setting.Transform.Position = first.Position;
        setting.Transform.EulerAngles = new Vector3(0, first.Yaw.Degrees, 0);
        setting.AddComponent(new WorldSetting
        {
            FarClip = FarClip,
            LookTarget = new LookTarget { Rotation = new Vector2(first.Yaw.Degrees, view.Pitch), Sensitivity = DegreesAPixel },
            WallClip = new WallClip(),
            Zoom = new Zoom { Distance = view.Distance, Min = NearestView, Max = view.Farthest },
            GuestSpawnPoints = [.. world.Places.Spawn.Skip(1).Select(place => place.Position)],
            GuestYaws = [.. world.Places.Spawn.Skip(1).Select(place => place.Yaw.Degrees)],
            FallHeight = world.Places.Fall.Below,
        });
        if (world.Places.Timeline is { } flight)
            setting.AddComponent(new EntranceMovieManager { TargetDirector = Movie(flight, world.Root(flight.Id), setting) });
    }

    /// <summary>It plays once the visitor's character stands, and then removes itself.</summary>
    private static TimelineDirector Movie(Places.Flight flight, SceneObject movie, SceneObject setting)
    {
        // Below the rigs' priority the camera is only shown while the timeline asks for it.
        var camera = new SceneObject("Camera", movie);
        camera.AddComponent(new VirtualCamera { Priority = int.MinValue, FieldOfView = flight.Fov, Far = FarClip });
        camera.AddComponent<Animator>().Controller = Movement.Controller(flight.Id, ("", [.. Poses(flight)]));
        movie.AddComponent(new EntranceMovieMarker { Time = 0, isInteractable = false });
        movie.AddComponent(new EntranceMovieMarker { Time = flight.Seconds, isInteractable = true });
        var director = movie.AddComponent(new TimelineDirector
        {
            MarkerReceiver = setting,
            Tracks =
            [
                Movement.Track(camera, flight.Seconds),
                new TimelineTrack
                {
                    Name = EntranceMovieManager.CameraTrackName,
                    Kind = TrackKind.Camera,
                    Clips =
                    [
                        new TimelineClip { Name = flight.Id, Duration = flight.Seconds, Target = camera },
                        new TimelineClip
                        {
                            Name = EntranceMovieManager.PlayerClipName,
                            Start = flight.Seconds - HandOverSeconds,
                            Duration = HandOverSeconds,
                        },
                    ],
                },
            ],
        });
        movie.AddComponent(new TimelineTrigger { Trigger = Trigger.SceneInitialized, PlayableDirector = director });
        return director;
    }

    private static IEnumerable<Movement.Pose> Poses(Places.Flight flight)
    {
        var yaw = 0f;
        for (var i = 0; i <= Samples; i++)
        {
            var time = flight.Seconds * i / Samples;
            var position = Through(flight.Path, time, point => point.Position);
            var view = Vector3.Normalize(Through(flight.Path, time, point => point.Target) - position);
            yaw += float.Ieee754Remainder(float.RadiansToDegrees(MathF.Atan2(view.X, view.Z)) - yaw, 360);
            yield return new Movement.Pose(time, position, new Vector3(-float.RadiansToDegrees(MathF.Asin(view.Y)), yaw, 0));
        }
    }

    /// <summary>The polynomial through the few waypoints, which has no corner at any of them.</summary>
    private static Vector3 Through(Places.Waypoint[] path, float time, Func<Places.Waypoint, Vector3> value) =>
        path.Aggregate(Vector3.Zero, (sum, point) => sum + path.Where(other => other != point)
            .Aggregate(value(point), (term, other) => term * (time - other.At) / (point.At - other.At)));
}
