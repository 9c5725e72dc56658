/*
 * Checks the back-end client against real local services: login, title data, cloud functions, push
 * registration, catalogue and inventory. The client is static, so the constructor connects it and
 * Dispose disconnects it to keep a login from reaching the next test. Result and Failure turn its
 * pairs of callbacks into return values by running the host, and each fails the test if the
 * opposite callback is called.
 */
using System.Text;
using System.Text.Json.Nodes;
using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;

namespace Kelvo.Tests;

public sealed class BackendClientTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly ServiceHost services = ServiceHost.Start(LocalServicesConnection.BuiltContentFolder);

    /// <summary>
    /// The address is passed as a callback, so the client can ask for it when needed.
    /// </summary>
    public BackendClientTests() => BackendClient.Connect(() => services.Address, "kelvo");

    public void Dispose()
    {
        BackendClient.Disconnect();
        services.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_custom_id_makes_a_player_once_who_reads_title_data_and_calls_the_functions()
    {
        // This must come before the first login, as it checks that the call is refused without
        // one.
        Assert.Equal(BackendErrorCode.NotLoggedIn, Failure<IReadOnlyList<InventoryItem>>(BackendClient.GetInventory).Code);
        Assert.False(BackendClient.IsLoggedIn);
        var first = Login("ada");
        Assert.True(first.IsNew && BackendClient.IsLoggedIn);
        Assert.NotEqual(first.PlayerId, Login("bob").PlayerId);
        // Records compare by value, so this demands the same player with only the flag changed,
        // although another player has logged in between.
        Assert.Equal(first with { IsNew = false }, Login("ada"));

        // Only one of the two requested keys has a value, and the answer must leave out the other
        // instead of giving it an empty entry.
        services.TitleData["MaintenanceMode"] = "Share";
        Assert.Equal(
            new Dictionary<string, string> { ["MaintenanceMode"] = "Share" },
            Result<IReadOnlyDictionary<string, string>>((done, fail) =>
                BackendClient.GetTitleData(["MaintenanceMode", "Other"], done, fail)));
        foreach (var name in new[] { "SetCurrentCampaignFlag", "SetIgnorePushNotificationTag" })
            Result<bool>((done, fail) => BackendClient.RunCloudFunction(name, () => done(true), fail));

        // The call is made on a pool thread, and the value passed on tells whether the callback
        // came back on the main thread.
        Assert.True(Result<bool>((done, fail) =>
            Task.Run(() => BackendClient.RegisterForPush("device", () => done(MainThread.IsCurrent), fail))));
        // A report has the code and message first, then a line for each field at fault.
        Assert.Equal(
            "InvalidRequest: \"deviceToken\" must have 1 to 4096 characters.\n"
            + "deviceToken: \"deviceToken\" must have 1 to 4096 characters.",
            Failure<bool>((done, fail) => BackendClient.RegisterForPush("", () => done(true), fail)).Report);
    }

    [Fact]
    public void The_catalogue_holds_the_contents_products_in_order_each_with_an_id_of_its_own()
    {
        Login("ada");
        var products = JsonNode.Parse(
            File.ReadAllText(Path.Combine(LocalServicesConnection.BuiltContentFolder, "products.json")));
        var items = Result<IReadOnlyList<CatalogItem>>((done, fail) => BackendClient.GetCatalog("Products", done, fail));
        Assert.Equal(products!.AsArray().Select(product => $"{product!["itemId"]}"), items.Select(item => item.ItemId));
        // A product without an id gives an empty string here, so the extra empty string makes a
        // missing id fail as a duplicate.
        Assert.Distinct(items.Select(item => $"{JsonNode.Parse(item.CustomData!)!["kelvo_hub_id"]}").Append(""));
        Assert.Contains(items, item => item.Tags.Contains("NewItem"));
        // The player is new and has bought nothing, yet owns as many items as the catalogue lists.
        Assert.Equal(items.Count, Result<IReadOnlyList<InventoryItem>>(BackendClient.GetInventory).Count);
    }

    /// <summary>
    /// Broken JSON and JSON without the needed fields are both invalid answers. The 502 is judged
    /// by its status although its body is no JSON, and an error code that the client does not know
    /// becomes Unknown. A null body cuts the connection, and its status is not used.
    /// </summary>
    [Theory]
    [InlineData(200, "{\"playerId\":", BackendErrorCode.InvalidAnswer)]
    [InlineData(200, "{}", BackendErrorCode.InvalidAnswer)]
    [InlineData(502, "<html>Bad gateway</html>", BackendErrorCode.ServiceUnavailable)]
    [InlineData(400, "{\"code\":\"FromTheFuture\",\"message\":\"No\"}", BackendErrorCode.Unknown)]
    [InlineData(200, null, BackendErrorCode.ConnectionError)]
    public void A_spoiled_answer_is_an_error_and_no_login(int status, string? body, BackendErrorCode expected)
    {
        if (body is null)
            services.Faults.Cut("/backend/login");
        else
            services.Faults.Answer("/backend/login", status, Encoding.UTF8.GetBytes(body));

        Assert.Equal(expected, Failure<BackendLogin>((done, fail) => BackendClient.Login("ada", done, fail)).Code);
        // Whatever the fault, a failed login must not leave the client half logged in.
        Assert.False(BackendClient.IsLoggedIn);
    }

    private BackendLogin Login(string customId) =>
        Result<BackendLogin>((done, fail) => BackendClient.Login(customId, done, fail));

    /// <summary>
    /// Returns what the success callback gets. An error is wrapped in an exception with its report,
    /// so a failing test shows the reason.
    /// </summary>
    private T Result<T>(Action<Action<T>, Action<BackendError>> call) =>
        host.Await<T>((done, fail) => call(done, error => fail(new Exception(error.Report))));

    /// <summary>
    /// The reverse of Result: the error is the expected value, and a success fails the test.
    /// </summary>
    private BackendError Failure<T>(Action<Action<T>, Action<BackendError>> call) =>
        host.Await<BackendError>((done, fail) => call(_ => fail(new Exception("The call succeeded.")), done));
}
