namespace Kelvo.LocalServices.Rows;

/// <summary>An uploaded picture. Whoever knows its id may see it, and only records that one may read tell the id.</summary>
public sealed class Picture
{
    /// <summary>Stands where a record has no picture, since every record must name one.</summary>
    public static readonly Picture None = new() { Id = "none", Width = 600, Height = 600, ContentType = "image/png" };

    public required string Id { get; init; }

    public int Width { get; init; }

    public int Height { get; init; }

    public required string ContentType { get; init; }

    /// <summary>The path under which the picture is served.</summary>
    /// <param name="size">"original", or a size that records name, such as "w600" or "sq300@2x".</param>
    public string PathOf(string size) => $"/pictures/{Id}/{size}";
}
