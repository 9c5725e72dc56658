namespace Kelvo.Engine.Drawing;

/// <summary>The pictures that tests leave under <c>artifacts/pictures/</c>, for a person to look at after a run.</summary>
public static class Gallery
{
    public static string Folder { get; } = Path.Combine(ArtifactsFolder(), "pictures");

    /// <summary>Writes the picture as a PNG file named like "drawing/outline", and hands it back for the test's checks.</summary>
    public static Picture Keep(Picture picture, string name)
    {
        var file = Path.Combine(Folder, name + ".png");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, picture.EncodePng());
        return picture;
    }

    /// <summary>
    /// The share of pixels in which a channel differs by more than <paramref name="tolerance"/>; 1 for other sizes.
    /// </summary>
    public static float Difference(Picture expected, Picture actual, int tolerance = 8)
    {
        if ((expected.Width, expected.Height) != (actual.Width, actual.Height))
            return 1;

        return expected.Pixels.Zip(actual.Pixels).Count(pair => !AreAlike(pair.First, pair.Second, tolerance))
            / (float)expected.Pixels.Length;
    }

    public static bool AreAlike(Color32 a, Color32 b, int tolerance = 2) =>
        Math.Abs(a.R - b.R) <= tolerance && Math.Abs(a.G - b.G) <= tolerance
        && Math.Abs(a.B - b.B) <= tolerance && Math.Abs(a.A - b.A) <= tolerance;

    private static string ArtifactsFolder()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is { Name: not "artifacts" })
            folder = folder.Parent;

        return folder?.FullName ?? Path.GetFullPath("artifacts");
    }
}
