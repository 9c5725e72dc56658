/*
 * Compares the local services with a minimal Kestrel server in two measures. Start launches each
 * program as a process, round after round, and times it from launch to first answer. Model runs
 * both servers inside this process, times 30 MB going up and down, and then counts what one upload
 * and one download allocate. Requests go through Send, which throws on an error status, so that a
 * quick refusal cannot pass for a quick answer.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Kelvo.Engine.Files;
using Kelvo.LocalServices;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;

namespace Kelvo.Bench;

/// <summary>Measures how soon the private services answer, and what they add to moving a model's bytes.</summary>
internal static class ServiceMeasures
{
    [Measure("services-start")]
    public static void Start(Report report)
    {
        using var folders = new ScratchFolders();
        using var client = NewClient();
        var addressFile = Path.Combine(folders.Root, "address");
        TimeSpan FirstAnswer(string path, string program, params string[] arguments)
        {
            // The file appears when the program listens. An address left by the round before would
            // end the wait too early.
            File.Delete(addressFile);
            var clock = Stopwatch.StartNew();
            using var process = Process.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, program), .. arguments]);
            try
            {
                if (!SpinWait.SpinUntil(() => File.Exists(addressFile), TimeSpan.FromSeconds(30)))
                    throw new TimeoutException($"{program} did not start.");

                Send(client, HttpMethod.Get, new Uri(new Uri(File.ReadAllText(addressFile)), path)).Dispose();
                return clock.Elapsed;
            }
            finally
            {
                // The process must be gone before the next round, which uses the same folders and
                // the same address file.
                process.Kill();
                process.WaitForExit();
            }
        }

        var records = Path.Combine(folders.Root, "records");
        TimeSpan Ours(string path) => FirstAnswer(
            path, "Kelvo.LocalServices.dll", "private", folders.Root, folders.Root, records);
        TimeSpan Floor() => FirstAnswer("/", "Kelvo.Bench.EmptyWeb.dll", addressFile);

        // Signs in once, with the records folder that the processes of Ours will use, and ends
        // this host before the first of them starts. The second report below succeeds only if they
        // accept the token.
        using (var earlier = ServiceHost.Start(folders.Root, records))
            client.DefaultRequestHeaders.Authorization = new("Bearer", earlier.SignIn("Bench").AccessToken);

        report.RatioOfTimes("first answer", 3, () => Ours("/mobile_privacy/en.txt"), Floor, rounds: 7);
        report.RatioOfTimes("first answer that needs the records", 3, () => Ours("/api/account"), Floor, rounds: 7);
    }

    [Measure("services-model")]
    public static void Model(Report report)
    {
        using var folders = new ScratchFolders();
        using var services = ServiceHost.Start(folders.Root, Path.Combine(folders.Root, "records"));
        using var bare = StartBare(folders.Root);
        using var client = NewClient();
        client.DefaultRequestHeaders.Authorization = new("Bearer", services.SignIn("Bench").AccessToken);
        JsonNode Post(string path, HttpContent form)
        {
            using var answer = Send(client, HttpMethod.Post, new Uri(services.Address, path), form);
            return JsonNode.Parse(answer.Content.ReadAsStream())!["data"]!;
        }

        void Download(Uri address)
        {
            using var answer = Send(client, HttpMethod.Get, address);
            // Send returns once the headers are there, so the body must be read to its end for the
            // time to cover the whole transfer.
            answer.Content.ReadAsStream().CopyTo(Stream.Null, 1 << 20);
        }

        var file = Uploads.Vrm(30_000_000);
        var floor = new Uri(bare.Urls.Single());
        var id = $"{Post("/api/character_models", Field("character_name", "Bench"))["character_model"]!["id"]}";
        void Upload() => Post(
            $"/api/character_models/{id}/versions",
            new MultipartFormDataContent { { new ByteArrayContent(file), "model_file" } });

        // Upload wraps the file in a form and parses the JSON answer, while the floor posts the
        // bare bytes.
        report.Ratio(
            "upload of 30 MB", 1.5, Upload, () => Send(client, HttpMethod.Post, floor, new ByteArrayContent(file)).Dispose(), 11);

        // Both downloads depend on the uploads above: the license is for the model that now has
        // versions, and the bare server hands out the last body it got.
        var license = Post("/api/download_licenses", Field("character_model_id", id))["id"];
        var download = new Uri(services.Address, $"/api/download_licenses/{license}/download");
        report.Ratio("download of 30 MB", 1.5, () => Download(download), () => Download(floor), 11);

        // The services run in this process, so the count covers both ends of the transfer. The
        // limit of 6000 KB is far below the 30 MB file, so newly allocating a whole copy of it
        // would be over.
        var before = GC.GetTotalAllocatedBytes(precise: true);
        Upload();
        Download(download);
        report.Count("allocated for both", (GC.GetTotalAllocatedBytes(precise: true) - before) >> 10, 6000, "KB");
    }

    private static HttpClient NewClient() =>
        new(new SocketsHttpHandler { UseProxy = false }) { DefaultRequestHeaders = { { "X-Api-Version", "3" } } };

    private static FormUrlEncodedContent Field(string name, string value) => new([new(name, value)]);

    private static HttpResponseMessage Send(HttpClient client, HttpMethod method, Uri address, HttpContent? body = null)
    {
        // Disposing the request disposes its body too, so callers build new content for each call.
        // The response is the caller's to dispose.
        using var request = new HttpRequestMessage(method, address) { Content = body };
        return client.Send(request, HttpCompletionOption.ResponseHeadersRead).EnsureSuccessStatusCode();
    }

    /// <summary>Writes each posted body to a new file and flushes it to the disk, and hands out the last.</summary>
    private static WebApplication StartBare(string folder)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = folder });
        // Kestrel's default limit is 30,000,000 bytes, right at the size of the file being sent.
        builder.WebHost.UseKestrelCore().UseUrls("http://127.0.0.1:0")
            .ConfigureKestrel(server => server.Limits.MaxRequestBodySize = null);
        var web = builder.Build();
        // Shared by the requests without a lock, which suffices while the measure sends them one
        // at a time. A GET needs a POST before it, or there is no path to send.
        var last = "";
        web.Run(async context =>
        {
            if (HttpMethods.IsGet(context.Request.Method))
            {
                context.Response.ContentLength = new FileInfo(last).Length;
                await context.Response.SendFileAsync(last);
                return;
            }

            last = Path.Combine(folder, Path.GetRandomFileName());
            await using var file = File.Create(last);
            await context.Request.Body.CopyToAsync(file);
            // The answer goes out when the handler ends, so the client's time includes this flush.
            file.Flush(flushToDisk: true);
        });
        web.Start();
        return web;
    }
}
