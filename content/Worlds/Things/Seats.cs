using Kelvo.Engine.Animation;
using Kelvo.Engine.Cameras;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Common;
using Kelvo.Studio.World.WorldActions;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Worlds.Things;

/// <summary>Makes the places where one sits or poses. A photo place also has a camera, and a sign above it.</summary>
internal static class Seats
{
    /// <summary>Where the button shows, above the character's own point.</summary>
    private const float MarkerHeight = 0.8f;

    /// <summary>Above the volumes of the photo filters, none of which has these effects.</summary>
    private const float EffectsPriority = 1;

    /// <summary>As much width as a moving seat needs, or a narrow window would lose its user at either end.</summary>
    private const float SwingFrameAspect = 1;

    public static void AddTo(WorldScene world)
    {
        var signs = AddSigns(world);
        foreach (var seat in (Places.Seat[])[.. world.Places.Spots, .. world.Places.Seats])
        {
            var state = seat.Kind == Places.SeatKind.Photo ? PlayerState.PhotoSpot : PlayerState.Chair;
            var spot = world.AddSpot(
                seat.Id, seat.Position + Vector3.UnitY * MarkerHeight, seat.Yaw, seat.Reach, stripWidth: seat.Width);
            var place = Hold(spot, state, seat.Position, seat.Yaw);
            spot.AddComponent(EmoteOf(seat));
            if (seat.Clip == "sit")
                spot.AddComponent<SeatedAction>();

            if (world.Art.CarrierOf(seat.Id) is { } carrier)
            {
                place.SetParent(world.Part(carrier), keepWorldPose: true);
                spot.AddComponent(new CarryAction { Seat = place.Transform });
            }

            AddPicture(spot, signs, seat.Shares is null ? seat : world.Places.Spots.Single(other => other.Id == seat.Shares));
        }
    }

    /// <summary>Makes a spot put its user in a place, and afterwards back where they stood.</summary>
    /// <returns>That place.</returns>
    public static SceneObject Hold(SceneObject spot, PlayerState state, Vector3 position, Places.Angle yaw)
    {
        var place = WorldScene.Add("Place", spot, position, yaw);
        spot.AddComponent(new InteractionSpot { playerState = state });
        spot.AddComponent(
            new TransformAction { Pivot = TransformAction.PositionPivot.BoundsBottom, TargetTransform = place.Transform });
        return place;
    }

    /// <summary>Lets the user's pose alone decide where the head turns, whoever is near.</summary>
    public static void KeepHeadStill(SceneObject spot) =>
        spot.AddComponent(new LookAtAction { LookAtValue = new LookAtValue { headWeight = 0, eyesWeight = 0 } });

    private static Component EmoteOf(Places.Seat seat) => seat switch
    {
        { InTurn: { } more } => new EmoteInOrderAction { Animations = ClipsOf(seat, more) },
        { ByChance: { } more } => new EmoteRandomAction { Animations = ClipsOf(seat, more) },
        _ => new EmoteAction { ExcuteClipName = seat.Clip },
    };

    private static AnimationClip[] ClipsOf(Places.Seat seat, string[] more) =>
        [.. more.Prepend(seat.Clip).Select(PlayerClips.Named)];

    /// <summary>Photo mode hides the signs by one object, and a photo place in use by another below it.</summary>
    private static SceneObject AddSigns(WorldScene world)
    {
        var outOfPhotos = world.Root("OutOfPhotos");
        outOfPhotos.AddComponent<PhotoModeActivityToggle>();
        var signs = WorldScene.Group("Signs", outOfPhotos, world.Places.Spots.Select(seat => world.Part(seat.Sign!)));
        foreach (var sign in signs.Children)
        {
            sign.AddComponent<Rotate>();
            sign.AddComponent<SmallFromNear>();
        }

        foreach (var name in world.Places.OutOfPhotos)
            world.Part(name).SetParent(signs, keepWorldPose: true);

        return signs;
    }

    /// <summary>
    /// What the place changes for everybody's eyes hangs on its camera, which is switched off when its user goes on in another
    /// avatar.
    /// </summary>
    private static void AddPicture(SceneObject spot, SceneObject signs, Places.Seat seat)
    {
        if (seat.Camera is not { } shot)
            return;

        var camera = WorldScene.Add("Camera", spot, shot.Position);
        camera.Transform.LookAt(shot.Target);
        camera.IsActive = false;
        var lens = camera.AddComponent(new VirtualCamera { FieldOfView = shot.Fov, Far = Arrival.FarClip });
        if (seat.Kind == Places.SeatKind.Photo)
            camera.AddComponent(new WideFrameLens { FieldOfView = shot.Fov });
        else if (spot.GetComponent<CarryAction>() is not null)
            camera.AddComponent(new WideFrameLens { FieldOfView = shot.Fov, FrameAspect = SwingFrameAspect });

        camera.AddComponent(new HidesOthers { Others = [signs] });
        spot.AddComponent(new VirtualCameraAction { VirtualCamera = lens });
        if (seat.Kind == Places.SeatKind.Photo)
            KeepHeadStill(spot);

        if (seat.Outline is { } ink)
            spot.AddComponent(new ActivaterAction { ActivateObjects = [Outlines(camera, ink)] });
    }

    /// <summary>The inked edges of a sticker print, smoothed. Each effect costs a pass, so they only run in that place.</summary>
    private static SceneObject Outlines(SceneObject camera, Color ink)
    {
        var outline = new PostProcessOutline();
        outline.outlineColor.Override(ink);
        var profile = new PostProcessProfile(outline, new Fxaa()) { Name = camera.Parent!.Name };
        foreach (var effect in profile.Effects)
            effect.enabled.Override(true);

        var volume = PostProcessVolume.Create(camera, EffectsPriority, profile).Owner;
        volume.IsActive = false;
        return volume;
    }
}
