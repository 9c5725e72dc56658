/*
 * Checks the reading of link texts on its own, without a running program. ShareUri takes an
 * invitation apart and writes it as a page address, and StudioLaunchRequest reads studio links;
 * both return null for a text they don't accept.
 */
using Kelvo.Studio.World.Network;

namespace Kelvo.Tests;

public sealed class LinkReadingTests
{
    /// <summary>
    /// 32 hexadecimal digits in both cases of letters; one digit more is refused below.
    /// </summary>
    private const string Room = "0123456789abcdef0123456789ABCDEF";

    [Fact]
    public void An_invitation_is_read_from_its_link_and_written_as_its_page()
    {
        KelvoSDK.EnvironmentConfig.Use(() => "https://hub.kelvo.example");
        var link = ShareUri.BuildFromUriString($"kelvo://world/3/Big%20Park%2F2/jp/{Room}?x=1&assetId=a%261")!;

        Assert.Equal(
            ("3", "Big Park/2", "jp", Room, "a&1"),
            (link.RoomVersion, link.WorldSceneName, link.RegionCode, link.RoomId, link.MultiplayAssetBundleVersionId));
        Assert.EndsWith(
            $"/app/?type=world&worldType=Big+Park%2F2&regionCode=jp&roomId={Room}&roomVersion=3&assetId=a%261",
            link.ShareUriString);
        // The page address is for sharing only and is not itself read as an invitation.
        Assert.Null(ShareUri.BuildFromUriString(link.ShareUriString));
    }

    /// <summary>
    /// The line break at the end is a case of its own, because a .NET pattern that ends in $ would
    /// let it through.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData($"kelvo://world/3/Park/JP/{Room}")]
    [InlineData($"kelvo://world/3/Park/jp/{Room}0")]
    [InlineData($"kelvo://world/3/Park/jp/{Room}/")]
    [InlineData($"kelvo://world/v3/Park/jp/{Room}")]
    [InlineData($"kelvo://world/3/Pa#rk/jp/{Room}")]
    [InlineData($"kelvo://world/3/../jp/{Room}")]
    [InlineData($"kelvo://world/3/Park/jp/{Room}\n")]
    [InlineData($"kelvo://world/3/Park\\ANY\\room#/jp/{Room}")]
    public void Other_texts_are_no_invitation(string? text) => Assert.Null(ShareUri.BuildFromUriString(text));

    /// <summary>
    /// A null model id stands for a refused link. The order of the two values doesn't matter, and
    /// escapes are decoded, so 4%202 becomes "4 2".
    /// </summary>
    [Theory]
    [InlineData("kelvo://shooting_studio/?stageType=ar&characterModelId=4%202", "4 2")]
    [InlineData("kelvo://shooting_studio/?characterModelId=42", null)]
    [InlineData("kelvo://shooting_studio/?stageType=ar", null)]
    [InlineData("kelvo://shooting_studio/more?stageType=ar&characterModelId=42", null)]
    [InlineData("", null)]
    public void A_studio_link_needs_both_of_its_values(string text, string? modelId) =>
        Assert.Equal(modelId, StudioLaunchRequest.BuildFromUriString(text)?.characterModelId);
}
