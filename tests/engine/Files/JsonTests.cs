/*
 * Fixes how Json maps public fields and marked private ones to text and back, using a small record
 * with a base class, a nested object and a list.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvo.Engine.Files;

namespace Kelvo.Engine.Tests.Files;

public sealed class JsonTests
{
    /// <summary>
    /// The base class's field comes first. Null text becomes "", a null array [], and a null
    /// object, even inside a list, is written with its defaults, here a count of 7. The property
    /// Note is left out.
    /// </summary>
    [Fact]
    public void Fields_are_written_in_order_and_never_as_null() => Assert.Equal(
        """{"name":"","_secret":"帽子","size":18446744073709551615,"inner":{"count":7},"list":[{"count":7}],"tags":[]}""",
        Json.Write(new Record("帽子") { size = ulong.MaxValue, list = [null!] }));

    [Theory]
    [InlineData("""{"_secret":"s","Name":"wrong case","unknown":[1],"list":[null]}""")]
    [InlineData("""{"_secret":"s","name":null,"inner":null,"tags":null,"list":[{}]}""")]
    public void What_is_absent_or_null_reads_as_the_default(string json)
    {
        var record = Json.Read<Record>(json);
        // Nested objects and list elements come back with their defaults, while absent text and
        // arrays stay null.
        Assert.Equal(
            (null, 7, 7, null, "read s"),
            (record.name, record.inner.count, record.list![0].count, record.tags, record.Note));
    }

    /// <summary>
    /// ThrowsAny also accepts exceptions derived from JsonException, which the parser throws for
    /// malformed text.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("[]")]
    [InlineData("""{"size":-1}""")]
    public void Text_of_another_shape_is_refused(string json) => Assert.ThrowsAny<JsonException>(() => Json.Read<Record>(json));

    public class Named
    {
        public string? name;
    }

    public sealed class Record : Named, IJsonOnDeserialized
    {
        [JsonInclude] private string _secret = "";

        public ulong size;
        public Inner inner = null!;
        public List<Inner>? list;
        public string[]? tags;

        public Record(string secret) => _secret = secret;

        private Record()
        {
        }

        public string Note { get; set; } = "not kept";

        /// <summary>
        /// Runs after the fields are filled, so Note proves that _secret was read before the call.
        /// </summary>
        public void OnDeserialized() => Note = $"read {_secret}";
    }

    public sealed class Inner
    {
        public int count = 7;
    }
}
