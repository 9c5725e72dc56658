/*
 * Answers a test's question about the screen from inside the program: it saves a picture if asked,
 * then reports frame, window, texts, one element and the avatar. StartupHook calls Answer through
 * MainThread. An element's report carries the point to click and the obstacle there, which
 * ProgramWindow waits to see gone.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Engine.UI;
using Kelvo.Studio.Player;
using static SDL.SDL3;
using Entry = Kelvo.Main.Main;

namespace Kelvo.Tests;

/// <summary>Reads the interface on the program's main thread.</summary>
internal static class ScreenReader
{
    public static ScreenReport Answer(ScreenRequest request)
    {
        // Comes first, so a picture can be had even before there is a view model.
        if (request.PictureFile is { } file)
            File.WriteAllBytes(file, Frame.ScreenTexture.ReadBack().EncodePng());

        var entry = UICanvas.All.Select(canvas => canvas.Owner.GetComponent<Entry>()).FirstOrDefault(entry => entry is not null);
        // Busy and without elements, so waiting tests keep asking while the window's number is
        // already known.
        if (entry?.ViewModel is not { } main)
            return new ScreenReport(Time.Frame, FindWindow(), IsBusy: true, [], null, null);

        // Positions are read below, so the layout has to be up to date.
        UILayout.Run();
        var root = entry.Owner;
        return new ScreenReport(
            Time.Frame, FindWindow(), main.IsBusy() || entry.Model!.previewCameraController.IsAnimating,
            [.. root.ShownTexts().Select(text => text.Text).Where(text => text.Any(char.IsLetterOrDigit))],
            request.Element is { } path ? Choose(root.FindShown(path)) : null,
            !main.Studio.Stage.IsBeingLoaded && entry.Model!.studio.stage?.currentVRM is { } avatar ? Describe(avatar) : null);
    }

    private static unsafe long FindWindow() => SDL_GetNumberProperty(
        SDL_GetWindowProperties(SDL_GL_GetCurrentWindow()), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);

    /// <summary>Of the cells of a list, some may lie outside of the window.</summary>
    private static ElementReport? Choose(List<UIRect> candidates)
    {
        var reports = candidates.ConvertAll(Describe);
        // A blocked candidate is still returned if there is no free one, so a failure can name its
        // obstacle; null means that none is shown.
        return reports.FindLast(report => report.Obstacle is null) ?? reports.LastOrDefault();
    }

    private static ElementReport Describe(UIRect element)
    {
        var middle = Vector2.Truncate(element.WorldArea.Center);
        // The interface counts y from the bottom and the pointer from the top: at a height of 680,
        // a middle at 100.7 becomes 100 and then 579.
        return new ElementReport((int)middle.X, Screen.Height - 1 - (int)middle.Y, ObstacleAt(middle, element.Owner));
    }

    private static AvatarReport Describe(SceneObject avatar) =>
        new(avatar.Transform.Position, avatar.GetComponentInParents<EmotionController>()?.ShownEmote);

    private static string? ObstacleAt(Vector2 point, SceneObject element)
    {
        if (!new Rect(Vector2.Zero, Screen.Size).Contains(point))
            return "it lies outside of the window";

        // Tests the same truncated point that will be clicked, not the whole area, so an element
        // covered only at its edge is free.
        var hit = HitTest.Topmost(point)?.Owner;
        var control = hit?.GetComponentInParents<Control>();
        if (hit is null)
            return "nothing takes clicks there";

        // A label lies within its button, beside the graphic that takes the click.
        if (!hit.IsWithin(element) && (control is null || control != element.GetComponentInParents<Control>()))
            return $"{hit.PathOfNames()} lies over it";

        // A hit within the element that belongs to no control counts as free.
        return control is { IsUsable: false } ? $"{control.Owner.PathOfNames()} is disabled" : null;
    }
}
