using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Hosting;

[Flags]
public enum ScreenOrientation
{
    Portrait = 1,
    Landscape = 2,
    Any = Portrait | Landscape,
}

/// <summary>The window's inside, described as a phone would describe its screen. Pixels count from the bottom left.</summary>
public static class Screen
{
    private const float ShortSideUnits = 190;
    private const float LongSideUnits = 340;
    private const float MostPixelsPerUnit = 3;
    private const float WidestColumn = 0.62f;
    private const float UnitsPerInch = 72;

    static Screen() => Reset();

    public static int Width { get; private set; }

    public static int Height { get; private set; }

    public static Vector2 Size => new(Width, Height);

    /// <summary>How much the user's desktop enlarges everything.</summary>
    public static float DisplayScale { get; private set; }

    public static bool HasFocus { get; private set; }

    /// <summary>What the page or stage can be laid out in. The window itself is never turned or resized.</summary>
    public static ScreenOrientation AllowedOrientations { get; set; }

    /// <summary>Samples a pixel for the cameras that allow it, on the screen and in textures; 0 or 1 is none.</summary>
    public static int AntiAliasing { get; set; }

    /// <summary>The most frames a second that the window draws; 0 leaves it to the display.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>The only one that is allowed, or else the window's own shape.</summary>
    public static ScreenOrientation Orientation =>
        AllowedOrientations is ScreenOrientation.Portrait or ScreenOrientation.Landscape
            ? AllowedOrientations
            : Width > Height ? ScreenOrientation.Landscape : ScreenOrientation.Portrait;

    /// <summary>
    /// Pixels for each unit of the interface: a phone's layout always fits, and a large window gives more room.
    /// </summary>
    public static float PixelsPerUnit
    {
        get
        {
            var (across, along) = AllowedOrientations == ScreenOrientation.Landscape ? (Height, Width) : (Width, Height);
            return MathF.Min(MathF.Min(across / ShortSideUnits, along / LongSideUnits), MostPixelsPerUnit * DisplayScale);
        }
    }

    /// <summary>Dots per inch, such that a unit of the interface is a point.</summary>
    public static float Density => PixelsPerUnit * UnitsPerInch;

    /// <summary>Where controls belong, in whole pixels: a centred column or band where only one orientation is allowed.</summary>
    public static Rect SafeArea
    {
        get
        {
            var size = AllowedOrientations switch
            {
                ScreenOrientation.Portrait => new Vector2(MathF.Min(Width, MathF.Floor(Height * WidestColumn)), Height),
                ScreenOrientation.Landscape => new Vector2(Width, MathF.Min(Height, MathF.Floor(Width * WidestColumn))),
                _ => Size,
            };
            return new Rect(Vector2.Truncate((Size - size) / 2), size);
        }
    }

    internal static void Resize(int width, int height, float displayScale)
    {
        Width = Math.Max(width, 1);
        Height = Math.Max(height, 1);
        DisplayScale = displayScale > 0 ? displayScale : 1;
    }

    internal static void SetFocus(bool hasFocus)
    {
        if (HasFocus == hasFocus)
            return;

        HasFocus = hasFocus;
        Scene.AnnounceFocus(hasFocus);
    }

    internal static void Reset()
    {
        Resize(380, 680, 1);
        HasFocus = true;
        AllowedOrientations = ScreenOrientation.Any;
        AntiAliasing = 4;
        TargetFrameRate = 60;
    }
}
