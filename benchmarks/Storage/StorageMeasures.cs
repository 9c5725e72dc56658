/*
 * Sets the asset storage against plain code that does the same work. ReadMesh compares loading a
 * mesh with unzipping, parsing and copying it by hand. Prepare compares fetching 200 bundles into
 * an empty cache with an HttpClient that writes and checksums each, and then looks at the memory
 * still held; Download counts what a 64 MiB transfer allocates. The last two share Served, which
 * writes bundles of noise, serves them from this process and waits for the storage's callbacks
 * through its TestHost.
 */
using System.IO.Compression;
using System.IO.Hashing;
using System.Runtime.InteropServices;
using Google.Protobuf;
using Kelvo.AssetStorage;
using Kelvo.Engine;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.LocalServices;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;
using KelvoCore.Common.AssetTypes;
using Pb = KelvoCore.Protobuf;

namespace Kelvo.Bench.Storage;

/// <summary>What the asset storage adds to reading and to downloading.</summary>
internal static class StorageMeasures
{
    [Measure("storage-read")]
    private static void ReadMesh(Report report)
    {
        using var folders = new ScratchFolders();
        using var host = new TestHost();
        var writer = new ContentWriter();
        writer.Eager("meshes").AddAsset("Body", "body", MeshMessage(vertices: 20_000));
        writer.WriteTo(folders.Root);

        using var storage = ContentFolder.Open(folders.Root);
        // Held in memory, so that the floor's time has no file access in it.
        using var zip = new ZipArchive(
            new MemoryStream(File.ReadAllBytes(Path.Combine(folders.Root, "bundles", "meshes.bundle"))));
        report.Ratio("a mesh of 20,000 vertices", limit: 1.5, () => storage.GetAsset<MeshAsset, Pb.Mesh>("body"), () =>
        {
            // Need not be zeroed, since ReadExactly fills all of it or throws.
            var bytes = GC.AllocateUninitializedArray<byte>((int)zip.Entries[0].Length);
            using (var stream = zip.Entries[0].Open())
                stream.ReadExactly(bytes);

            var mesh = Pb.Mesh.Parser.ParseFrom(bytes);
            var raw = mesh.RawVertexAttributes;
            GC.KeepAlive((Fill<Vector3>(raw.Vertices), Fill<Vector3>(raw.Normals), Fill<Vector4>(raw.Tangents),
                Fill<Vector2>(raw.Uv), Fill<BoneWeight>(raw.BoneWeights), Fill<int>(mesh.RawSubmesh[0].Indices)));
        }, rounds: 101);

        // Reinterprets the packed bytes and copies them out: 240,000 bytes of positions become
        // 20,000 Vector3.
        static T[] Fill<T>(ByteString bytes) where T : struct => MemoryMarshal.Cast<byte, T>(bytes.Span).ToArray();
    }

    [Measure("storage-prepare")]
    private static void Prepare(Report report)
    {
        const int Count = 200;
        using var served = new Served(Count, bundleBytes: 128 << 10);
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false });

        var name = $"{Count} bundles of 128 KiB";
        // The goal of 2 is reached on some machines only: it was 1.2 on one and 2.04 on another.
        report.RatioOfTimes(name, limit: 2.5, () => served.TimeAfresh(() => served.Prepare().Dispose()), () =>
            served.TimeAfresh(() =>
            {
                // One request at a time, and each file is read back from the disk for its
                // checksum.
                for (var i = 0; i < Count; i++)
                {
                    var path = Path.Combine(Folders.Cache, $"{i}");
                    using (var answer = client.Send(
                        new(HttpMethod.Get, served.AddressOf(i)), HttpCompletionOption.ResponseHeadersRead))
                    using (var file = File.Create(path))
                        answer.Content.ReadAsStream().CopyTo(file);

                    Crc32.HashToUInt32(File.ReadAllBytes(path));
                }
            }), rounds: 11);

        var before = GC.GetTotalMemory(forceFullCollection: true);
        var storage = served.Prepare();
        storage.Dispose();
        served.Host.Step();
        report.Count(
            "of 25 MiB, held after Dispose", (GC.GetTotalMemory(forceFullCollection: true) - before) >> 10, limit: 512, "KiB");
        // Keeps the storage reachable until the second reading, so that whatever it still refers
        // to after Dispose is counted. The limit of 512 KiB equals four of the 200 bundles.
        GC.KeepAlive(storage);
    }

    [Measure("storage-download")]
    private static void Download(Report report)
    {
        using var served = new Served(1, bundleBytes: 64 << 20);
        // Not counted: the first transfer also pays for what client and server set up only once.
        served.Download();
        var before = GC.GetTotalAllocatedBytes(precise: true);
        served.Download();
        // 4096 KiB is a sixteenth of the file, so newly allocating a whole copy on either side
        // would be over.
        report.Count(
            "allocated for 64 MiB, server too", (GC.GetTotalAllocatedBytes(precise: true) - before) >> 10, limit: 4096, "KiB");
    }

    private static Pb.Mesh MeshMessage(int vertices)
    {
        // The fixed seed gives the same mesh in each run.
        var random = new Random(1);
        return new Pb.Mesh
        {
            AssetHeader = new() { SchemaVersion = MeshAsset.PackedVersion },
            Bounds = new() { Center = new(), Size = new() },
            RawVertexAttributes = new()
            {
                Vertices = Floats(3),
                Normals = Floats(3),
                Tangents = Floats(4),
                Uv = Floats(2),
                BoneWeights = Floats(8),
            },
            RawSubmesh = { new Pb.RawSubmesh { Indices = Packed(6, i => i / 6) } },
        };

        ByteString Floats(int each) => Packed(each, _ => random.Next(4096) / 4096f);

        // Makes vertices * each values and copies their raw bytes. For the indices that is 20,000
        // * 6 = 120,000 numbers, where i / 6 names each vertex six times in a row and stays below
        // 20,000.
        ByteString Packed<T>(int each, Func<int, T> value) where T : struct =>
            ByteString.CopyFrom(MemoryMarshal.AsBytes(Enumerable.Range(0, vertices * each).Select(value).ToArray().AsSpan()));
    }

    /// <summary>Eager bundles of noise behind the services.</summary>
    private sealed class Served : IDisposable
    {
        private readonly ScratchFolders folders = new();
        private readonly ServiceHost services;
        private readonly AssetCatalog catalog;

        public Served(int count, int bundleBytes)
        {
            var writer = new ContentWriter();
            var random = new Random(1);
            for (var i = 0; i < count; i++)
            {
                // Random bytes hardly compress, so a bundle stays about as large as asked.
                var noise = new byte[bundleBytes];
                random.NextBytes(noise);
                writer.Eager($"b{i}").AddAsset($"Noise{i}", $"{i}", noise);
            }

            // The services start before there is any content, because their address has to be
            // written into it.
            services = ServiceHost.Start(folders.Root);
            writer.WriteTo(folders.Root, services.Address);
            catalog = Json.Read<AssetCatalog>(File.ReadAllText(Path.Combine(folders.Root, ContentFolder.CatalogFile)));
        }

        public TestHost Host { get; } = new();

        public Uri AddressOf(int bundle) => new(services.Address, $"bundles/b{bundle}.bundle");

        public TimeSpan TimeAfresh(Action work)
        {
            // Done before the clock starts, so that each round has to download everything again.
            Directory.Delete(Folders.Cache, recursive: true);
            return Report.Time(work);
        }

        public IAssetStorage Prepare()
        {
            // Each call builds a new storage from the same catalog, and the caller disposes it.
            var storage = BundleAssetStorage.FromDocument(catalog, AssetStorageUtil.CreateGenericRemoteBundleLoaderForTesting());
            Host.Await((done, fail) => storage.PrepareEagerBundlesAsync(new(null), _ => { }, done, fail));
            return storage;
        }

        public void Download()
        {
            var path = Path.Combine(Folders.Cache, "large");
            // The fail callback is ignored, because the WebResult carries a failure itself and
            // ThrowIfFailed raises it.
            Host.Await<WebResult>((done, _) => new WebGet(AddressOf(0)).SendToFile(path, done)).ThrowIfFailed();
        }

        public void Dispose()
        {
            // The folders go last, since the services were started on them.
            services.Dispose();
            Host.Dispose();
            folders.Dispose();
        }
    }
}
