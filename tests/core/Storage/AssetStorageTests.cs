/*
 * Drives a bundle storage from catalogue lookup through download to decoding. Eager bundles must
 * be prepared before they can be read synchronously, while a lazy bundle is loaded by an
 * asynchronous request for something in it. Tests about downloads open the content with NewStorage
 * and compare the recorded Downloads; those about ids, addresses and decoding use
 * ContentFolder.Open. Asynchronous answers are awaited by stepping the host until the expected
 * number has arrived.
 */
using Google.Protobuf;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.AssetStorage;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;

namespace KelvoCore.Tests.Storage;

public sealed class AssetStorageTests : ServedContent
{
    [Fact]
    public void Eager_bundles_are_downloaded_once_with_progress_and_then_read_at_once()
    {
        using var storage = NewStorage();
        var info = storage.GetEagerBundlePreparationInfo();
        // The expected total is the size of the bundle files on disk, so the reported size must be
        // the exact number of bytes still to fetch.
        var sizes = info.downloadBundles.Sum(entry => new FileInfo($"{Content}/bundles/{entry.bundle}.bundle").Length);
        Assert.Equal((3, (ulong)sizes), (info.TotalDownloadCount, info.TotalDownloadSize));
        // The image lies in bundle two, which is not prepared yet, so a synchronous read must fail
        // at once instead of waiting.
        Assert.Equal(
            "RemoteAssetBundleBundleLoader does not support synchronous loading for bundle two",
            Assert.Throws<InvalidOperationException>(() => storage.GetAssetBytes("image")).Message);

        var progress = new List<BundlePreparationProgress>();
        Assert.Null(Prepare(storage, progress));
        Assert.Equal([new(3, 1), new(3, 2), new(3, 3)], progress);
        Assert.Equal("Recipe", storage.GetAsset<SharedRecipe, Pb.SharedRecipe>("recipe").ResourceName);
        // Overwriting the returned array must not show in the next read, whose first byte is still
        // 1.
        storage.GetAssetBytes("image")[0] = 99;
        Assert.Equal([1, 0xFF, 0xFF], storage.GetAssetBytes("image"));

        // The first storage is still open here, yet its successor finds all three bundles cached,
        // so Downloads does not grow.
        using var next = NewStorage();
        Assert.Equal(0, next.GetEagerBundlePreparationInfo().TotalDownloadCount);
        Assert.Null(Prepare(next));
        Assert.Equal(["one", "two", "three"], Downloads);

        next.Dispose();
        next.Dispose();
        Assert.Empty(Host.Errors);
    }

    /// <summary>
    /// The id hair belongs to a transferable and a group but to no asset, so its message differs
    /// from that of an id the catalogue does not know at all.
    /// </summary>
    [Theory]
    [InlineData(" ", "id")]
    [InlineData("absent", "Unknown asset id: absent")]
    [InlineData("hair", "entry id not found: hair")]
    public void A_wrong_id_is_thrown_by_both_forms(string id, string message)
    {
        using var storage = ContentFolder.Open(Content);
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => storage.GetAssetBytes(id)).Message);
        // The error callback is empty, so the test passes only if a wrong id throws out of the
        // call itself.
        Assert.Equal(
            message, Assert.ThrowsAny<Exception>(() => storage.GetAssetBytesAsync(id, Patient, _ => { }, _ => { })).Message);
    }

    [Fact]
    public void Requests_for_a_lazy_bundle_share_one_download_and_its_thumbnail_outlives_it()
    {
        using var storage = NewStorage();
        Assert.Equal("no id: presets", Assert.ThrowsAny<Exception>(() => storage.GetAssetBytes("extra")).Message);

        var (ids, thumbnails) = (new List<string>(), new List<Texture2D>());
        // All three requests are made before the host is stepped, so they overlap while the bundle
        // is still on its way.
        storage.GetTransferableAsync<Preset, Pb.AssetHeader>("hair", Patient, preset => ids.Add(preset.Id), Log.Exception);
        storage.GetTransferableGroupAsync<Preset, Pb.AssetHeader>("hair", Patient, preset => ids.Add(preset.Id), Log.Exception);
        var address = storage.AssetCatalog.GetTransferableGroupByName("Hair").thumbnailAddress!;
        storage.GetObjectAsync<Texture2D>(address, Patient, thumbnails.Add, Log.Exception);
        Host.StepUntil(() => ids.Count + thumbnails.Count == 3);
        // One more frame gives a deferred release of the bundle time to run before the thumbnail's
        // pixels are read.
        Host.Step();

        Assert.Equal(["group", "single"], ids.Order());
        Assert.Equal(6, thumbnails[0].GetPixels().Length);
        Assert.Equal(["presets"], Downloads);
    }

    [Theory]
    [InlineData("elsewhere", "thumb", "no id: elsewhere")]
    [InlineData("presets", "absent", "Failed to load absent")]
    [InlineData("presets", "assets/Extra.bytes",
        "Asset type mismatch. expected: Kelvo.Engine.Drawing.Texture2D, actual: Kelvo.Engine.Files.TextAsset")]
    public void An_address_without_such_an_object_reports_why(string bundle, string path, string message)
    {
        using var storage = ContentFolder.Open(Content);
        Assert.Equal(
            message,
            AnswerOf<Texture2D>((done, fail) => storage.GetObjectAsync(new(bundle, path), Patient, done, fail)).Error!.Message);
    }

    [Fact]
    public void Bytes_that_do_not_decode_are_an_error_but_a_throwing_receiver_is_not()
    {
        using var storage = ContentFolder.Open(Content);
        var (_, error) = AnswerOf<SharedRecipe>((done, fail) =>
            storage.GetAssetAsync<SharedRecipe, Pb.SharedRecipe>("image", Patient, done, fail));
        // The image starts with byte 1, which protobuf reads as a tag with field number 0 (1 >>
        // 3), and that is not allowed.
        Assert.IsType<InvalidProtocolBufferException>(error);

        storage.GetAssetAsync<SharedRecipe, Pb.SharedRecipe>("recipe", Patient, _ => throw new TimeoutException(), Log.Exception);
        Host.StepUntil(() => Host.Errors.Count > 0);
        Assert.IsType<TimeoutException>(Assert.Single(Host.Errors).Exception);
    }

    [Fact]
    public void Writing_again_touches_only_what_has_changed_and_removes_what_is_gone()
    {
        var (same, changed, gone) =
            ($"{Content}/bundles/one.bundle", $"{Content}/bundles/two.bundle", $"{Content}/bundles/old.bundle");
        // The old time serves as a mark: a file that is written again gets the present time, so an
        // unchanged mark proves it was left alone.
        var longAgo = DateTime.UnixEpoch.AddYears(30);
        File.WriteAllText(gone, "");
        File.SetLastWriteTimeUtc(same, longAgo);
        File.SetLastWriteTimeUtc(changed, longAgo);

        Sample(version: 2).WriteTo(Content);
        Assert.Equal((true, false, false),
            (File.GetLastWriteTimeUtc(same) == longAgo, File.GetLastWriteTimeUtc(changed) == longAgo, File.Exists(gone)));
        // Bundle names that differ only in case are refused; ONE.bundle and one.bundle are the
        // same file on a case-insensitive file system.
        Assert.Throws<ArgumentException>(() => Sample().Eager("ONE"));
    }

    private sealed class Preset : IProtobufConvertibleTransferable<Pb.AssetHeader>
    {
        public string Id { get; private set; } = "";

        public void FromProtobuf(Pb.AssetHeader serialized) => Id = serialized.Id;
    }
}
