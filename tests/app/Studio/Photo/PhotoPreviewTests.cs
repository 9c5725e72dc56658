/*
 * Follows a photo from the shutter through the preview to the saved or shared file. Start opens
 * photo mode and the shutter opens the preview; Save completes a save and gives the picture that
 * was written. A simulated device stands in for the disk, the permission question and the
 * clipboard, and the tests make it refuse, fail or wait. Between those steps they check the mode
 * of the stage, since a photo may only be given up once it is saved.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Studio.UI.Photo;
using static Kelvo.Main.Studio.Stage.PhotoViewModel;

namespace Kelvo.Tests;

public sealed class PhotoPreviewTests : PhotoTest
{
    [Theory]
    [InlineData(760, 680, "en", AspectRatio.Wide, 0)]
    [InlineData(760, 680, "ja", AspectRatio.Square, 1)]
    [InlineData(380, 680, "en", AspectRatio.Full, 0.5f)]
    [InlineData(380, 680, "ja", AspectRatio.Standard, 0)]
    public void The_logo_lies_in_the_file_where_the_preview_showed_it(
        int width, int height, string language, AspectRatio aspect, float frame)
    {
        Start(width, height, language);
        Photo.ChangeAspectParameter(aspect);
        Photo.FramePostProcessParameter!.Parameter = frame;
        App.Click("Shutter");
        // The window and the photo are both recorded before a logo is chosen, so that the logo is
        // the one thing that differs later.
        var (bareWindow, bareFile) = (App.Keep($"photo/preview-{width}-{language}"), Photo.CapturedRT!.ReadBack());
        // This area is used for both window pictures, so it also requires that the photo does not
        // move when the logo picker opens.
        var shown = App.Find("PhotoPreview/Photo").WorldArea;

        App.Click("PhotoPreview/Mark");
        // The widest logo in proportion is taken, as an error in placing or scaling would show
        // most clearly at its ends.
        App.Click(Photo.Logos.MaxBy(logo => logo.Image.Size.X / logo.Image.Size.Y)!.Image.Name);
        var window = App.Keep($"photo/logos-{width}-{language}");
        App.Click("LogoPicker/Confirm");
        var file = Save();

        var inWindow = Changed(bareWindow, window, shown);
        var inFile = Changed(bareFile, file, new Rect(0, 0, file.Width, file.Height));
        // The two boxes are shares of their photo, which makes window and file comparable at
        // different sizes. Their four edges together may differ by less than 1.5 percent.
        Assert.True(Vector4.Distance(inWindow, inFile) < 0.015f, $"{inWindow} was shown, {inFile} saved.");
    }

    [Fact]
    public void A_logo_that_was_shared_is_not_in_the_file_of_a_later_choice()
    {
        Start();
        App.Click("Shutter");
        var bare = Photo.CapturedRT!.ReadBack();
        // The logo is first drawn into the shared picture. The bare photo taken just before lets
        // the last save prove that the captured texture itself was never marked.
        Photo.Logos[0].Select();
        App.Click("PhotoPreview/Share");
        Host.StepUntil(() => App.Device.CopiedPicture is not null);
        Assert.True(Gallery.Difference(bare, Picture.Decode(App.Device.CopiedPicture)) > 0);

        App.Click("PhotoPreview/Mark");
        App.Click("NoLogo");
        App.Click("LogoPicker/Discard");
        // The cross restores the logo that was applied before the picker opened.
        Assert.True(Photo.Logos[0].IsApplied);

        App.Click("PhotoPreview/Mark");
        App.Click("NoLogo");
        App.Click("LogoPicker/Confirm");
        Assert.Equal(0, Gallery.Difference(bare, Save(), tolerance: 0));
        Assert.Equal(
            [$"Event share_photo used_logo_name={Photo.Logos[0].Image.Name}", "Event save_photo used_logo_name="],
            App.Device.Analytics.Select(entry => $"{entry}").Where(entry => entry.Contains("used_logo_name")));
    }

    /// <summary>
    /// Three ways to fail are tried: leave is granted but the disk is full, leave is denied, and
    /// the question itself throws. Each must end with the same message and the preview still open.
    /// </summary>
    [Fact]
    public void After_any_failed_save_the_photo_is_kept_for_another_try()
    {
        Start();
        App.Click("Shutter");
        Action<Action, Action>[] answers =
            [(grant, _) => grant(), (_, deny) => deny(), (_, _) => throw new InvalidOperationException("Nobody can be asked.")];
        App.Device.IsDiskFull = true;
        foreach (var answer in answers)
        {
            // Clears the message, so that the one from the former round cannot pass for a new one.
            Main.Toast.ShowAndForget("");
            App.Device.OnAskedToSavePictures = answer;
            App.Click("PhotoPreview/Save");
            Host.StepUntil(() => !Photo.IsSaving);
            Assert.Equal(("Failed to download.", true), (Main.Toast.Message, Stage.ModeIsPhotoPreview));
        }

        // The full disk and the thrown exception are reported as errors, but a denial is the
        // user's choice and is not.
        Assert.Equal(2, App.TakeErrors().Count);
        App.Device.IsDiskFull = false;
        App.Device.OnAskedToSavePictures = null;
        Assert.Equal(Red, Save()[9, 370]);
        // Success is the reverse of the failures: the preview closes and the texture is let go.
        Assert.Equal(("Downloaded successfully.", true, null), (Main.Toast.Message, Stage.ModeIsPhotoNormal, Photo.CapturedRT));
    }

    [Fact]
    public void Who_must_leave_keeps_the_open_photo_until_it_is_saved()
    {
        var isNextEntered = false;
        Start();
        App.Click("Shutter");
        App.Click("PhotoPreview/Upload");
        Cards.RaiseErrors();
        App.Settle();
        App.Click("ErrorDialog/OK");
        // Leaving is asked for while the upload page is open above the photo. The callback must
        // wait until the photo is dealt with, so a failed save keeps the stage, and the next
        // successful one leaves it.
        Stage.Exit(preserveAnimationAndLogo: true, () => isNextEntered = true);
        App.Click("UploadKelvoHub/Back");
        App.Device.IsDiskFull = true;
        App.Click("PhotoPreview/Save");
        Host.StepUntil(() => !Photo.IsSaving);
        Assert.Single(App.TakeErrors());
        Assert.Equal((true, false), (Stage.ModeIsPhotoPreview, isNextEntered));

        App.Device.IsDiskFull = false;
        Assert.Equal(Red, Save()[9, 370]);
        Assert.Equal((false, true), (Main.ModeIsStage, isNextEntered));
    }

    [Fact]
    public void A_logout_and_a_closed_window_save_the_open_photo()
    {
        Start();
        App.Click("Shutter");
        Main.ReturnToWelcome();
        // The save goes on after the stage has been left, so it has to be waited for here.
        Host.StepUntil(() => App.Device.SavedPictures is [_]);

        App.SignIn();
        Enter();
        App.Click("Shutter");
        Photo.Logos[0].Select();
        // The device is held in a local because its pictures are read after the program has
        // stopped. Here nothing is awaited: Stop itself must finish the save.
        var device = App.Device;
        App.Stop();
        Assert.Equal(2, device.SavedPictures.Count);
        App.Start();
    }

    [Fact]
    public void A_model_that_arrives_at_a_photo_spot_does_not_close_the_open_photo()
    {
        Start();
        App.Click("Shutter");
        // Reaching a photo spot is a change of state that concerns the live view, and it can
        // arrive while a photo is already open.
        Cards.RaiseState(Studio.Player.PlayerState.PhotoSpot);
        Assert.True(Stage.ModeIsPhotoPreview);
    }

    [Fact]
    public void Saves_that_wait_share_one_question_and_are_written_in_order_after_the_stage_was_left()
    {
        Start();
        List<Action> grants = [];
        // Collects the permission questions without answering, so that all the saves queue up
        // behind the first one.
        App.Device.OnAskedToSavePictures = (grant, _) => grants.Add(grant);
        Photo.ChangeAspectParameter(AspectRatio.Wide);
        App.Click("Shutter");
        App.Click("PhotoPreview/Save");
        Photo.ChangeAspectParameter(AspectRatio.Full);
        Photo.Capture();
        Photo.DownloadTexture();
        // Two photos are still waiting when the stage goes, so their pictures must not depend on
        // textures that leaving frees.
        App.LeaveStage();
        Enter();
        App.Click("Shutter");
        Photo.SaveIfOpen();
        // The repeated call must not add the same photo again; the list of sizes below has three
        // entries and not four.
        Photo.SaveIfOpen();

        // Single returns the one grant that was collected, and the second pair of brackets calls
        // it. The wide photo comes first with 1920 by 1080, then the two of the window's own size.
        Assert.Single(grants)();
        Host.StepUntil(() => !Photo.IsSaving);
        Assert.Equal([(1920, 1080), (760, 380), (760, 380)], App.Device.SavedPictures.Select(file => Picture.SizeOf(file.Bytes)));
        Assert.True(Stage.ModeIsPhotoPreview);
    }

    /// <summary>
    /// For 4 March the name reads 2019-04-3: the day is padded to two digits and the month is not.
    /// </summary>
    [Fact]
    public void A_file_is_named_for_the_time_with_the_day_before_the_month() =>
        Assert.Equal("2019-04-3--07-05-09.png", DownloadImage.FileNameAt(new DateTime(2019, 3, 4, 7, 5, 9)));

    /// <summary>The corners of what differs within an area, as shares of that area.</summary>
    private static Vector4 Changed(Picture before, Picture after, Rect area)
    {
        // A pixel counts as changed when its green differs by more than 30, and its centre is
        // measured: pixel 149 in an area that starts at 100 and is 200 wide gives 49.5 / 200 =
        // 0.2475. If nothing differs, Min throws on the empty list and the test fails.
        var points = (from y in Enumerable.Range((int)area.Y, (int)area.Height)
                      from x in Enumerable.Range((int)area.X, (int)area.Width)
                      where Math.Abs(before[x, y].G - after[x, y].G) > 30
                      select (new Vector2(x + 0.5f, y + 0.5f) - area.Min) / area.Size).ToList();
        return new Vector4(points.Min(p => p.X), points.Min(p => p.Y), points.Max(p => p.X), points.Max(p => p.Y));
    }
}
