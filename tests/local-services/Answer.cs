using System.Net;
using System.Text.Json.Nodes;

namespace Kelvo.LocalServices.Tests;

/// <summary>What the services answered.</summary>
public sealed record Answer(HttpStatusCode Status, byte[] Bytes, string? Location)
{
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);

    public JsonNode Json => JsonNode.Parse(Bytes)!;

    /// <summary>The envelope's data, of an answer that must be a success.</summary>
    public JsonNode Data
    {
        get
        {
            Assert.True(Status == HttpStatusCode.OK, $"{Status}: {Text}");
            return Json["data"]!;
        }
    }

    public string Id => $"{Data["id"]}";

    public string[] Each(string key) => [.. Data.AsArray().Select(item => $"{item![key]}")];
}
