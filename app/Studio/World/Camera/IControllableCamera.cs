namespace Kelvo.Studio.World.Camera;

public enum CameraMode
{
    ThirdPerson,

    /// <summary>No rig of a world serves this.</summary>
    FirstPerson,

    Photo,
}

/// <summary>A rig that moves a virtual camera by the user's gestures.</summary>
public interface IControllableCamera
{
    /// <summary>Reads the mode that the rig serves. Writing that mode activates the rig, and any other deactivates it.</summary>
    CameraMode Mode { get; set; }

    /// <summary>Called once for each world, before the first change of mode.</summary>
    void Initialize(SceneController sceneController);

    void Rotate(Vector2 input);

    void Zoom(float input);

    void Move(Vector2 input);
}
