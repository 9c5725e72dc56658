/*
 * Builds an interaction spot for each button in the world's places and hangs on it an action for
 * each optional field that is filled in, so one button can do several things at a press. Press and
 * LeafThrough make their actions here, while Turns and Music see to theirs. Parts and shows are
 * looked up by name at once, so they must be in the world before AddTo runs.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Timelines;
using Kelvo.Studio.World;
using Kelvo.Studio.World.WorldActions;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Makes the buttons, which can be pressed again and again and take nobody's place.</summary>
internal static class Buttons
{
    /// <summary>A button on a wall may have a bench below it, and its strip must reach as far out as the seats'.</summary>
    private const float StripLength = 1.4f;

    public static void AddTo(WorldScene world)
    {
        foreach (var button in world.Places.Buttons)
        {
            var spot = world.AddSpot(button.Id, button.Position, button.Yaw, button.Reach, StripLength);
            spot.AddComponent<RepeatableInteractionSpot>();
            if (button.Object is { } knob)
                spot.AddComponent(Press(world.Part(knob)));
            if (button.ShowsInTurn is not null)
                Turns.AddTo(world, spot, button);
            if (button.PicturesInTurn is { } pictures)
                spot.AddComponent(LeafThrough(world, pictures));
            if (button.Starts is { } show)
                spot.AddComponent(new TimeLineAction { Director = world.Part(show).GetComponent<TimelineDirector>() });
            if (button.Plays is { } key)
                spot.AddComponent(Music.Key(world, key));
        }
    }

    private static AnimatorAction Press(SceneObject knob)
    {
        var up = new Movement.Pose(0, knob.Transform.LocalPosition, knob.Transform.LocalEulerAngles);
        // Half the height of the mesh's top over its own origin: a top at 0.04 gives a travel of
        // 0.02.
        var travel = knob.GetComponent<Renderer>()!.Mesh!.Vertices.Max(vertex => vertex.Y) / 2;
        // The knob is down after 0.06 seconds and up again at 0.3, so the release takes four times
        // as long as the push. The last pose equals the first, so repeated presses do not make it
        // creep.
        var down = up with { Time = 0.06f, Position = up.Position - knob.Transform.Up * travel };
        var animator = knob.AddComponent<Animator>();
        animator.Controller = Movement.Controller(knob.Name, ("", [up, down, up with { Time = 0.3f }]));
        return new AnimatorAction { TargetAnimator = animator, ExcuteClipName = Movement.Moving, CancelClipName = Movement.Rest };
    }

    /// <summary>The first picture shows at first, so the first press brings the second.</summary>
    private static MaterialAction LeafThrough(WorldScene world, Places.Pictures pictures)
    {
        var textures = Array.ConvertAll(pictures.Files, world.Picture);
        var renderer = world.Part(pictures.On).GetComponent<MeshRenderer>()!;
        // A material of its own keeps the picture off other renderers that share the old one.
        renderer.Material = new RenderMaterial(renderer.Material!);
        renderer.Material.SetTexture("_MainTex", textures[0]);
        return new MaterialAction
        {
            Renderer = renderer,
            Params = [.. Turns.After(0, textures).Select(texture => new MaterialParams(texture))],
        };
    }
}
