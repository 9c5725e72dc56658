/*
 * Gives content tests a photo booth on top of the host and storage of BuiltContent. Derived tests
 * find items by type, kind and variant, dress a character, show it in the booth and keep the
 * pictures. Clip, ItemsOf and ItemOf turn short names into clip names and item ids.
 */
using Kelvo.Content.Thumbnails;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;
using KelvoCore.AssetStorage;

namespace Kelvo.Content.Tests;

/// <summary>A test that dresses characters from the built content and photographs them.</summary>
public abstract class BoothTest : BuiltContent
{
    protected static readonly Framing Face = new(HumanBone.Head, new(0, 0.1f, 0.04f), 0.3f);
    protected static readonly Framing Figure = new(HumanBone.Hips, new(0, -0.04f, 0), 1.95f, 14, 4);

    /// <param name="storage">The built content, if null.</param>
    protected BoothTest(IAssetStorage? storage = null)
        : base(storage) => Booth = new PhotoBooth(Host, Storage);

    protected PhotoBooth Booth { get; }

    public override void Dispose()
    {
        // The booth was built on the host and storage, so it goes before the base class disposes
        // of them.
        Booth.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Type F00 and name wait give f-wait.
    /// </summary>
    protected static string Clip(string type, string name) => $"{char.ToLowerInvariant(type[0])}-{name}";

    protected static IEnumerable<string> ItemsOf(string type, string kind) =>
        Items.Select(item => item.ItemId).Where(id => id.Contains($"/{kind}/{type}/"));

    /// <summary>
    /// Single makes a missing or ambiguous variant fail here and not later in a picture.
    /// </summary>
    protected static string ItemOf(string type, string kind, string variant) =>
        ItemsOf(type, kind).Single(id => id.Contains($"/{variant}/"));

    /// <summary>Leaves pictures of one size in the gallery, as one sheet.</summary>
    protected static void Keep(string name, int columns, List<Picture> pictures)
    {
        var (width, height) = (pictures[0].Width, pictures[0].Height);
        // The number of rows is rounded up: 5 pictures in 2 columns need (5 + 1) / 2 = 3.
        var sheet = new Picture(columns * width, (pictures.Count + columns - 1) / columns * height);
        foreach (var (index, picture) in pictures.Index())
        {
            // The first pictures take the highest row numbers. With 3 rows of height 100, index 0
            // starts at row 300 - 100 = 200.
            for (var y = 0; y < height; y++)
                picture.Row(y).CopyTo(sheet.Row(sheet.Height - (index / columns + 1) * height + y)[(index % columns * width)..]);
        }

        Gallery.Keep(sheet, $"content/{name}");
    }
}
