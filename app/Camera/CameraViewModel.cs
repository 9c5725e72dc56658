namespace Kelvo.Main;

/// <summary>
/// Fits the preview camera's orbit to the model area, the upper part of the screen that no panel covers, and moves it by
/// gestures. Heights are canvas units.
/// </summary>
public sealed class CameraViewModel(Resources resources, PreviewCameraController previewCameraController, Scissor? scissor)
    : ViewModel(resources)
{
    /// <summary>The field of view that the camera must have for its point to show in the middle of the model area.</summary>
    public const float Fov = 30;

    private const float LayoutGlideSeconds = 0.3f;
    private const float DegreesPerPixel = 0.3f;
    private const float DistanceSharePerPixel = 0.001f;

    private float screenHeight, modelAreaHeight, safeAreaInsetTop, tilt;

    /// <summary>Whether gestures had moved the camera before a new layout aimed it.</summary>
    private bool wasMovedByHand;

    /// <summary>Whether gestures have moved it since it was last sent somewhere.</summary>
    public bool IsMovedByHand => wasMovedByHand || previewCameraController.HasStrayed;

    private float DistanceScale => screenHeight / modelAreaHeight;

    public void MoveWithAnimationTo(Vector3 lookAt, float distance, float altitude, float azimuth, float duration)
    {
        wasMovedByHand = false;
        previewCameraController.MoveWithAnimationTo(lookAt, distance, DistanceScale, altitude, azimuth, tilt, duration);
    }

    public void MoveImmediatelyTo(Vector3 lookAt, float distance, float altitude, float azimuth)
    {
        wasMovedByHand = false;
        previewCameraController.MoveImmediatelyTo(lookAt, distance, DistanceScale, altitude, azimuth, tilt);
    }

    public void HandlePinch(float pinch) => previewCameraController.MultiplyToDistance(1 + pinch, force: false);

    public void HandlePan(Vector2 delta) =>
        previewCameraController.AddToLookAtScaled(new Vector3(0, -DistanceSharePerPixel * delta.Y, 0), force: false);

    public void HandleDelta(Vector2 delta) => previewCameraController.AddToAzimuth(DegreesPerPixel * delta.X, force: false);

    public void SetScreenHeight(float height)
    {
        screenHeight = height;
        FollowLayout();
    }

    public void SetModelAreaHeight(float height)
    {
        modelAreaHeight = height;
        FollowLayout();
    }

    /// <param name="insets">Left, bottom, right and top.</param>
    public void SetSafeAreaInsets(Vector4 insets)
    {
        safeAreaInsetTop = insets.W;
        FollowLayout();
    }

    private void FollowLayout()
    {
        if (screenHeight > 0 && modelAreaHeight > 0)
            Aim();

        var share = screenHeight > 0 ? MathUtil.Clamp01((modelAreaHeight + safeAreaInsetTop) / screenHeight) : 1;
        scissor?.Rect = new Rect(0, 1 - share, 1, share);
    }

    private void Aim()
    {
        var slope = (1 - modelAreaHeight / screenHeight) * MathF.Tan(Fov / 2 * MathUtil.DegreesToRadians);
        tilt = MathF.Atan(slope) * MathUtil.RadiansToDegrees;

        var camera = previewCameraController;
        var (lookAt, distance, angles) = camera.IsAnimating
            ? (camera.LookAtGoal, camera.DistanceGoal, MathUtil.ToEuler(camera.DirectionGoal))
            : (camera.CurrentLookAt, camera.CurrentDistance, new Vector3(camera.CurrentAltitude, camera.CurrentAzimuth, 0));
        wasMovedByHand = IsMovedByHand;
        camera.MoveWithAnimationTo(lookAt, distance, DistanceScale, angles.X, angles.Y, tilt, LayoutGlideSeconds);
    }
}
