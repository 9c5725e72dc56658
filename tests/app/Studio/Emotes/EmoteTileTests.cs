/*
 * Checks the emote drawer of the studio: the pictures on its tiles, playing a clip, the mark for
 * new clips, and the framing of the camera that takes the pictures. Most tests run the whole
 * program, enter a stage and collect the tiles through AllTiles, which switches the drawer between
 * emotes and poses. Updating the drawer's items replaces the tiles, so a test reads the pictures
 * back while their tiles are still current. The framing test needs only a bare host and an object
 * of known size.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.Emotion;
using Kelvo.Studio.Player;
using Kelvo.Studio.UI;

namespace Kelvo.Tests;

public sealed class EmoteTileTests : ProgramTest
{
    [Theory]
    [InlineData(RunningProgram.AR, CharacterType.Male)]
    [InlineData(RunningProgram.TutorialWorld, CharacterType.Female)]
    [InlineData(RunningProgram.Atelier, CharacterType.Female)]
    public void Every_clip_has_a_picture_of_its_own_and_the_copy_that_posed_for_them_is_gone(string stage, CharacterType type)
    {
        App = RunningProgram.AtHome(type: type);
        App.EnterStage(stage);
        var tiles = AllTiles();
        var pictures = tiles.ConvertAll(tile => tile.Preview!.ReadBack());
        Gallery.Keep(Sheet(pictures), $"app/studio/tiles-{stage}");

        var data = App.Model.studio.AnimationData!;
        Assert.Equal(
            data.EmotionClips.Concat(data.PoseClips).Select(clip => clip.clip.Name), tiles.Select(tile => tile.ClipName));
        // Counts the pixels that differ from one at the picture's edge, which stands for the
        // background. An empty tile would give 0, and a figure that fills the picture would give
        // too many.
        Assert.All(pictures, picture => Assert.InRange(picture.Pixels.Count(pixel => pixel != picture[0, 255]), 3000, 25000));
        Assert.Equal(pictures.Count, pictures.DistinctBy(picture => Convert.ToHexString(picture.EncodePng())).Count());
        Assert.Empty(
            Scene.All.SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInTree<EmotionPreviewer>(true)));

        // Neither the stage's lights nor the avatar's pose, heading and size show on a tile.
        tiles.Single(tile => tile.ClipName == "pose-ground").Play();
        Host.Step(30);
        App.Avatar.Parent!.Transform.Rotation *= MathUtil.Euler(0, 180, 0);
        new SceneObject("Red").AddComponent(new Light { Color = new Color(1, 0, 0), Intensity = 3 });
        // Minus ln 4 makes the avatar four times as large. With the red light, the pose and the
        // half turn, anything of the stage that leaked into the new pictures would change their
        // average red.
        App.CurrentStage.SetPinch(-MathF.Log(4));
        App.Stage.Emotions.UpdateItems();
        Host.Step();
        Gallery.Keep(AllTiles()[0].Preview!.ReadBack(), $"app/studio/tile-again-{stage}");
        Assert.Equal(Redness(pictures[0]), Redness(AllTiles()[0].Preview!.ReadBack()), tolerance: 0.5);
        // These are the tiles from before the update, which must have given up their pictures.
        Assert.All(tiles, tile => Assert.Null(tile.Preview));

        App.LeaveStage();
        tiles = AllTiles();
        Assert.All(tiles, tile => Assert.Null(tile.Preview));
    }

    [Fact]
    public void A_tile_plays_its_clip_and_loses_its_new_mark_until_newer_animations_come()
    {
        StartAtHome();
        App.EnterStage();
        var studio = App.Model.studio;
        // Fetched before Offer replaces the animation data, which then holds this clip alone.
        var wave = studio.AnimationData!.EmotionClips.Single(clip => clip.clip.Name == "wave").clip;
        var tile = Offer(version: 1);
        Assert.True(tile.IsNewClip);

        tile.Play();
        Host.Step(50);
        Assert.Equal("wave", App.Avatar.Parent!.GetComponent<EmotionController>()!.ShownEmote);
        Assert.False(tile.IsNewClip);
        // The played clip is remembered for its version: offered again with version 1 it is no
        // longer new, but with version 2 the memory is dropped and the mark returns.
        Assert.False(Offer(version: 1).IsNewClip);
        Assert.Equal(["wave"], App.Model.persistency.AllState.Accounts.Single().World.UsedNewClips!);
        Assert.True(Offer(version: 2).IsNewClip);

        EmotionViewModel Offer(int version)
        {
            // The male and female animations are read from the old data before the new object
            // takes its place, so they carry over. With one emotion clip and no poses there is
            // exactly one tile.
            studio.AnimationData = new AnimationData
            {
                AnimationDataVersion = version, EmotionClips = [new() { clip = wave, isNewClip = true }],
                MaleAnimation = studio.AnimationData.MaleAnimation, FemaleAnimation = studio.AnimationData.FemaleAnimation,
            };
            App.Stage.Emotions.MigrateAnimationVersion();
            App.Stage.Emotions.UpdateItems();
            return AllTiles().Single();
        }
    }

    [Theory]
    [InlineData(0.7f, 0.8f, 1)]
    [InlineData(1.2f, 0.8f, 1.125f)]
    [InlineData(0, 0, 0.3125f)]
    public void The_object_fills_four_fifths_of_its_picture(float halfWidth, float halfHeight, float expectedSize)
    {
        // The camera's size is half the height it sees. A half height of 0.8 divided by 0.8 gives
        // 1. In the second case the width decides: 1.2 in a picture of 4 to 3 needs a half height
        // of 0.9, and 0.9 / 0.8 = 1.125. Without a renderer a half size of 0.25 is assumed, giving
        // 0.3125.
        using var host = new TestHost();
        var subject = new SceneObject("Subject");
        if (halfWidth > 0)
            subject.AddComponent(new SkinnedRenderer { LocalBounds = new(Vector3.Zero, new(halfWidth, halfHeight, 0.2f)) });

        using var snapshots = ObjectToTexture.Initialize(subject.Transform, Layers.Everything);
        Assert.Equal(expectedSize, snapshots.Camera.OrthographicSize, 1e-5f);
    }

    private static double Redness(Picture picture) => picture.Pixels.Average(pixel => pixel.R);

    private static Picture Sheet(List<Picture> pictures)
    {
        const int Columns = 8;
        var (width, height) = (pictures[0].Width, pictures[0].Height);
        // The number of rows is rounded up: 9 pictures give (9 + 7) / 8 = 2. The list must not be
        // empty, and the first picture's size holds for all.
        var sheet = new Picture(Columns * width, (pictures.Count + Columns - 1) / Columns * height);
        for (var index = 0; index < pictures.Count; index++)
        {
            // Picture 9, for example, goes to row 1 and column 1 of the sheet, copied line by
            // line.
            for (var y = 0; y < height; y++)
                pictures[index].Row(y).CopyTo(sheet.Row(index / Columns * height + y)[(index % Columns * width)..]);
        }

        return sheet;
    }

    private List<EmotionViewModel> AllTiles()
    {
        var drawer = App.Stage.Emotions;
        drawer.IsEmoteSelected = true;
        var emotes = drawer.Items;
        drawer.IsPoseSelected = true;
        // Switching poses off doesn't bring the emotes back, so the items read next are still the
        // poses, and the result has the emotes first.
        drawer.IsPoseSelected = false;
        return [.. emotes, .. drawer.Items];
    }
}
