/*
 * Lists the sizes for each kind of picture and works out their pixels. A requested name is looked
 * up in ByName, so only listed sizes and their doubles can be found, and For then fits the size to
 * one picture. The name also serves PictureStore as the thumbnail's file name.
 */
using SkiaSharp;

namespace Kelvo.LocalServices;

/// <summary>A size in which records offer a picture. Squares are cut from the middle; other sizes only ever shrink.</summary>
internal sealed record PictureSize(string Name, int Width, int Height, bool IsSquare = false)
{
    public const string Original = "original";

    private const string DoubleSuffix = "@2x";

    public static readonly PictureSize[] OfIcon = [Square(170), Square(50)];
    public static readonly PictureSize[] OfPortrait = [Wide(600), Wide(300), Square(600), Square(300), Square(150)];
    public static readonly PictureSize[] OfFullBody = [Wide(600), Wide(300)];
    public static readonly PictureSize[] OfArtwork = [Square(600), Square(300), Within(1200, 1200), Within(600, 1200)];
    public static readonly PictureSize[] OfContest = [Wide(1200), Wide(800), Wide(400)];

    /// <summary>
    /// Must stay below the arrays, as static fields are set in the order of the text. Distinct
    /// compares by value and drops repeats such as w600, on which ToDictionary would throw.
    /// </summary>
    private static readonly Dictionary<string, PictureSize> ByName = ((PictureSize[])
        [.. OfIcon, .. OfPortrait, .. OfFullBody, .. OfArtwork, .. OfContest])
        .Distinct().SelectMany(size => new[] { size, size.Doubled }).ToDictionary(size => size.Name);

    /// <summary>Icons are drawn anew each time, so they come in no other size.</summary>
    public bool IsOfIcon => OfIcon.Any(size => this == size || this == size.Doubled);

    public PictureSize Doubled => new(Name + DoubleSuffix, Width * 2, Height * 2, IsSquare);

    public static PictureSize? Find(string name) => ByName.GetValueOrDefault(name);

    public SKSizeI For(Picture picture)
    {
        if (IsSquare)
            return new SKSizeI(Width, Height);

        // The 1 keeps small pictures as they are. For w600, 1200x900 is scaled by 0.5 to 600x450,
        // while 400x300 stays.
        var scale = Math.Min(1, Math.Min((double)Width / picture.Width, (double)Height / picture.Height));
        // A very flat picture could round to no height: 8192x10 at w300 gives 0.37, which is
        // raised to 1.
        return new SKSizeI(
            Math.Max(1, (int)Math.Round(picture.Width * scale)), Math.Max(1, (int)Math.Round(picture.Height * scale)));
    }

    public override string ToString() => Name;

    private static PictureSize Square(int side) => new($"sq{side}", side, side, IsSquare: true);

    /// <summary>
    /// No upload has a longer side than this height, so the width alone decides the scale.
    /// </summary>
    private static PictureSize Wide(int width) => new($"w{width}", width, PictureStore.LongestSide);

    private static PictureSize Within(int width, int height) => new($"shrinked{width}x{height}", width, height);
}
