using System.Text.Json;

namespace Kelvo.Tests;

/// <summary>What a test asks the program: about an element, if it names one, and for a picture, if it names a file.</summary>
/// <param name="Hangs">Whether the program's main thread hangs for ever after that.</param>
internal sealed record ScreenRequest(string? Element = null, string? PictureFile = null, bool Hangs = false);

/// <summary>What the window shows after a certain frame.</summary>
/// <param name="Window">What X11 calls the window; 0 under Wayland.</param>
/// <param name="IsBusy">Whether a character is being loaded or built, or the camera still moves to it.</param>
/// <param name="Element">The element that was asked for; null while it is not shown.</param>
/// <param name="Avatar">The user's own, once it stands on a stage.</param>
internal sealed record ScreenReport(
    long Frame, long Window, bool IsBusy, string[] Texts, ElementReport? Element, AvatarReport? Avatar)
{
    public static readonly JsonSerializerOptions Json = new() { IncludeFields = true };
}

/// <summary>An element's middle in pixels from the window's upper left corner, and what keeps a click there from it.</summary>
internal sealed record ElementReport(int X, int Y, string? Obstacle);

/// <param name="Emote">The emote or pose that is seen.</param>
internal sealed record AvatarReport(Vector3 Position, string? Emote);
