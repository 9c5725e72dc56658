/*
 * Keeps two separate lists, one of single colours, which reuse ColorItem, and one of pairs with a
 * colour for each eye. Verify on the collection first makes sure that both lists exist and then
 * has each item check itself, stopping at the first fault by an exception.
 */
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>The eye colours that an account has added, single ones and pairs.</summary>
public sealed class EyeColorSetCollection
{
    private EyeColorSetCollection()
    {
    }

    [JsonInclude, JsonPropertyName("_customColorItems")]
    public ColorItem[] CustomColorItems { get; private set; } = null!;

    [JsonInclude, JsonPropertyName("_customColorSetItems")]
    public EyeColorSetItem[] CustomColorSetItems { get; private set; } = null!;

    public static EyeColorSetCollection CreateNew() => Create([], []);

    /// <summary>
    /// Copies both sequences into new arrays; the items themselves are shared with the caller.
    /// </summary>
    public static EyeColorSetCollection Create(
        IEnumerable<ColorItem> customColorItems, IEnumerable<EyeColorSetItem> customColorSetItems) =>
        new() { CustomColorItems = [.. customColorItems], CustomColorSetItems = [.. customColorSetItems] };

    public void Verify()
    {
        Rule.Require(CustomColorItems is not null && CustomColorSetItems is not null, "A list of eye colours is missing.");
        Array.ForEach(CustomColorItems, item => item.Verify());
        Array.ForEach(CustomColorSetItems, item => item.Verify());
    }
}

/// <summary>A colour for each eye.</summary>
public sealed class EyeColorSetItem
{
    /// <summary>
    /// Kept in stored form and converted at each read of LeftEyeColor. A missing key leaves all
    /// parts 0.
    /// </summary>
    [JsonInclude, JsonPropertyName("_leftEyeColor")]
    private StoredColor left;

    [JsonInclude, JsonPropertyName("_rightEyeColor")]
    private StoredColor right;

    private EyeColorSetItem()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string Id { get; private set; } = null!;

    public Color LeftEyeColor => left.ToColor();

    public Color RightEyeColor => right.ToColor();

    public static EyeColorSetItem Create(string id, Color leftEyeColor, Color rightEyeColor) =>
        new() { Id = id, left = new StoredColor(leftEyeColor), right = new StoredColor(rightEyeColor) };

    public void Verify()
    {
        // Only the id and the range of the parts are checked; two equal colours are accepted as a
        // pair.
        Rule.Require(!string.IsNullOrEmpty(Id), "A pair of eye colours has no id.");
        left.Verify();
        right.Verify();
    }
}
