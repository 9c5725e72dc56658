/*
 * Starts the services on a temporary folder and asks them for paths over real HTTP. xUnit builds a
 * new instance for each row, so each one gets its own folder and client, and Dispose removes both.
 */
using System.Net;

namespace Kelvo.LocalServices.Tests;

public sealed class ContentServiceTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("kelvo-");
    private readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false });

    public void Dispose()
    {
        client.Dispose();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("bundles/core.v2.bundle", HttpStatusCode.OK)]
    [InlineData("bundles/absent.bundle", HttpStatusCode.NotFound)]
    [InlineData("bundles/../private.bundle", HttpStatusCode.NotFound)]
    [InlineData("bundles/..%2Fprivate.bundle", HttpStatusCode.NotFound)]
    [InlineData("bundles/..%5Cprivate.bundle", HttpStatusCode.NotFound)]
    [InlineData("catalog.sha256", HttpStatusCode.NotFound)]
    public void Only_what_has_been_built_is_handed_out_and_only_on_loopback(string path, HttpStatusCode expected)
    {
        File.WriteAllText(Path.Combine(folder.CreateSubdirectory("bundles").FullName, "core.v2.bundle"), "bundle");
        // This file really exists, one level above the bundles folder, so a 404 for the rows with
        // two dots shows a refused path and not an absent file.
        File.WriteAllText(Path.Combine(folder.FullName, "private.bundle"), "private");
        using var services = ServiceHost.Start(folder.FullName);

        // Uri would otherwise shorten bundles/../private.bundle to private.bundle before it is
        // sent, and the server would never see the dots.
        var asWritten = new Uri(
            $"{services.Address}{path}", new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = true });
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, asWritten), TestContext.Current.CancellationToken);
        Assert.Equal(expected, answer.StatusCode);
        Assert.Equal("127.0.0.1", services.Address.Host);
    }
}
