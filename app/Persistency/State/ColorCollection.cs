/*
 * Stores the mixed colours, each as an id with four parts, and converts them to the engine's
 * colour type on reading. The list's Verify must succeed before the items are used, as it also
 * checks each item.
 */
using System.Text.Json.Serialization;

namespace Kelvo.Persistency.State;

/// <summary>The colours that an account has added to the colour picker.</summary>
public sealed class ColorCollection
{
    private ColorCollection()
    {
    }

    [JsonInclude, JsonPropertyName("_customColorItems")]
    public ColorItem[] CustomColorItems { get; private set; } = null!;

    public static ColorCollection CreateNew() => Create([]);

    public static ColorCollection Create(IEnumerable<ColorItem> customColorItems) =>
        new() { CustomColorItems = [.. customColorItems] };

    public void Verify()
    {
        Rule.Require(CustomColorItems is not null, "The list of custom colours is missing.");
        Array.ForEach(CustomColorItems, item => item.Verify());
    }
}

/// <summary>One colour that the user has mixed.</summary>
public sealed class ColorItem
{
    /// <summary>
    /// If the text leaves the key out, all four parts stay 0, which Verify accepts.
    /// </summary>
    [JsonInclude, JsonPropertyName("_color")]
    private StoredColor color;

    private ColorItem()
    {
    }

    [JsonInclude, JsonPropertyName("_id")]
    public string Id { get; private set; } = null!;

    public Color Color => color.ToColor();

    public static ColorItem Create(string id, Color color) => new() { Id = id, color = new StoredColor(color) };

    public void Verify()
    {
        Rule.Require(!string.IsNullOrEmpty(Id), "A custom colour has no id.");
        // Each part must lie within 0 to 1, so 1.2 is refused, as is NaN.
        color.Verify();
    }
}
