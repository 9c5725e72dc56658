/*
 * Joins the pictures of one screen into a single PNG that both languages share. Keep loads the
 * sheet already in the gallery, pastes over only the areas of its own language and writes it back,
 * so the runs for "en" and "ja" may come in either order. Pictures must arrive in the order of
 * ScreenWalk.Windows, since their place follows from their index alone.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

/// <summary>
/// One screen in all its variants: a row for each language at a display scale of 1, and below them, smaller, those at 2.
/// </summary>
internal static class ContactSheet
{
    /// <summary>
    /// The fifth window, the square one, is checked for faults but has no place on the sheet.
    /// </summary>
    public const int PictureCount = 4;

    private static readonly string[] Languages = ["en", "ja"];

    private static int RowWidth => ScreenWalk.Windows[0].Width + ScreenWalk.Windows[1].Width;

    private static int RowHeight => ScreenWalk.Windows[0].Height;

    /// <summary>Puts one language's pictures onto the sheet, in the order of <see cref="ScreenWalk.Windows"/>.</summary>
    public static void Keep(string name, string language, IReadOnlyList<Picture> pictures)
    {
        var row = Array.IndexOf(Languages, language);
        var sheet = Load(name);
        var left = 0;
        foreach (var picture in pictures.Take(2))
        {
            // Rows count from the bottom. With a height of 720, "ja" starts at 360 and "en" at
            // 1080, which leaves 0 to 360 for the small pictures.
            Paste(sheet, picture, left, RowHeight / 2 + (1 - row) * RowHeight);
            left += picture.Width;
        }

        // Halves the strip between the languages: 1685 / 2 = 842, just what the shrunk widths 202
        // and 640 need.
        left = row * RowWidth / 2;
        foreach (var picture in pictures.Skip(2))
        {
            var small = Shrink(Shrink(picture));
            Paste(sheet, small, left, 0);
            left += small.Width;
        }

        Gallery.Keep(sheet, $"app/screens/{name}");
    }

    private static Picture Load(string name)
    {
        var (width, height) = (RowWidth, RowHeight * 5 / 2);
        var file = Path.Combine(Gallery.Folder, "app", "screens", $"{name}.png");
        var kept = File.Exists(file) ? Picture.Decode(File.ReadAllBytes(file)) : null;
        // A missing file gives null sizes and so a blank sheet, as does one kept with other window
        // sizes.
        return (kept?.Width, kept?.Height) == (width, height) ? kept! : new Picture(width, height);
    }

    private static void Paste(Picture sheet, Picture picture, int left, int bottom)
    {
        for (var y = 0; y < picture.Height; y++)
            picture.Row(y).CopyTo(sheet.Row(bottom + y)[left..]);
    }

    /// <summary>
    /// An odd last column or row is dropped. Applied twice, it turns 810 by 1440 into 202 by 360.
    /// </summary>
    private static Picture Shrink(Picture picture)
    {
        var half = new Picture(picture.Width / 2, picture.Height / 2);
        for (var y = 0; y < half.Height; y++)
        {
            for (var x = 0; x < half.Width; x++)
                half[x, y] = Mean([.. picture.Row(2 * y).Slice(2 * x, 2), .. picture.Row(2 * y + 1).Slice(2 * x, 2)]);
        }

        return half;
    }

    private static Color32 Mean(ReadOnlySpan<Color32> four) => new(
        (byte)((four[0].R + four[1].R + four[2].R + four[3].R) / 4),
        (byte)((four[0].G + four[1].G + four[2].G + four[3].G) / 4),
        (byte)((four[0].B + four[1].B + four[2].B + four[3].B) / 4));
}
