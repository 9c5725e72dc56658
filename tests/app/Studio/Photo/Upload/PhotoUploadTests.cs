/*
 * Drives the upload form of photo mode through the real screens and checks what arrives at the
 * local services. A test calls Start, then OpenForm, Write and Post, and reads the result from
 * Records, the toast or the mode of the stage. Faults plans how the services misbehave: an error
 * answer, a cut connection or an answer held back until a task completes. Uploads and lists run
 * asynchronously, so the tests step the host until a state is reached instead of waiting a fixed
 * time.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text.RegularExpressions;
using Kelvo.Engine.Drawing;
using Kelvo.LocalServices;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.Stage.KelvoHubUpload;

namespace Kelvo.Tests;

public sealed partial class PhotoUploadTests : PhotoTest
{
    private const string Media = "/api/artwork_media/images", Artworks = "/api/artworks", Tags = "/api/tags/complete";

    private static readonly byte[] Refusal = [.. """{"error":{"code":"BROKEN"}}"""u8];

    private KelvoHubUploadViewModel Upload => Stage.KelvoHubUpload;

    private Records Records => App.Services.Records;

    private IReadOnlyList<LocalServices.Rows.Artwork> Posted => Records.Artworks.All(new PageRequest(9)).Items;

    private string Caption => App.Find("UploadKelvoHub/Caption").Owner.GetComponent<TextField>()!.Text;

    [Theory]
    [InlineData(1000, 760, "en")]
    [InlineData(380, 680, "ja")]
    public void A_photo_is_posted_with_caption_event_and_age_limit_and_its_page_shows_it(int width, int height, string language)
    {
        Start(width, height, language);
        Records.Tags.Add("cat", "castle", "dog");
        Cards.ModelIds.AddRange("m1", "m2");
        Records.Contests.Add("spring", "Spring", DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        OpenForm();
        // One contest was added but two entries are awaited, so the list has one more than the
        // contests.
        Host.StepUntil(() => Upload.Events is [_, _]);
        Write("Hello #ca");
        // The prefix ca fits cat and castle but not dog, hence two suggestions.
        Host.StepUntil(() => Upload.TagSuggestions is [_, _]);
        App.Keep($"photo/upload-{language}");
        App.ClickText("cat");
        // Choosing the tag turned #ca into #cat with a space behind it, so typing simply goes on
        // and gives "Hello #cat wow".
        Host.Type("wow");
        App.Click("UploadKelvoHub/Event");
        App.Keep($"photo/upload-events-{language}");
        App.ClickText("Spring");
        App.Click("UploadKelvoHub/AgeLimit");
        App.ClickText("R-15");
        Post();

        var posted = Assert.Single(Posted);
        Assert.Equal(("Hello #cat wow", "spring", "r15"), (posted.Caption, posted.ContestSlug, posted.AgeLimit));
        Assert.Equal(["m1", "m2"], Assert.Single(Records.Artworks.MediaOf(posted)).ModelIds);
        Assert.True(Stage is { ModeIsPhotoPreview: true, ShowUploadKelvoHubComplete: true });

        App.Click("UploadCompleteDialog/Confirm");
        Host.StepUntil(() => App.Device.OpenedAddresses is [_]);
        // Decoded first, so that an address with an escaped character such as &amp; can be
        // requested as it stands.
        var page = WebUtility.HtmlDecode(System.Text.Encoding.UTF8.GetString(Get(App.Device.OpenedAddresses[0])));
        Assert.Contains("Spring", page);
        var shown = Picture.Decode(Get(LinkToPicture().Match(page).Groups[1].Value));
        // A difference of 0 means that the picture on the page equals the captured one pixel for
        // pixel, with nothing lost on the way.
        Assert.Equal(0, Gallery.Difference(Photo.CapturedRT!.ReadBack(), shown));

        // Opening the form again for the same photo must start with an empty caption and the first
        // age limit.
        App.Click("PhotoPreview/Upload");
        Assert.Equal(("", KelvoHubUploadAgeLimit.Presets[0].Name), (Caption, Upload.AgeLimitName));
    }

    [Fact]
    public void A_failed_or_cut_upload_keeps_the_form_for_another_try_even_without_a_list_of_events()
    {
        Start(380, 680);
        // A planned fault is used up by one request. Two are planned here, and both errors are
        // awaited below, so none is left over for a later step.
        App.Services.Faults.Answer("/api/contests", 500, Refusal);
        App.Services.Faults.Answer("/api/contests", 500, Refusal);
        OpenForm();
        Host.StepUntil(() => App.Errors.Count >= 2);
        Assert.Equal(("Failed to load events.", "None"), (Main.Toast.Message, Upload.EventName));
        Write("Again");

        // The three plans fail at different points: the connection breaks while the picture is
        // sent, the artwork is refused, and the artwork is answered with 200 but without its data.
        // The last must count as a failure too, although the status says success.
        Action[] faults =
        [
            () => App.Services.Faults.Cut(Media), () => App.Services.Faults.Answer(Artworks, 500, Refusal),
            () => App.Services.Faults.Answer(Artworks, 200, [.. """{"data":{}}"""u8]),
        ];
        foreach (var plan in faults)
        {
            plan();
            Post();
            Assert.Contains("Connection error", App.Texts);
            App.Keep("photo/upload-failed");
            App.Click("Failure/OK");
        }

        // A full account is told by a toast and not by the failure dialog, so there is nothing to
        // click away before the next try.
        App.Services.Faults.Answer(Media, 413, [.. """{"error":{"code":"COMMON_ACCOUNT_FULL"}}"""u8]);
        Post();
        Assert.StartsWith("Your account is full.", Main.Toast.Message);
        Assert.False(Upload.HasFailedUpload);

        // Two errors from the events, three from the plans in the loop and one from the full
        // account make six.
        Assert.Equal(6, App.TakeErrors().Count);
        Post();
        // Single also proves that the failed tries left no artwork behind, and the caption shows
        // that the form kept its text through all of them.
        Assert.Equal(("Again", null), (Assert.Single(Posted).Caption, Posted[0].ContestSlug));
    }

    [Fact]
    public void A_caption_can_be_long_and_one_that_is_too_long_uploads_nothing()
    {
        Start();
        OpenForm();
        Write(new string('\n', 60));
        App.Settle();
        // Sixty line breaks make a tall text, but the field's Y must still lie near the edge, in a
        // window 380 high.
        Assert.InRange(App.Find("UploadKelvoHub/Caption").WorldArea.Y, 1, 60);

        var field = App.Find("UploadKelvoHub/Caption").Owner.GetComponent<TextField>()!;
        // One character over the limit; the second half of the test sends exactly 20,000, which
        // must pass.
        field.Text = new string('長', 20_001);

        // Such a text pushes the button out of the window.
        Upload.UploadRequest();
        Assert.Equal("The description can have 20,000 characters at most.", Main.Toast.Message);
        // The length is checked before an upload begins, so neither flag may be set.
        Assert.False(Upload.IsUploading || Upload.HasFailedUpload);

        field.Text = new string('長', 20_000);
        Upload.UploadRequest();
        Host.StepUntil(() => !Upload.IsUploading);
        Assert.Equal(20_000, Assert.Single(Posted).Caption.Length);
    }

    [Fact]
    public void An_upload_covers_its_form_and_its_answer_does_not_reach_the_next_stage()
    {
        Start(380, 680);
        var release = new TaskCompletionSource();
        // Keeps the answer for the artwork back until release is completed, so the upload stays
        // under way while the stage changes.
        App.Services.Faults.Hold(Artworks, release.Task);
        OpenForm();
        Write("Late");
        Upload.UploadRequest();
        // A second request during an upload must do nothing; otherwise "Late" would be posted
        // twice and the waits for a single artwork would fail.
        Upload.UploadRequest();
        // The click must not get through to the button, as the running upload covers the form.
        App.Click("UploadKelvoHub/Back");
        Assert.True(Stage.ModeIsPhotoUploadKelvoHub);

        App.LeaveStage();
        Enter();
        // Released only after the next stage has begun, so the old answer arrives while a
        // different form could wrongly take it.
        release.SetResult();
        Host.StepUntil(() => Posted is [_]);
        OpenForm();
        Assert.Equal(("", false), (Caption, Upload.IsUploading));
        Write("Next");
        // Had the old answer reached this stage, it would have left the form or shown the
        // completion dialog.
        Assert.True(Stage is { ModeIsPhotoUploadKelvoHub: true, ShowUploadKelvoHubComplete: false });
        Post();
        // Sorted, so the comparison does not depend on the order in which Records lists them.
        Assert.Equal(["Late", "Next"], Posted.Select(artwork => artwork.Caption).Order());
    }

    [Fact]
    public void A_photo_that_was_posted_is_not_saved_too_when_the_window_closes()
    {
        Start();
        OpenForm();
        Post();
        // The capture is still held after posting, so closing the window would have something to
        // save.
        Assert.NotNull(Photo.CapturedRT);
        // Taken before the stop, because its pictures are read after it.
        var device = App.Device;
        App.Stop();
        Assert.Empty(device.SavedPictures);
        App.Start();
    }

    [Theory]
    [InlineData(Kelvo.Main.Studio.Overlay.Reconnect)]
    [InlineData(Kelvo.Main.Studio.Overlay.CriticalError)]
    public void A_room_that_is_lost_during_an_upload_keeps_its_dialog(Kelvo.Main.Studio.Overlay dialog)
    {
        Start();
        OpenForm();
        Upload.UploadRequest();
        // Set while the upload is running. Success still moves to the preview and shows its toast,
        // but must not put the completion dialog in place of this one.
        Stage.Overlay = dialog;
        Host.StepUntil(() => !Upload.IsUploading);

        Assert.Equal((dialog, "Image posted successfully.", true), (Stage.Overlay, Main.Toast.Message, Stage.ModeIsPhotoPreview));
    }

    [Fact]
    public void An_event_that_was_chosen_outlasts_a_late_list_but_neither_the_photo_nor_the_stage()
    {
        Start();
        OpenForm();
        Choose();
        // No contest is on record, so the list reported here cannot contain Spring; the choice has
        // to survive all the same.
        Upload.OnUpdateEventsSucceeded();
        Assert.Equal("Spring", Upload.EventName);

        App.Click("UploadKelvoHub/Back");
        App.Click("PhotoPreview/Close");
        // A new photo resets the choice, whereas going back to the preview and closing it is only
        // the way there.
        App.Click("Shutter");
        Host.StepUntil(() => Upload.EventName == "None");

        Choose();
        App.LeaveStage();
        Assert.Equal("None", Upload.EventName);

        void Choose() => Upload.SelectEvent(new KelvoHubUploadEvent("Spring", "spring"));
    }

    [Fact]
    public void Tags_are_asked_for_only_while_one_is_typed_and_a_late_answer_is_dropped()
    {
        Start();
        Records.Tags.Add("cat", "cow");
        // Concurrent because the handler may be called on a thread of the services while the test
        // reads the queue.
        ConcurrentQueue<string> asked = [];
        App.Services.Faults.Requested += request =>
        {
            if (request.Path == Tags)
                asked.Enqueue($"{request.Query["prefix"]}");
        };
        var release = new TaskCompletionSource();
        // Only the request for c is held: the one for ca is answered before the release.
        App.Services.Faults.Hold(Tags, release.Task);
        var field = new InputField();
        // Only #c ends in a tag that is still being typed. In "Hello#a" the sign follows a letter
        // directly, "Hello #" has no letters yet, and a space or line break has ended #b and #d.
        foreach (var caption in new[] { "Hello#a", "Hello #", "#b ", "#d\n", "#c" })
            Type(caption);

        Host.StepUntil(() => !asked.IsEmpty);
        Type("a #b\t#ca");
        Host.StepUntil(() => Upload.ExistTagSuggestions);
        release.SetResult();
        // A direct request for z is awaited after the release, to give the late answer for c time
        // to arrive. That one would offer both cat and cow, so Single below fails if it is taken.
        Host.Await((done, _) => KelvoSDK.HubApi.GetTags(1, "z", _ => done(), null));
        App.Settle();
        Assert.Equal(["c", "ca", "z"], asked);

        Assert.Single(Upload.TagSuggestions).Select();
        // Only the last tag is replaced, and the space behind it ends the tag, which closes the
        // suggestions.
        Assert.Equal(("a #b\t#cat ", false), (field.Text, Upload.ExistTagSuggestions));

        void Type(string caption)
        {
            field.Text = caption;
            Upload.CaptionFieldCheckTag(field);
        }
    }

    /// <summary>
    /// Now is 2020-01-01T00:00:00Z. The first start, 08:59:59 at +09:00, is 23:59:59Z the day
    /// before, so that contest runs from one second before now to one second after. The second
    /// starts exactly now and the third ends exactly now, and neither is offered: both bounds are
    /// exclusive. A start that is no date or a missing end rules a contest out without an
    /// exception.
    /// </summary>
    [Theory]
    [InlineData("2020-01-01T08:59:59+09:00", "2020-01-01T00:00:01Z", true)]
    [InlineData("2020-01-01T09:00:00+09:00", "2021-01-01T00:00:00Z", false)]
    [InlineData("2019-01-01T00:00:00Z", "2020-01-01T00:00:00Z", false)]
    [InlineData("soon", "2021-01-01T00:00:00Z", false)]
    [InlineData("2019-01-01T00:00:00Z", null, false)]
    public void Only_a_contest_that_is_running_is_offered(string start, string? end, bool isOffered)
    {
        var now = new DateTimeOffset(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);
        Assert.Equal(isOffered, KelvoHubUploadEvent.RunningAt(now, [new() { start_at = start, end_at = end }]) is [_]);
    }

    [GeneratedRegex("""<a class="artwork" href="([^"]+)">""")]
    private static partial Regex LinkToPicture();

    /// <summary>
    /// Needs the normal photo mode or a state in which the shutter can be clicked; the shutter
    /// leads to the preview, whose button opens the form.
    /// </summary>
    private void OpenForm()
    {
        App.Click("Shutter");
        App.Click("PhotoPreview/Upload");
    }

    private void Write(string text)
    {
        App.Click("UploadKelvoHub/Caption");
        Host.Type(text);
    }

    /// <summary>
    /// Returns when the upload has ended, whether it succeeded or failed, so the caller has to
    /// check which.
    /// </summary>
    private void Post()
    {
        App.Click("UploadKelvoHub/Post");
        Host.StepUntil(() => !Upload.IsUploading);
        App.Settle();
    }

    /// <summary>
    /// Relative addresses are resolved against the local services. An error status throws, so a
    /// missing page or picture fails the test here.
    /// </summary>
    private byte[] Get(string address)
    {
        using var client = new HttpClient { BaseAddress = App.Services.Address };
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, address)).EnsureSuccessStatusCode();
        using var bytes = new MemoryStream();
        answer.Content.ReadAsStream().CopyTo(bytes);
        return bytes.ToArray();
    }
}
