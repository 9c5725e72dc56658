/*
 * Pins down typed ids, generated element ids and joined paths to exact expected values.
 */
using KelvoCore.Common;

namespace KelvoCore.Tests.Foundation;

public sealed class IdTests
{
    [Fact]
    public void Typed_ids_are_equal_only_within_one_exact_class()
    {
        // Four go in and three stay: the second "a" is a duplicate, while "A" and the derived "a"
        // count as different.
        var ids = new HashSet<Id> { new("a"), new("a"), new("A"), new DerivedId("a") };

        Assert.Equal(3, ids.Count);
        // The hashes agree, so only the comparison of classes keeps the two apart.
        Assert.Equal(new Id("a").GetHashCode(), new DerivedId("a").GetHashCode());
        Assert.True(new Id("a") == new Id("a") && new Id("a") != null && null != new Id("a") && (Id?)null == null);
        Assert.Throws<ArgumentNullException>(() => new Id(null!));
    }

    [Fact]
    public void Element_ids_follow_from_the_key_and_their_number()
    {
        var generator = new ReproductiveRandomIdGenerator(new Guid("00112233-4455-6677-8899-aabbccddeeff"));

        // Ids up to number 256 are drawn, so the last no longer fits in a single byte.
        var ids = Enumerable.Range(0, 257).Select(_ => generator.GetNext()).ToList();

        Assert.Equal("e4ae8fa83209686ca4e6860c4e52a52a9a71e3c9", ids[0]);
        Assert.Equal("6f970f2350f82c1d5fb45cd9e36065a7dbc6c933", ids[1]);
        Assert.Equal("79083bd1ad1366dc155fdab55635307ad9b545b0", ids[256]);
    }

    /// <summary>
    /// Empty parts are skipped, a trailing slash is not doubled, and a later part that begins with
    /// a slash replaces what came before.
    /// </summary>
    [Theory]
    [InlineData("a/b/c", @"a\b", "c")]
    [InlineData("a/b", "a/", "b")]
    [InlineData("/b", "a", @"\b")]
    [InlineData("a/b", "", "a", "", "b", "")]
    public void Paths_join_with_forward_slashes(string expected, params string[] parts) =>
        Assert.Equal(expected, PortablePath.Combine(parts));

    private class Id(string value) : PrimitiveWrapper<string>(value);

    private sealed class DerivedId(string value) : Id(value);
}
