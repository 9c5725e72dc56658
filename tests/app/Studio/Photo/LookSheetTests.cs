/*
 * Enters the tutorial world with a real avatar, photographs it in three settings and joins the
 * photos of each setting into one sheet. The single test aims the lens with Aim, adds two more
 * characters with Place for the last setting, and calls KeepSheet each time. KeepSheet takes one
 * photo without a filter and one with each filter. The order matters, because Place moves the lens
 * and its characters stay in the scene.
 */
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using Kelvo.Main.Studio.Stage;
using Kelvo.Studio.Player;
using Kelvo.Studio.World;
using Kelvo.Studio.World.Camera.PhotoMode;

namespace Kelvo.Tests;

/// <summary>Photographs real characters in the town with every filter, and leaves the sheets beside those of the art.</summary>
public sealed class LookSheetTests : ProgramTest
{
    /// <summary>
    /// The window is resized to this width and height and the aspect set to Full, so each photo has
    /// exactly the size of one cell on the sheet. KeepSheet copies whole rows and relies on that.
    /// </summary>
    private const int Width = 480, Height = 360, Columns = 4;

    private PhotoViewModel Photo => App.Stage.Photo;

    /// <summary>
    /// Can be read only once a world stage has been entered; before that the cast or the missing
    /// controller fails.
    /// </summary>
    private SceneController World => ((WorldModel)App.CurrentStage).sceneController!;

    [Fact]
    public void Every_filter_gives_a_picture_of_its_own_in_a_portrait_a_full_figure_and_a_group()
    {
        StartAtHome();
        Host.Resize(Width, Height);
        App.EnterStage(RunningProgram.TutorialWorld);
        App.Stage.Mode = Kelvo.Main.Studio.Stage.Mode.PhotoNormal;
        Photo.ChangeAspectParameter(PhotoViewModel.AspectRatio.Full);
        Host.Step(120);

        // Idle motions close the eyes now and then, and what a filter makes of open ones is to be seen.
        World.PlayerCore!.Owner.GetComponent<EmotionController>()!.PlayEmote("pose-hips", AnimationLayers.Emote, 0);
        Host.Step(10);
        var subject = App.Avatar.Transform;
        var eyes = App.Avatar.GetComponent<Engine.Vrm.FirstPerson>()!.EyePoint;

        // The lens stands 0.75 in front of the eyes and slightly to one side, and looks a little
        // below them so that the whole face is in the picture.
        Aim(eyes + 0.75f * subject.Forward + 0.15f * subject.Right, eyes - 0.08f * Vector3.UnitY);
        KeepSheet("portrait");

        var waist = subject.Position + 0.85f * Vector3.UnitY;
        Aim(waist + 2.3f * subject.Forward + 0.5f * subject.Right, waist);
        KeepSheet("figure");

        // The others come last, as they would otherwise stand in the portrait and the full figure.
        Place("Ren", CharacterType.Male, subject.Position + 0.75f * subject.Right, "pose-crossed");
        Place("Momiji", CharacterType.Female, subject.Position - 0.75f * subject.Right, "pose-peace");
        Aim(waist + 2.6f * subject.Forward, waist + 0.1f * Vector3.UnitY);
        KeepSheet("group");
    }

    private void Aim(Vector3 from, Vector3 at)
    {
        // Single fails loudly if there is not exactly one photo camera. The position is set before
        // LookAt, which turns the lens from wherever it stands.
        var lens = World.CameraManager.ControllableCameras.OfType<PhotoModeCamera>().Single().DefaultVirtualCamera.Transform;
        lens.Position = from;
        lens.LookAt(at);
        App.Settle();
    }

    private void Place(string sample, CharacterType type, Vector3 spot, string pose)
    {
        var placement = World.PlayerCore!.PlacementController;
        // Looks down on the spot from one unit in front and one above, as the place is chosen
        // through the view. The caller has to aim again afterwards.
        Aim(spot + App.Avatar.Transform.Forward + Vector3.UnitY, spot);
        App.CurrentStage.PlaceModel(
            File.ReadAllBytes(Path.Combine(RunningProgram.Content, "samples", $"{sample}.vrm")),
            new InDeviceCharacterModel(sample, type, null, null));
        // Loading takes some frames, and PlaceObject is read only when the model can be put down.
        Host.StepUntil(() => placement.CanPlacement);
        var model = placement.PlaceObject!;
        model.Transform.Rotation = App.Avatar.Transform.Rotation;
        App.CurrentStage.SelectModel(model);
        var animator = model.GetComponent<Animator>()!;
        animator.Play(pose);
        // Without weight on the emote layer the pose would play unseen.
        animator.SetLayerWeight(AnimationLayers.Emote.index, 1);
        Host.Step(60);
    }

    private void KeepSheet(string name)
    {
        Photo.ClearFilter();
        List<Picture> photos = [Take()];
        foreach (var filter in Photo.Filters)
        {
            filter.Apply();
            photos.Add(Take());
        }

        // Rounds up, so that a last row that is only partly filled gets its space: 9 photos in 4
        // columns need (9 + 3) / 4 = 3 rows.
        var rows = (photos.Count + Columns - 1) / Columns;
        var sheet = new Picture(Columns * Width, rows * Height);
        foreach (var (index, photo) in photos.Index())
        {
            // The first photos go to the highest rows. With three rows, photo 5 lands in row 3 - 1
            // - 1 = 1 and column 1, which begins at y = 360 and x = 480.
            for (var y = 0; y < Height; y++)
                photo.Row(y).CopyTo(sheet.Row((rows - 1 - index / Columns) * Height + y)[(index % Columns * Width)..]);
        }

        // The sheet is kept before the checks, so it can be looked at when one of them fails.
        // Filter n is photo n + 1, since photo 0 is the unfiltered one.
        Gallery.Keep(sheet, $"photo/town-{name}");
        Assert.All(Photo.Filters.Index(), filter => Assert.True(
            Gallery.Difference(photos[0], photos[filter.Index + 1], tolerance: 2) > 0.1f, filter.Item.Name));
    }

    private Picture Take()
    {
        Assert.True(Photo.Capture());
        // The pixels are read out at once, because the next capture replaces this texture.
        return Photo.CapturedRT!.ReadBack();
    }
}
