using System.Text.Json;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Writes the controller of things that rest until a timeline or a button plays their one movement.</summary>
internal static class Movement
{
    public const string Rest = "Rest", Moving = "Moving";

    /// <param name="movers">Each by its path below the animator, with its poses in the order of their times.</param>
    public static AnimatorController Controller(string name, params (string Path, Pose[] Poses)[] movers)
    {
        var tracks = new Dictionary<string, IEnumerable<float[]>>();
        foreach (var (path, poses) in movers)
        {
            Add(nameof(SceneTransform.LocalPosition), pose => pose.Position);
            Add(nameof(SceneTransform.LocalEulerAngles), pose => pose.Angles);
            Add(nameof(SceneTransform.LocalScale), pose => new Vector3(pose.Scale));

            void Add(string property, Func<Pose, Vector3> value) => tracks[$"{path}:{nameof(SceneTransform)}.{property}"] =
                poses.Select(pose => (float[])[pose.Time, value(pose).X, value(pose).Y, value(pose).Z]);
        }

        var length = movers.Max(mover => mover.Poses[^1].Time);
        object[] states = [new { name = Rest }, new { name = Moving, clip = new { length, tracks } }];
        return AnimatorController.Parse(name, JsonSerializer.Serialize(new { layers = new[] { new { states } } }));
    }

    /// <summary>The track that plays the movement of an animator's object.</summary>
    public static TimelineTrack Track(SceneObject animated, float seconds) => new()
    {
        Name = animated.Name,
        Kind = TrackKind.Animation,
        Binding = animated,
        Clips = [new TimelineClip { Name = Moving, Duration = seconds }],
    };

    /// <summary>Where a thing is at one time, in its parent's space.</summary>
    public readonly record struct Pose(float Time, Vector3 Position, Vector3 Angles, float Scale = 1);
}
