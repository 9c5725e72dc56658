/*
 * Checks that a catalogue record is refused as a whole when one entry is bad: FromSerializable
 * throws, with a message that names the field, id or name at fault. The records are written as
 * JSON in single quotes, which Read turns into double quotes. Address data is tested apart, by a
 * round trip through Base64 under a test host that collects the log.
 */
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;
using KelvoCore.AssetStorage.ScriptableObjects;

namespace KelvoCore.Tests.Storage;

public sealed class CatalogTests
{
    /// <summary>
    /// A valid address to splice into entries, so that only the field under test is wrong.
    /// </summary>
    private const string At = "'address':{'bundle':'b','path':'p'}";

    /// <summary>
    /// Entries that agree in both id and name are reported as an id conflict, so that check comes
    /// first. Field names are case-sensitive: ResourceName leaves resourceName unset. A null entry
    /// is refused like one without an address.
    /// </summary>
    [Theory]
    [InlineData("{'resourceName':'A','id':'1'," + At + "},{'resourceName':'A','id':'1'," + At + "}", "id conflict: 1")]
    [InlineData("{'resourceName':'A','id':'1'," + At + "},{'resourceName':'A','id':'2'," + At + "}", "name conflict: A")]
    [InlineData("{'resourceName':'A','id':' '," + At + "}", "id")]
    [InlineData("{'ResourceName':'A','id':'1'," + At + "}", "resourceName")]
    [InlineData("{'resourceName':'A','id':'1'}", "bundle")]
    [InlineData("{'resourceName':'A','id':'1','address':{'bundle':'b','path':null}}", "path")]
    [InlineData("null", "bundle")]
    public void One_bad_asset_refuses_the_catalogue(string assets, string message) => Assert.Equal(
        message,
        Assert.ThrowsAny<Exception>(() =>
            EditableAssetCatalog.FromSerializable(Read<KelvoCoreAssetCatalog>($"{{'assets':[{assets}]}}"))).Message);

    /// <summary>
    /// A flag without a body and a body without the flag both count as no thumbnail, not as an
    /// error.
    /// </summary>
    [Theory]
    [InlineData("", null)]
    [InlineData(",'thumbnailAddress':{'hasBody':true}", null)]
    [InlineData(",'thumbnailAddress':{'hasBody':false,'body':{'bundle':'','path':''}}", null)]
    [InlineData(",'thumbnailAddress':{'hasBody':true,'body':{'bundle':'t','path':'icon'}}", "icon")]
    public void A_thumbnail_needs_both_flag_and_body(string thumbnail, string? path)
    {
        var record = Read<KelvoCoreAssetCatalog>(
            $"{{'transferableGroups':[{{'resourceName':'A','id':'1','transferableGroupType':'T',{At}{thumbnail}}}]}}");
        Assert.Equal(path, EditableAssetCatalog.FromSerializable(record).TransferableGroupEntries[0].thumbnailAddress?.path);
    }

    /// <summary>
    /// For a duplicate bundle .NET appends the parameter name to the message; it is cut off so that
    /// the ending can be compared. Data flagged as present but empty is refused too.
    /// </summary>
    [Theory]
    [InlineData("{'address':{'bundle':'b'}}", "method")]
    [InlineData("{'method':'m'}", "bundle")]
    [InlineData("{'method':'m','address':{'bundle':'b','data':{'hasBody':true,'body':''}}}", "data")]
    [InlineData("{'method':'m','address':{'bundle':'twice'}},{'method':'m','address':{'bundle':'twice'}}", "twice")]
    public void One_bad_bundle_refuses_the_catalogue(string entries, string message) => Assert.EndsWith(
        message,
        Assert.Throws<ArgumentException>(() =>
            EditableBundleCatalog.FromSerializable(Read<BundleCatalog>($"{{'lazyEntries':[{entries}]}}")))
            .Message.Replace(" (Parameter 'key')", ""));

    /// <summary>
    /// The exception is the same for each bad field, so only the log tells them apart. For the hash
    /// ../x it shows the parsed value and not the text given.
    /// </summary>
    [Theory]
    [InlineData("bundles/core", "ab", "1", "uriString: bundles/core is ill-formed")]
    [InlineData("http://host/core", "", "1", "hashString is invalid")]
    [InlineData("http://host/core", "../x", "1", "Invalid hash: 00000000000000000000000000000000")]
    [InlineData("http://host/core", "ab", "12ab", "Invalid crc: 12ab")]
    public void Bad_address_data_is_refused_with_its_reason_in_the_log(string uri, string hash, string crc, string reason)
    {
        // The host has to exist before decoding, since the reason is read from its log.
        using var host = new TestHost();
        var text = new AssetBundleUriData { uriString = uri, hashString = hash, crcString = crc }.ToBase64String();
        Assert.Equal("base64String", Assert.Throws<ArgumentException>(() => AssetBundleUriData.FromBase64String(text)).Message);
        Assert.Equal(reason, host.Errors[0].Text);
    }

    /// <summary>
    /// Replaces every apostrophe, so the test data cannot contain one as text.
    /// </summary>
    private static T Read<T>(string json) => Json.Read<T>(json.Replace('\'', '"'));
}
