using Kelvo.Engine.Drawing;

namespace Kelvo.Tests;

/// <summary>
/// Looks at one screen after another in a tall and a wide window, each at two display scales, and notes the faults that can be
/// computed. With KELVO_SCREENS set it also keeps a <see cref="ContactSheet"/> of each under "app/screens/".
/// </summary>
/// <param name="smallestButton">The least that a button may measure, in canvas units.</param>
internal sealed class ScreenWalk(RunningProgram app, string language, float smallestButton = 0)
{
    public static readonly (string Name, int Width, int Height, int Scale)[] Windows =
        [("tall", 405, 720, 1), ("wide", 1280, 720, 1), ("tall", 405, 720, 2), ("wide", 1280, 720, 2), ("square", 720, 720, 1)];

    private static readonly string? Wanted = Environment.GetEnvironmentVariable("KELVO_SCREENS");

    private readonly List<string> faults = [];

    /// <param name="path">The element whose texts and buttons are judged; the whole program unless given.</param>
    public void Look(string name, string? path = null)
    {
        var pictures = new List<Picture>();
        foreach (var (shape, width, height, scale) in Windows)
        {
            app.Host.Resize(width * scale, height * scale, scale);
            app.Host.Step(3);
            if (IsWanted(name) && pictures.Count < ContactSheet.PictureCount)
            {
                app.Host.Step(20);
                pictures.Add(app.Host.Draw());
            }

            var root = path is null ? app.Entry.Owner.GetComponent<UIRect>()! : app.Find(path);
            faults.AddRange(ScreenFaults.Of(root, smallestButton).Select(fault => $"{name}, {shape} at {scale}: {fault}"));
        }

        if (pictures.Count > 0)
            ContactSheet.Keep(name, language, pictures);

        var (_, firstWidth, firstHeight, _) = Windows[0];
        app.Host.Resize(firstWidth, firstHeight);
        app.Host.Step();
    }

    public void AssertNoFaults() => Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));

    /// <summary>"1" stands for all, anything else for the screens whose names contain it.</summary>
    private static bool IsWanted(string name) =>
        Wanted is "1" || (!string.IsNullOrEmpty(Wanted) && name.Contains(Wanted, StringComparison.OrdinalIgnoreCase));
}
