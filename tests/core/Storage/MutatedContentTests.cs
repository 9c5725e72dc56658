/*
 * Sends damaged catalogues and bundles through the running services, the loaders and the cache,
 * and checks that each one either works or ends in a deliberate error. Mutate damages raw bytes
 * and WithHostileValue swaps single values, while Survive opens a storage over the result, reads
 * its assets and thumbnails and returns whether that went without an error. Both helpers draw from
 * one seeded generator, so the order of the calls decides which inputs a test sees. Each test
 * wants both outcomes to occur, as damage that was always refused, or never, would prove little.
 */
using System.IO.Hashing;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.Tests.Storage;

/// <summary>Damaged and hostile catalogues and bundles go the whole road, through the services and the cache.</summary>
public sealed class MutatedContentTests : ServedContent
{
    /// <summary>
    /// 64 &lt;&lt; 20 is 67,108,864 bytes. It is compared with the bytes allocated in the whole
    /// process during a round, so memory already freed again counts too.
    /// </summary>
    private const long MostBytesForOneInput = 64 << 20;

    /// <summary>
    /// The last text, at 5000 characters, is longer than common file systems allow for a single
    /// name.
    /// </summary>
    private static readonly string[] HostileTexts =
        ["", " ", ".", "..", "../..", "../../../files", "/", "a\0", "-1", "file:///etc/passwd", new('x', 5000)];

    /// <summary>
    /// The fixed seed repeats the same draws in each run, so a failing round can be reproduced. The
    /// test framework makes a new instance for each test, so one test's draws do not shift the
    /// other's.
    /// </summary>
    private readonly Random random = new(20);

    [Fact]
    public void A_mutated_catalogue_is_refused_or_works_and_touches_nothing_outside_the_cache()
    {
        // Plants a file in three places that a catalogue must not reach: the files folder, the
        // root of the bundle cache, and a folder beside the cached eager bundles.
        var mine = new[] { Folders.Files, Folders.Cache + "/KelvoCoreAB", Folders.Cache + "/KelvoCoreAB/Eager/bystander" }
            .Select(folder => Path.Combine(Directory.CreateDirectory(folder).FullName, "mine")).ToList();
        mine.ForEach(file => File.WriteAllText(file, ""));

        // Of the 600 rounds, the 200 divisible by three damage the bytes of the text and the other
        // 400 replace a value. Bytes that are no longer UTF-8 decode to replacement characters, so
        // they still reach the parser. ToList runs all rounds before the files are checked.
        var outcomes = Enumerable.Range(0, 600)
            .Select(round =>
                Survive(round % 3 == 0
                    ? Encoding.UTF8.GetString(Mutate(Encoding.UTF8.GetBytes(CatalogText)))
                    : WithHostileValue()))
            .ToList();

        // False sorts before true, so this holds only if some rounds failed and some worked.
        Assert.Equal([false, true], outcomes.Distinct().Order());
        Assert.All(mine, file => Assert.True(File.Exists(file)));
        // What remains after leaving out the served content and the planted files must lie exactly
        // two levels below Eager or Lazy. For example, cache/KelvoCoreAB/Eager/a/b passes, while
        // cache/KelvoCoreAB/a does not.
        Assert.All(
            Directory.GetFiles(Folders.Root, "*", SearchOption.AllDirectories)
                .Where(file => !file.StartsWith(Content)).Except(mine),
            file => Assert.Matches(@"^(cache|temporary)/KelvoCoreAB/(Eager|Lazy)/[^/]+/[^/]+$",
                Path.GetRelativePath(Folders.Root, file).Replace('\\', '/')));
    }

    [Fact]
    public void A_mutated_bundle_that_comes_with_a_matching_crc_is_refused_or_works()
    {
        var file = Path.Combine(Content, "bundles", "presets.bundle");
        var (original, document) = (File.ReadAllBytes(file), Json.Read<AssetCatalog>(CatalogText));
        // This refers to a part of the document, so a new body set here is written out with it.
        // The address below is a decoded copy and has to be encoded back.
        var data = document.bundleCatalog.lazyEntries[0].address.data;
        var address = AssetBundleUriData.FromBase64String(data.body!);

        var outcomes = new HashSet<bool>();
        for (var round = 0; round < 500; round++)
        {
            // Starts from the intact bytes each time, so damage does not add up over the rounds.
            var bytes = Mutate(original);
            File.WriteAllBytes(file, bytes);
            // The checksum is taken from the damaged bytes. With the old one, the check could
            // refuse the bundle before its contents were ever read.
            address.crcString = $"{Crc32.HashToUInt32(bytes)}";
            data.body = address.ToBase64String();
            outcomes.Add(Survive(Json.Write(document)));
        }

        Assert.Equal([false, true], outcomes.Order());
    }

    /// <summary>Whether all of it could be read. An error must be one that was thrown on purpose.</summary>
    private bool Survive(string catalog)
    {
        var allocated = GC.GetTotalAllocatedBytes();
        var errors = new List<Exception?>();
        try
        {
            using var storage = NewStorage(catalog);
            // A success adds null to the list. A failure is noted without ending the round, so the
            // assets are still asked for after a failed preparation.
            errors.Add(Prepare(storage, timeout: 1));
            foreach (var asset in storage.AssetCatalog.AssetEntries)
                errors.Add(AnswerOf<byte[]>((done, fail) => storage.GetAssetBytesAsync(asset.id, new(1), done, fail)).Error);

            // OfType also drops groups that have no thumbnail address.
            var thumbnails = storage.AssetCatalog.TransferableGroupEntries.Select(group => group.thumbnailAddress);
            foreach (var thumbnail in thumbnails.OfType<BundleContentAddress>())
                errors.Add(AnswerOf<Texture2D>((done, fail) => storage.GetObjectAsync(thumbnail, new(1), done, fail)).Error);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or InvalidOperationException)
        {
            // Only these kinds of exception, and those derived from them, count as a refusal when
            // thrown directly. Others leave the method and fail the test, as does the assertion in
            // AnswerOf when an operation answers twice.
            errors.Add(error);
        }

        // Errors that were only logged are checked as well. These four types suggest that a value
        // was used before it was checked; nulls in the list pass.
        Assert.All(errors.Concat(Host.Errors.Select(entry => entry.Exception)), error => Assert.False(
            error is NullReferenceException or IndexOutOfRangeException or OverflowException or OutOfMemoryException,
            $"{error}\n{catalog}"));
        Assert.InRange(GC.GetTotalAllocatedBytes() - allocated, 0, MostBytesForOneInput);
        // Empties the log so that the next round does not check this round's errors again. Logged
        // errors do not affect the result below.
        Host.ClearLog();
        return errors.All(error => error is null);
    }

    private byte[] Mutate(byte[] original)
    {
        // Leaves room for four bytes from the chosen place, so the input needs at least four. With
        // 100 bytes the place is 0 to 95, and a write at 95 ends at 98.
        var (bytes, at) = (original.ToArray(), random.Next(original.Length - 4));
        switch (random.Next(4))
        {
            // Cuts the end off; at place 0 nothing is left.
            case 0:
                return bytes[..at];
            case 1:
                // Overwrites four bytes with numbers that are awkward as a length or count: -1,
                // the largest int, 268,435,456 or 0.
                BitConverter.TryWriteBytes(bytes.AsSpan(at), random.GetItems<int>([-1, int.MaxValue, 1 << 28, 0], 1)[0]);
                return bytes;
            case 2:
                // Swaps the two parts and keeps the length. At place 0 the bytes stay as they
                // were, so a round may be undamaged.
                return [.. bytes[at..], .. bytes[..at]];
            default:
                // Flips a single bit: 0x41 with bit 1 flipped becomes 0x43.
                bytes[at] ^= (byte)(1 << random.Next(8));
                return bytes;
        }
    }

    /// <summary>Replaces one value of the document, or of a bundle's address data inside it.</summary>
    private string WithHostileValue()
    {
        var document = JsonNode.Parse(CatalogText)!;
        var text = HostileTexts[random.Next(HostileTexts.Length)];
        if (random.Next(2) == 0)
        {
            // The list is complete before the tree is changed. It leaves out the root, so each
            // node in it has a parent in which it can be replaced.
            var nodes = Below(document).ToList();
            nodes[random.Next(nodes.Count)].ReplaceWith(
                random.Next(3) switch { 0 => null, 1 => new JsonObject(), _ => (JsonNode)text });
            return document.ToJsonString();
        }

        // Picks one of the three eager bundles that Sample writes.
        var data = document["bundleCatalog"]!["eagerEntries"]![random.Next(3)]!["address"]!["data"]!;
        var address = JsonNode.Parse(Convert.FromBase64String((string)data["body"]!))!;
        // The cache name stands here twice, so it comes up in two of five draws.
        var field = random.GetItems<string>(["uriString", "cacheName", "cacheName", "hashString", "crcString"], 1)[0];
        // The cache name is a nested record with a flag and a body, so the text goes into its body
        // to keep that shape.
        address[field] = field == "cacheName" ? new JsonObject { ["hasBody"] = true, ["body"] = text } : text;
        // Encoded again as it was, so the damage lies in the address and not in its wrapping.
        data["body"] = Convert.ToBase64String(Encoding.UTF8.GetBytes(address.ToJsonString()));
        return document.ToJsonString();
    }

    /// <summary>
    /// Gives each descendant before its own descendants, but not the node itself. JSON nulls are
    /// dropped: {"a":[1,null]} gives the list and then 1.
    /// </summary>
    private static IEnumerable<JsonNode> Below(JsonNode node) =>
        (node switch { JsonObject record => record.Select(member => member.Value), JsonArray list => list, _ => [] })
        .OfType<JsonNode>().SelectMany(child => Below(child).Prepend(child));
}
