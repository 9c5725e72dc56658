using Kelvo.Engine.Hosting;

namespace Kelvo.Main;

// The window as the pages see it, in canvas units from its lower left corner.
public sealed partial class MainViewModel
{
    private const string LandscapeWorld = "tolmenv";

    /// <summary>Set in every frame, and silent unless it has changed.</summary>
    public Rect SafeArea
    {
        get;
        set
        {
            if (AreClose(field.Min, value.Min) && AreClose(field.Size, value.Size))
                return;

            field = value;
            Studio.Stage.UpdateSafeArea();
            OnInsetsChanged(nameof(SafeArea), nameof(SafeAreaIsTall), nameof(SafeAreaIsWide));
        }
    }

    /// <inheritdoc cref="SafeArea"/>
    public Vector2 Size
    {
        get;
        set
        {
            if (AreClose(field, value))
                return;

            field = value;
            OnInsetsChanged(nameof(Size));
        }
    }

    /// <summary>Left, bottom, right and top.</summary>
    public Vector4 SafeAreaInsets => new(SafeArea.Min, SafeAreaMaxOffsetX, SafeAreaMaxOffsetY);

    public float SafeAreaMaxOffsetX => Size.X - SafeArea.Max.X;

    public float SafeAreaMaxOffsetY => Size.Y - SafeArea.Max.Y;

    public bool SafeAreaIsTall => SafeArea.Width < SafeArea.Height;

    public bool SafeAreaIsWide => !SafeAreaIsTall;

    /// <summary>Keeps the orientation as it is on the screens that would allow both.</summary>
    public bool RotationLockOverride
    {
        get;
        set
        {
            field = value;
            SetupAutorotateWithMode();
        }
    }

    public void SetupAutorotateWithMode() => Screen.AllowedOrientations = mode switch
    {
        _ when IsEditing => ScreenOrientation.Portrait,
        Mode.Stage when Studio.SelectedStageType?.Identifier == LandscapeWorld => ScreenOrientation.Landscape,
        _ => RotationLockOverride ? Screen.Orientation : ScreenOrientation.Any,
    };

    private static bool AreClose(Vector2 a, Vector2 b) => MathUtil.Approximately(a.X, b.X) && MathUtil.Approximately(a.Y, b.Y);

    private void OnInsetsChanged(params ReadOnlySpan<string> causes)
    {
        Camera.SetSafeAreaInsets(SafeAreaInsets);
        Announce(causes);
        Announce(nameof(SafeAreaInsets), nameof(SafeAreaMaxOffsetX), nameof(SafeAreaMaxOffsetY));
    }
}
