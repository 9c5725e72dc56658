using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Keeps a sign out of the view of whoever walks past: it never looks larger than from a few metres away.</summary>
public sealed class SmallFromNear : Component, ISceneLoadReceiver, ILateUpdate
{
    /// <summary>From here on the sign has its full size.</summary>
    private const float Distance = 3.5f;

    private SceneTransform? camera;

    public void SceneLoadCompleted(SceneController sceneController) =>
        camera = sceneController.CameraManager.MainCamera.Transform;

    void ILateUpdate.LateUpdate()
    {
        if (camera is { Owner.IsAlive: true })
            Transform.LocalScale = new Vector3(MathF.Min(Vector3.Distance(camera.Position, Transform.Position) / Distance, 1));
    }
}
