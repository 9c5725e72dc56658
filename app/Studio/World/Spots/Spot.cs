using Kelvo.Engine.Hosting;

namespace Kelvo.Studio.World;

/// <summary>A trigger volume for which the stage shows something on the screen, beside a point of the world.</summary>
public abstract class Spot : PlayerTrigger, ISceneLoadReceiver
{
    internal static readonly Vector2 OffScreen = new(-100_000);

    /// <summary>Null until the world has been set up, and once it has been left.</summary>
    protected SceneController? SceneController { get => field.OrNull(); private set; }

    protected virtual Vector3 DisplayPosition => Transform.Position;

    public virtual void SceneLoadCompleted(SceneController sceneController)
    {
        SceneController = sceneController;
        RequiredSettings.Report(this);
    }

    /// <summary>Where the spot's marker or card belongs, in pixels of the screen.</summary>
    public Vector2 GetScreenPoint() =>
        SceneController?.CameraManager.MainCamera is { } camera ? ScreenPointOf(camera, DisplayPosition) : OffScreen;

    /// <summary>The camera's target may be smaller than the screen. What is behind the camera would be seen mirrored.</summary>
    internal static Vector2 ScreenPointOf(Engine.Drawing.Camera camera, Vector3 position)
    {
        var pixel = camera.WorldToScreen(position);
        if (camera.Target is not { } target || !(pixel.Z > 0) || !MathUtil.IsFinite(pixel))
            return OffScreen;

        return pixel.AsVector2() * ((float)(Screen.Width + Screen.Height) / (target.Width + target.Height));
    }
}
