using System.Text.Encodings.Web;
using System.Text.Json;
using Kelvo.Content.Sources;

namespace Kelvo.Content.Packing;

/// <summary>A preset group that the editor offers.</summary>
/// <param name="Category">The group's type without prefix and model type, such as "Level1.Tops".</param>
/// <param name="HairColor">The colour in which its thumbnail shows the hair, if not the default character's.</param>
public sealed record Product(string ModelType, string Category, PackEntry Group, Names Name, HairColor? HairColor = null)
{
    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true,
        NewLine = "\n",
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>The list as the back end hands it out. The last item of each category is the new one.</summary>
    public static byte[] Serialize(List<Product> products) => JsonSerializer.SerializeToUtf8Bytes(
        products.Select(product => new
        {
            ItemId = product.Group.ResourceName,
            ItemClass = product.Group.Type,
            Tags = product == products.FindLast(other => other.Group.Type == product.Group.Type)
                ? ["NewItem"]
                : Array.Empty<string>(),
            product.Name,
        }),
        Options);
}
