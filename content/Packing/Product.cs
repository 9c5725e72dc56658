using System.Text.Encodings.Web;
using System.Text.Json;
using Kelvo.Content.Sources;

namespace Kelvo.Content.Packing;

/// <summary>A preset group that the editor offers.</summary>
/// <param name="Category">The group's type without prefix and model type, such as "Level1.Tops".</param>
public sealed record Product(string ModelType, string Category, PackEntry Group, Names Name)
{
    /// <summary>The class of items that no list of the editor shows, because it is no group's type.</summary>
    public const string UnlistedClass = "Unlisted";

    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true,
        NewLine = "\n",
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>
    /// The list as the back end hands it out. The last item of each category is the new one. The groups that the editor does not
    /// offer follow, since an upload names an item for everything that its model is made of.
    /// </summary>
    public static byte[] Serialize(List<Product> products, IEnumerable<PackEntry> groups)
    {
        var offered = products.Select(product => new Item(
            product.Group.ResourceName, product.Group.Type,
            product == products.FindLast(other => other.Group.Type == product.Group.Type) ? ["NewItem"] : [], product.Name));
        var others = groups.Except(products.Select(product => product.Group))
            .Select(group => new Item(group.ResourceName, UnlistedClass, [], null));
        return JsonSerializer.SerializeToUtf8Bytes(offered.Concat(others), Options);
    }

    private sealed record Item(string ItemId, string ItemClass, string[] Tags, Names? Name);
}
