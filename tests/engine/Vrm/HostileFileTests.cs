/*
 * Feeds damaged and greedy avatar files to VrmImporter and checks that it refuses them with an
 * InvalidDataException or yields a model that can be drawn. Tests start from ForeignFile.Create,
 * change its JSON by path or its bytes, and pass the result on. Refusal runs the asynchronous way
 * of loading and returns the message, while the mutation test loads directly, many times over.
 * Both also check that the scene's roots are the same afterwards.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.IO.Hashing;
using System.Text.Json.Nodes;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.Tests.Drawing;
using Kelvo.Engine.Vrm;

namespace Kelvo.Engine.Tests.Vrm;

public class HostileFileTests : DrawingTest
{
    /// <summary>
    /// Split cuts at white space, so no value may contain any. 1e999 is valid JSON but beyond the
    /// range of a double; 1e30 fits a float, though its square does not.
    /// </summary>
    private static readonly string[] Surprises =
        """-1 0 1 2 3 7 255 5126 65536 2147483647 -2147483648 1e30 1e999 0.5 null "x" [] {}""".Split();

    /// <summary>
    /// The last column is a part of the message, so a file that is refused for some other reason
    /// fails its row.
    /// </summary>
    [Theory]
    [InlineData("nodes/7/children", "[2]", "loop")]
    [InlineData("nodes/7/children", "[7]", "two parents")]
    [InlineData("nodes/0/translation", "[0, 1e999, 0]", "translation")]
    [InlineData("nodes/2/scale", "[1e30, 1e30, 1e30]", "kilometres away")]
    [InlineData("accessors/0/count", "2000000000", "too large")]
    [InlineData("accessors/4/count", "3000", "beyond its data")]
    [InlineData("accessors/6/sparse/count", "1000000", "sparse")]
    [InlineData("accessors/7/count", "1", "bind poses")]
    [InlineData("skins/0/joints", "[1]", "follows a joint")]
    [InlineData("images/0", """{"uri": "../secret.png"}""", "other files")]
    [InlineData("buffers/0/uri", "\"/etc/passwd\"", "other files")]
    [InlineData("bufferViews/9/byteLength", "60", "damaged")]
    [InlineData("extensions/VRM/humanoid", "{}", "no humanoid")]
    [InlineData("extensions", "{}", "no VRM avatar")]
    [InlineData("extensions", """{"VRMC_vrm": {}}""", "VRM 1.0")]
    public void A_broken_file_is_refused_with_its_reason(string path, string value, string reason)
    {
        var file = ForeignFile.Create();
        file[path] = JsonNode.Parse(value)!;

        Assert.Contains(reason, Refusal(file));
    }

    /// <summary>
    /// These files are well-formed but cheap to write and costly to load, so each row must run into
    /// a limit, named by a part of its message.
    /// </summary>
    [Theory]
    [InlineData("a chain of nodes", "levels of nodes")]
    [InlineData("a host of empty objects", "objects in its JSON")]
    [InlineData("a huge picture", "side of a picture")]
    [InlineData("many large pictures", "pixels in its pictures")]
    [InlineData("one mesh on many nodes", "primitives")]
    [InlineData("one chain in many springs", "swinging bones")]
    [InlineData("layer upon layer", "square metres")]
    [InlineData("every variant of the shader", "kinds of materials")]
    public void A_small_file_cannot_ask_for_much(string trick, string reason)
    {
        var file = ForeignFile.Create();
        // The item is given the index it will have in the list, so its JSON can refer to itself or
        // its neighbours. The end is worked out once, before the list grows.
        void Append(string list, int count, Func<int, string> item)
        {
            var items = file[list].AsArray();
            for (var end = items.Count + count; items.Count < end;)
                items.Add(JsonNode.Parse(item(items.Count)));
        }

        switch (trick)
        {
            case "a chain of nodes":
                // Added to eight nodes, the new ones are 8 to 9007. Each has the next one as its
                // child, and 9007 ends the chain.
                Append("nodes", 9000, i => i < 9007 ? $$"""{"children": [{{i + 1}}]}""" : "{}");
                break;
            case "a host of empty objects":
                // An empty object takes three bytes with its comma but becomes a whole node in
                // memory.
                Append("samplers", 250_000, _ => "{}");
                break;
            case "a huge picture":
                file["images/0/bufferView"] = file.AddView(PngThatClaims(16000));
                break;
            case "many large pictures":
                // All images share one small view, yet each claims 8000 × 8000 = 64 million
                // pixels. The side alone must pass, since the message expected here is about the
                // sum.
                var view = file.AddView(PngThatClaims(8000));
                Append("images", 100, _ => $$"""{"bufferView": {{view}}, "mimeType": "image/png"}""");
                Append("textures", 100, i => $$"""{"source": {{i}}}""");
                Append("materials", 100, i => $$"""{"pbrMetallicRoughness": {"baseColorTexture": {"index": {{i}} } } }""");
                break;
            case "one mesh on many nodes":
                // The mesh is stored once, so its primitives have to be counted for each node that
                // draws it.
                Append("nodes", 9000, _ => """{"mesh": 0}""");
                break;
            case "one chain in many springs":
                Append("extensions/VRM/secondaryAnimation/boneGroups", 4000, _ => """{"bones": [2]}""");
                break;
            case "layer upon layer":
                // A scale of 10 makes an area 100 times as large, so these nodes cover as much as
                // 100,000 plain ones.
                Append("nodes", 1000, _ => """{"mesh": 0, "scale": [10, 10, 10]}""");
                break;
            case "every variant of the shader":
                string[] slots = ["_MainTex", "_ShadeTexture", "_BumpMap", "_RimTexture", "_SphereAdd", "_EmissionMap"];
                // Each of the low six bits switches one slot on: 5 is binary 101 and gives
                // _MainTex and _BumpMap. Higher bits have no slot, so 64 indices in a row yield
                // all 64 combinations, wherever the list begins.
                string Textures(int bits) =>
                    string.Join(',', slots.Where((_, bit) => (bits >> bit & 1) == 1).Select(slot => $"\"{slot}\": 0"));
                Append("materials", 64, _ => "{}");
                Append("meshes/0/primitives", 64, i => $$"""{"attributes": {"POSITION": 0}, "material": {{i}} }""");
                Append("extensions/VRM/materialProperties", 64, i =>
                    $$"""{"shader": "VRM/MToon", "textureProperties": { {{Textures(i)}} } }""");
                break;
        }

        Assert.Contains(reason, Refusal(file));
    }

    /// <summary>
    /// Names of a mesh and of a blend shape are shortened to 128 characters, and the file is still
    /// accepted.
    /// </summary>
    [Fact]
    public void An_endless_name_is_cut_short()
    {
        var file = ForeignFile.Create();
        file["meshes/1/name"] = new string('x', 1_000_000);
        file["meshes/1/primitives/0/extras/targetNames/0"] = new string('x', 1_000_000);

        var mesh = VrmImporter.Parse(file.ToBytes()).Load().GetComponentsInTree<Renderer>()[1].Mesh!;

        Assert.Equal((128, 128), (mesh.Name.Length, mesh.BlendShapes[0].Name.Length));
    }

    [Fact]
    public void A_mutated_file_is_refused_or_can_be_played_and_the_stage_stays()
    {
        // The fixed seed repeats the same mutations, so a failing round can be found again.
        var (random, original, stage) = (new Random(8), ForeignFile.Create().ToBytes(), Scene.Active.Roots.ToList());
        var (loaded, longest, mostBytes) = (0, TimeSpan.Zero, 0L);
        for (var round = 0; round < 3000; round++)
        {
            // A third of the rounds change bytes, the others JSON values.
            var file = round % 3 == 0 ? WithOtherBytes(original, random) : WithOtherValues(original, random);
            var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetTotalAllocatedBytes());
            // Drawing a frame belongs to the trial, because a bad index or number may do its harm
            // only when the mesh is used. InvalidDataException is the one accepted refusal; any
            // other exception ends the test.
            try
            {
                var model = VrmImporter.Parse(file).Load();
                VrmImporter.ShowMeshes(model);
                Host.StepAndDraw();
                model.DestroyNow();
                loaded++;
            }
            catch (InvalidDataException)
            {
            }

            longest = TimeSpan.FromTicks(Math.Max(longest.Ticks, Stopwatch.GetElapsedTime(start).Ticks));
            mostBytes = Math.Max(mostBytes, GC.GetTotalAllocatedBytes() - allocated);
            // Holds after a refusal as well as after DestroyNow: neither may leave an object
            // behind.
            Assert.Equal(stage, Scene.Active.Roots);
        }

        // If nearly all or hardly any of the 3000 files loaded, the mutations would be too mild or
        // too harsh to show much.
        Assert.InRange(loaded, 300, 2700);
        Assert.InRange(longest.TotalSeconds, 0, 10);
        // At most 100 MiB in a single round, garbage included, since the counter never goes down.
        Assert.InRange(mostBytes, 0, 100 << 20);
    }

    /// <summary>
    /// Parsing and loading report to the same list, and a success is entered as a plain Exception.
    /// The type check therefore fails for a file that loads, and Single fails if more than one
    /// outcome is reported.
    /// </summary>
    private string Refusal(RawGlb file)
    {
        var (stage, errors) = (Scene.Active.Roots.ToList(), new List<Exception>());
        Callback.Report(
            () => VrmImporter.Parse(file.ToBytes()),
            importer => importer.LoadAsync(_ => errors.Add(new Exception("It was loaded.")), errors.Add),
            errors.Add);
        Host.StepUntil(() => errors.Count > 0);

        Assert.Equal(stage, Scene.Active.Roots);
        return Assert.IsType<InvalidDataException>(Assert.Single(errors)).Message;
    }

    /// <summary>
    /// In a PNG the width is at byte 16 and the height at 20. The checksum at 29 covers the 17
    /// bytes from 12, the chunk's type and its 13 bytes of data. It is renewed so that the claimed
    /// size is what gets judged, not a wrong checksum.
    /// </summary>
    private static byte[] PngThatClaims(int side)
    {
        var png = new Picture(1, 1).EncodePng();
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(16), side);
        BinaryPrimitives.WriteInt32BigEndian(png.AsSpan(20), side);
        BinaryPrimitives.WriteUInt32BigEndian(png.AsSpan(29), Crc32.HashToUInt32(png.AsSpan(12, 17)));
        return png;
    }

    /// <summary>
    /// In a GLB the length of the JSON is at byte 12 and its text starts at 20, so `data` is where
    /// the next chunk begins. One to four bytes change, about one in eight of them within the first
    /// 24. A tenth of the files are also cut off at a random length, which may be 0.
    /// </summary>
    private static byte[] WithOtherBytes(byte[] original, Random random)
    {
        // The JSON is the other mutation's business: these hit the headers and the data.
        var (file, data) = (original.ToArray(), 20 + BitConverter.ToInt32(original, 12));
        for (var left = random.Next(1, 5); left > 0; left--)
            file[random.Next(8) == 0 ? random.Next(24) : random.Next(data, file.Length)] = (byte)random.Next(256);

        return random.Next(10) == 0 ? file[..random.Next(file.Length)] : file;
    }

    private static byte[] WithOtherValues(byte[] original, Random random)
    {
        var file = RawGlb.Parse(original);
        for (var left = random.Next(1, 4); left > 0; left--)
        {
            // Listed anew for each change, because a replacement takes the nodes below it out of
            // the tree.
            var values = Below(file.Json).ToList();
            values[random.Next(values.Count)].ReplaceWith(JsonNode.Parse(Surprises[random.Next(Surprises.Length)]));
        }

        return file.ToBytes();

        // Goes through the tree depth first, parents before children, and skips nulls: {"a": [1,
        // null]} gives the array, then 1. The root is left out, as it has no parent in which it
        // could be replaced.
        static IEnumerable<JsonNode> Below(JsonNode node) =>
            (node as JsonArray ?? (node as JsonObject)?.Select(member => member.Value) ?? []).OfType<JsonNode>()
            .SelectMany(child => Below(child).Prepend(child));
    }
}
