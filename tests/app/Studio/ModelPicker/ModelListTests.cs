/*
 * Drives the picker's view model directly, without clicking its drawers, against the local
 * services. Each test starts at home, with the services' requests recorded in a queue, then loads
 * or reloads lists and compares one summary string with what is expected. Faults set on a path
 * make the next answer fail, wait or carry a wrong body, so that paging, reloading and late
 * answers can be checked at a known moment.
 */
using System.Collections.Concurrent;
using Kelvo.Main.Studio.Model;

namespace Kelvo.Tests;

/// <summary>The picker's lists before the real service.</summary>
public sealed class ModelListTests : PickerTest
{
    /// <summary>
    /// Holds the path and query of each request reported since the start; tests search it to learn
    /// that a request has arrived and with which filter.
    /// </summary>
    private readonly ConcurrentQueue<string> requests = [];

    public ModelListTests()
    {
        StartAtHome();
        App.Services.Faults.Requested += request => requests.Enqueue($"{request.Path}{request.QueryString}");
    }

    /// <summary>
    /// Flags that are off become null and are dropped by OfType, so "10 shown more" also says that
    /// there is no link, no error and no empty notice.
    /// </summary>
    private string State => string.Join(' ', new[]
    {
        $"{Picker.Models.Length}", Picker.ShowModels ? "shown" : null, Picker.HasNoModels ? "none" : null,
        Picker.CanLoadMoreKelvoHubCharacterModel ? "more" : null, Picker.ShowKelvoHubLink ? "link" : null,
        Picker.HasModelListLoadError ? "error" : null,
    }.OfType<string>());

    [Fact]
    public void Pages_of_ten_follow_one_another_and_a_failed_one_is_left_by_a_reload()
    {
        AddOwnModels(23);
        Picker.LoadHubModels();
        Assert.Equal("0 link", State);
        WaitForList();
        Assert.Equal("10 shown more", State);
        Assert.Throws<InvalidOperationException>(Picker.LoadHubModels);

        Picker.LoadNext();
        Assert.Equal("10 shown link", State);
        Assert.Throws<InvalidOperationException>(Picker.LoadNext);
        Host.StepUntil(() => State == "20 shown more");
        // Own 23 is the newest, and two pages of ten reach down to Own 4, so the numbers 4 to 23
        // are expected in reverse.
        Assert.Equal(Enumerable.Range(4, 20).Reverse().Select(number => $"Own {number}"), Picker.Models.Select(NameOf));

        WaitForPortraits();
        // Taken before the reload, since the test ends by checking that these very textures were
        // freed with the old entries.
        var portraits = Picker.Models.Select(entry => entry.ThumbnailImage!).ToList();
        App.Services.Faults.Answer(OwnPath, 500, [.. """{"error":{"code":"DOWN","message":"Later"}}"""u8]);
        Picker.LoadNext();
        Host.StepUntil(() => State == "20 link error");
        Assert.StartsWith("GetAccountCharacterModelsの呼び出しに失敗しました, code:DOWN", Assert.Single(App.TakeErrors()).Text);

        Picker.ReloadModels();
        Assert.Equal("0 link", State);
        // Starting over after the failure, the pages grow from 10 to 20 and then to 23; the last
        // holds only three models, so "more" gives way to "link".
        foreach (var expected in new[] { "10 shown more", "20 shown more" })
        {
            Host.StepUntil(() => State == expected);
            Picker.LoadNext();
        }

        Host.StepUntil(() => State == "23 shown link");
        Assert.DoesNotContain(portraits, portrait => portrait.IsAlive);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_late_answer_for_a_list_that_was_reloaded_changes_nothing(bool byUpload)
    {
        var release = new TaskCompletionSource();
        App.Services.Faults.Hold(OwnPath, release.Task);
        Picker.LoadHubModels();
        // The reload puts another source in place of this one, so it is kept here to check at the
        // end that the late answer did not fill it either.
        var dropped = Picker.SelectedTabModelsSource;
        // The request must have reached the service before the reload, or there would be no late
        // answer to test.
        Host.StepUntil(() => requests.Contains($"{OwnPath}?count=10"));
        Action reload = byUpload ? Picker.RenewOwnModels : Picker.ReloadModels;
        reload();
        WaitForList();
        Assert.Equal("0 none link", State);

        // Added once the reloaded list has come back empty, so a late answer that lists these two
        // would show in the state or in the dropped source.
        AddOwnModels(2);
        release.SetResult();

        // A later request for the same list is answered after the one that was held.
        Host.Await<List<KelvoSDK.CharacterModel>>((done, _) => KelvoSDK.HubApi.GetAccountCharacterModels(10, done, null));
        Assert.Equal(("0 none link", true), (State, dropped.IsEmpty));
    }

    [Theory]
    [InlineData(404, "picture")]
    [InlineData(200, "page")]
    [InlineData(200, "huge picture")]
    public void An_entry_whose_portrait_is_no_good_gets_none(int status, string body)
    {
        AddOwnModels(1);
        var record = Host.Await<List<KelvoSDK.CharacterModel>>(
            (done, _) => KelvoSDK.HubApi.GetAccountCharacterModels(10, done, null))[0];
        // The three cases separate the reasons for refusal: a good picture with a failing status,
        // a web page with a good status, and a picture 5000 pixels wide with a good status.
        App.Services.Faults.Answer(new Uri(record.portrait_image.sq150.url!).AbsolutePath, status, body switch
        {
            "picture" => Uploads.Png(),
            "huge picture" => Uploads.Png(5000, 10),
            _ => [.. "<html>Sign in to the hotel's network</html>"u8],
        });
        var model = new ModelModel(record, isOwned: true);
        Assert.Null(Host.Await<Engine.Drawing.Texture2D?>((done, _) => model.LoadThumbnailImage(done)));
        // The second call gets the real portrait, which shows that a failed load is not remembered
        // as the entry's final answer.
        Assert.Equal(150, Host.Await<Engine.Drawing.Texture2D?>((done, _) => model.LoadThumbnailImage(done))!.Width);
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "&characterization_allowed_user=everyone")]
    public void In_a_room_hearts_and_search_keep_to_models_that_everyone_may_use(bool multiplay, string filter)
    {
        App.EnterStage(RunningProgram.Atelier, multiplay);
        Host.StepUntil(() => requests.Any(request => request.StartsWith(HeartsPath, StringComparison.Ordinal)));
        // The filter is empty outside a shared room, so the same assertion also proves that
        // nothing is added to the query there.
        Assert.Contains($"{HeartsPath}?count=10{filter}", requests);

        Picker.OpenKelvoHub();
        Assert.EndsWith($"/models?is_other_users_available=1{filter}&credit=unnecessary", App.Device.OpenedAddresses.Single());
    }

    private static string? NameOf(ModelViewModel entry)
    {
        // The name is filled in by the callback, so this relies on SelectModel calling it before
        // it returns; otherwise the result is null.
        string? name = null;
        entry.SelectModel(model => name = model.KelvoHubCharacterModel!.Value.character.name);
        return name;
    }
}
