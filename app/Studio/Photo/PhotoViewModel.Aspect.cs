namespace Kelvo.Main.Studio.Stage;

// The photo's shape, and the black bars that cover the rest of the window.
public sealed partial class PhotoViewModel
{
    private static readonly AspectParameter[] AspectParameters =
    [
        new(0, "Full", default),
        new(1.77f, "16:9", new(1920, 1080)),
        new(1.5f, "3:2", new(1920, 1280)),
        new(1.33f, "4:3", new(1920, 1440)),
        new(1, "1:1", new(1920, 1920)),
    ];

    private AspectRatio aspectIndex;

    /// <summary>The shape of a photo; only <see cref="Full"/> follows the window.</summary>
    public enum AspectRatio
    {
        Full,
        Wide,
        Film,
        Standard,
        Square,
    }

    public string AspectParameterLabel => Preset.label;

    /// <summary>Its x is the share of the window's width that each of the left and right bars covers.</summary>
    public Vector3 BlackBarWidthScale => new(BarShare(PhotoAspect, WindowAspect), 1, 1);

    /// <summary>Its y is the share of the window's height that each of the upper and lower bars covers.</summary>
    public Vector3 BlackBarHeightScale => new(1, BarShare(WindowAspect, PhotoAspect), 1);

    private AspectParameter Preset => AspectParameters[(int)aspectIndex];

    private Vector2Int WindowPixels => new((int)MathF.Round(Stage.LastWindowSize.X), (int)MathF.Round(Stage.LastWindowSize.Y));

    private float WindowAspect => Stage.WindowAspect;

    /// <summary>The window decides and not the safe area, which may be a band across it: the file has the bars' shape.</summary>
    private bool IsUpright => Stage.LastWindowSize.Y > Stage.LastWindowSize.X;

    private float PhotoAspect => aspectIndex == AspectRatio.Full ? WindowAspect : IsUpright ? 1 / Preset.aspect : Preset.aspect;

    private Vector2Int CaptureSize => aspectIndex == AspectRatio.Full ? WindowPixels
        : IsUpright ? new(Preset.captureResolution.Y, Preset.captureResolution.X)
        : Preset.captureResolution;

    public void ChangeAspectParameter(AspectRatio aspect)
    {
        aspectIndex = aspect;
        ApplyAspect();
        OnPropertyChanged(nameof(AspectParameterLabel));
    }

    public void NextAspectParameter() => ChangeAspectParameter((AspectRatio)(((int)aspectIndex + 1) % AspectParameters.Length));

    public void UpdateLastWindowSize()
    {
        // The camera is about to get an empty texture.
        ResumeView();
        DrawerContent?.AnchoredPosition = Vector2.Zero;
        ApplyAspect();
    }

    private static float BarShare(float inner, float outer) => inner < outer ? (1 - inner / outer) / 2 : 0;

    private void ApplyAspect()
    {
        ProfileManager?.Aspect = PhotoAspect;
        Announce(nameof(BlackBarWidthScale), nameof(BlackBarHeightScale));
    }
}
