/*
 * Publishes sample models from a folder and checks what accounts then see of them. The constructor
 * writes a list and, for each of two names, a model and two pictures; PublishSamples reads them,
 * and the tests run it again after a restart, a rebuilt model or a failure.
 */
namespace Kelvo.LocalServices.Tests;

public sealed class SampleTests : ServicesTest
{
    private const string List = """
        [{"Name":"Aki","Description":"","Tags":["autumn"],"Terms":{"characterization_allowed_user":"everyone"}},
         {"Name":"Ben","Description":"","Tags":[],"Terms":{}}]
        """;

    /// <summary>
    /// The test runner makes a new instance for each test, so each may spoil its own samples. The
    /// base constructor has run by then, and the folder exists.
    /// </summary>
    public SampleTests()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "samples"));
        foreach (var name in (string[])["Aki", "Ben"])
        {
            File.WriteAllBytes(PathOf($"{name}.vrm"), Uploads.Vrm());
            File.WriteAllBytes(PathOf($"{name}-portrait.png"), Uploads.Png());
            File.WriteAllBytes(PathOf($"{name}-full-body.png"), Uploads.Png());
        }

        File.WriteAllText(PathOf("samples.json"), List);
    }

    [Fact]
    public void Everybody_has_the_samples_hearted_and_an_event_to_enter_even_who_came_before_them()
    {
        var early = SignIn("Ada");
        Host.PublishSamples();

        Assert.All([early, SignIn("Bob")], user => Assert.Equal(["Aki", "Ben"], user.Get("/api/hearts").Each("name")));
        Assert.Equal(["Aki"], early.Get("/api/hearts?characterization_allowed_user=everyone").Each("name"));
        Assert.Equal(["autumn"], early.Get("/api/tags/complete?prefix=au").Each("name"));
        Assert.Single(early.Get("/api/contests").Each("status"), "open");
        // More than a year later there must still be exactly one open contest, so an event with a
        // fixed end would not do.
        Clock.Now += TimeSpan.FromDays(400);
        Assert.Single(SignIn("Ada").Get("/api/contests").Each("status"), "open");
    }

    [Fact]
    public void A_rebuilt_sample_stays_the_same_model_and_a_heart_that_was_taken_back_stays_away()
    {
        Host.PublishSamples();
        var ada = SignIn("Ada");
        var models = ada.Get("/api/hearts").Each("id");
        ada.Send("DELETE", $"/api/hearts/{models[1]}");
        var before = StoredFiles();
        Stop();
        Host.PublishSamples();
        // Publishing unchanged samples again stores nothing new.
        Assert.Equal(before, StoredFiles());

        var rebuilt = Uploads.Vrm();
        File.WriteAllBytes(PathOf("Aki.vrm"), rebuilt);
        // Puts the list an hour ahead, so that its time differs clearly from that of the run a
        // moment ago.
        File.SetLastWriteTimeUtc(PathOf("samples.json"), DateTime.UtcNow.AddHours(1));
        Host.PublishSamples();

        ada = SignIn("Ada");
        // The ids stay those of the first run, so hearts and links still fit the rebuilt model.
        Assert.Equal(models, ada.Get("/api/staff_picks").Data.AsArray().Select(pick => $"{pick!["character_model"]!["id"]}"));
        Assert.Equal([models[0]], ada.Get("/api/hearts").Each("id"));
        Assert.Equal(rebuilt, ada.Download(ada.License(models[0]).Id).Bytes);
        Assert.Equal(before.Length, StoredFiles().Length);
    }

    [Fact]
    public void A_run_that_failed_shows_nothing_half_made_and_is_finished_by_the_next()
    {
        // Three bytes are no model, so Aki is refused, while Ben is still published. The list
        // isn't touched before the second run, so a failed run must not count as done.
        File.WriteAllBytes(PathOf("Aki.vrm"), [1, 2, 3]);
        Assert.Throws<Refusal>(Host.PublishSamples);
        var ada = SignIn("Ada");
        Assert.Equal(["Ben"], ada.Get("/api/hearts").Each("name"));

        File.WriteAllBytes(PathOf("Aki.vrm"), Uploads.Vrm());
        Host.PublishSamples();
        Assert.Equal(["Aki", "Ben"], ada.Get("/api/hearts").Each("name"));
    }

    private string PathOf(string name) => Path.Combine(Folder, "samples", name);
}
