/*
 * Checks the user model that joins the back end's catalogue and inventory with the presets in the
 * asset storage, and also the daily request and the title data. Every test has a model on the
 * built content, but the services start only in tests that call LogIn, since the others feed the
 * model directly. Times and versions are passed in as arguments, which lets tests try the exact
 * limits of a day or a version.
 */
using Kelvo.AssetStorage;
using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using Kelvo.Main;
using KelvoCore.AssetStorage;

namespace Kelvo.Tests;

public sealed class BackendUserModelTests : IDisposable
{
    private const string Tops = "TransferableGroupType.F00.Level1.Tops";

    private readonly TestHost host = new();
    private readonly IBundleAssetStorage storage = ContentFolder.Open(LocalServicesConnection.BuiltContentFolder);
    private readonly Texture2D placeholder = new(1, 1);
    private readonly BackendUserModel user;
    /// <summary>
    /// Null until LogIn is called, so Dispose must allow for tests that ran without services.
    /// </summary>
    private ServiceHost? services;

    public BackendUserModelTests()
    {
        Texts.CurrentCrowdinLanguageCode = "en";
        user = new BackendUserModel(false, placeholder) { assetStorage = storage };
    }

    public void Dispose()
    {
        BackendClient.Disconnect();
        services?.Dispose();
        storage.Dispose();
        host.Dispose();
    }

    [Fact]
    public void The_back_end_s_catalogue_fills_every_category_and_a_failed_load_leaves_them()
    {
        LogIn();
        host.Await(user.LoadCatalogAndInventory);
        // The instance is kept to show later that a failed load has not replaced it.
        var trees = user.presetCategories;
        var roots = trees.Values
            .SelectMany(it => new[] { it.faceRootCategories, it.hairRootCategories, it.clothingRootCategories });
        Assert.All(
            roots.SelectMany(root => root.children).OfType<Main.ModelEditor.Category.PresetCategoryModel>(),
            category => Assert.NotEmpty(category.presets));

        // The inventory now fails while the catalogue can still be read, so a model that applied
        // each part as it came would lose its old categories.
        services!.Faults.Answer("/backend/inventory", 503);
        Assert.IsType<BackendErrorException>(host.Await<Exception>((done, _) => user.LoadCatalogAndInventory(() => { }, done)));
        Assert.Same(trees, user.presetCategories);
    }

    [Fact]
    public void Presets_keep_the_catalogue_s_order_without_what_is_unknown_or_deprecated()
    {
        var names = storage.AssetCatalog.TransferableGroupEntries.Where(group => group.transferableGroupType == Tops)
            .Select(group => group.resourceName).ToArray();
        string[] dropped = ["orvane/KelvoMobile/Unknown", .. KelvoCoreControl.Read(storage).deprecatedItemResourceNames];
        static CatalogItem Item(string name) => new(name, Tops, []);
        // The catalogue lists the storage's second group before its first, with the dropped ones
        // between. The result can have this order only if it follows the catalogue and not the
        // storage.
        user.UpdateInventoryAndCatalog(
            [new(names[1], Tops, ["NewItem"]), .. dropped.Select(Item), Item(names[0])], []);

        Assert.Equal(
            [(names[1], true), (names[0], false)], user.GetCategoryPresets(Tops).Select(it => (it.itemId, it.isNewItem)));
        // A category that exists but has no items gives an empty list, while a name that is no
        // category throws.
        Assert.Empty(user.GetCategoryPresets("TransferableGroupType.M00.Level1.Tops"));
        Assert.Equal("Invalid category: Hats", Assert.Throws<ArgumentException>(() => user.GetCategoryPresets("Hats")).Message);
    }

    [Fact]
    public void Thumbnails_outlast_a_rebuild_but_not_their_storage()
    {
        // Rebuilds all preset models before it returns the preview of the second top, so two equal
        // results mean that the thumbnail was kept apart from the models.
        Main.Thumbnail Preview()
        {
            user.UnsafeLoadPresetModelsWithoutBackend();
            user.EnsurePresetPreview();
            return user.GetCategoryPresets(Tops)[1].preview!;
        }

        var first = Preview();
        Assert.Same(first, Preview());

        // The model has to let go of the storage before it is disposed, and its thumbnails must go
        // with it because they load from there.
        user.assetStorage = null;
        storage.Dispose();
        // The new storage is disposed when the test ends. Dispose still disposes the first one
        // again, so a storage has to bear a second call.
        using var next = user.assetStorage = ContentFolder.Open(LocalServicesConnection.BuiltContentFolder);
        Assert.NotSame(first, Preview());
        Assert.NotSame(placeholder, host.Await<Texture2D>((done, _) => Preview().Load(done)));
    }

    [Fact]
    public void The_daily_request_runs_alone_and_is_needed_again_at_midnight_in_Japan()
    {
        LogIn();
        // 15:00 UTC is 0:00 of 2 January in Japan, nine hours ahead, so a new day begins at
        // exactly this moment.
        var midnight = new DateTimeOffset(2030, 1, 1, 15, 0, 0, TimeSpan.Zero);
        var answers = new List<string?>();
        Assert.True(user.NeedDailyRequest(midnight));

        user.DailyRequest(midnight, error => answers.Add(error?.Message));
        // The first request is still running, so this one is turned down. Its answer arrives
        // before that of the first, which is why the error comes before the null.
        user.DailyRequest(midnight.AddDays(5), error => answers.Add(error?.Message));
        host.StepUntil(() => answers.Count == 2);
        Assert.Equal(["isRunningDailyRequest", null], answers);
        // One second before the next Japanese midnight the request of that day still counts.
        Assert.False(user.NeedDailyRequest(midnight.AddDays(1).AddSeconds(-1)));

        services!.Faults.Answer("/backend/functions", 503);
        Assert.NotNull(host.Await<Exception?>((done, _) => user.DailyRequest(midnight.AddDays(1), done)));
        // A failed request must not count as done, so the new day still needs one.
        Assert.True(user.NeedDailyRequest(midnight.AddDays(1)));
        // The same moment with an offset of nine hours is refused: callers must pass UTC.
        Assert.Throws<ArgumentException>(() => user.NeedDailyRequest(midnight.ToOffset(TimeSpan.FromHours(9))));
    }

    /// <summary>
    /// The expected text gives update, multiplayer and share in this order. An update is required
    /// up to and including the given version, and missing parts count as zero, so 1.4 equals 1.4.0.
    /// Parts compare as numbers, so 1.10 is newer than 1.9.9. In "MultiPlay, Share" the space keeps
    /// the second name from being recognised.
    /// </summary>
    [Theory]
    [InlineData("1.4", "1.4.0", "Share,MultiPlay", "True True True")]
    [InlineData("1.4.1", "1.4.0", "MultiPlay, Share", "False True False")]
    [InlineData("1.10", "1.9.9", "", "False False False")]
    [InlineData("1", "-2147483648", "Share", "False False True")]
    [InlineData("1.0", "1..2", "", "Invalid TitleDataVersion Format: 1..2")]
    [InlineData("1.2+abc", "1", "", "Invalid ApplicationVersion Format: 1.2+abc")]
    [InlineData("1.0", null, "", "TitleData does not contain: UpdateRequired")]
    public void Title_data_tells_of_updates_and_maintenance(string own, string? outdated, string maintenance, string expected)
    {
        var data = new Dictionary<string, string> { ["MaintenanceMode"] = maintenance };
        // A null leaves the key out altogether, which is an error of its own and differs from a
        // malformed version.
        if (outdated is not null)
            data["UpdateRequired"] = outdated;

        // The expected text is compared with either the result or the error message, depending on
        // which callback runs.
        Callback.Report(
            () => BackendUserModel.ReadTitleData(data, own),
            it => Assert.Equal(expected, $"{it.updateRequired} {it.isInMultiplayMaintenance} {it.isInShareMaintenance}"),
            error => Assert.Equal(expected, error.Message));
    }

    [Fact]
    public void This_build_is_accepted_by_its_own_services()
    {
        LogIn();
        Assert.False(host.Await<BackendTitleData>(BackendUserModel.GetBackendTitleData).updateRequired);
    }

    /// <summary>
    /// Starts the services, connects the client and logs a player in. The model's requests need all
    /// three, so this comes before any call that goes to the back end.
    /// </summary>
    private void LogIn()
    {
        services = ServiceHost.Start(LocalServicesConnection.BuiltContentFolder);
        BackendClient.Connect(() => services.Address, "kelvo");
        host.Await<BackendLogin>((done, fail) =>
            BackendClient.Login("ada", done, error => fail(new BackendErrorException(error))));
    }
}
