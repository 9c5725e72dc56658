using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>
/// Lets what has no solid to stop the camera, such as a parasol or a tree's crown, dissolve where it would hide the user's
/// avatar from the camera that follows them. Where that camera looks through a wall from behind, what hangs on the wall goes too.
/// All others show everything.
/// </summary>
public sealed class ClearSight : Component, ISceneLoadReceiver, ILateUpdate
{
    public const string Keyword = "_GIVES_WAY";

    /// <summary>A ball of that radius round an avatar's middle holds their head and most of their legs.</summary>
    private const float Radius = 0.75f;

    private SceneController? sceneController;

    /// <summary>Those with the <see cref="Keyword"/>.</summary>
    [Setting]
    public RenderMaterial[] Materials { get; set; } = [];

    public void SceneLoadCompleted(SceneController sceneController) => this.sceneController = sceneController;

    /// <summary>Whether the user sees through the camera behind their avatar, not through that of a place or a photo.</summary>
    internal static bool IsFollowing(SceneController sceneController) =>
        sceneController.CameraManager is { MainCamera: var camera, ThirdPersonCamera: var rig }
        && camera.Owner.GetComponent<CameraBrain>()?.Live == rig.VirtualCamera;

    void ILateUpdate.LateUpdate()
    {
        var inSight = Vector4.Zero;
        var wall = Vector4.UnitW;
        if (sceneController is not null && IsFollowing(sceneController) && sceneController.CurrentVRM?.Transform is { } avatar)
        {
            var middle = avatar.TransformPoint(Vector3.UnitY * 0.9f);
            inSight = new Vector4(middle, Radius * avatar.WorldScale.Y);
            wall = WallBetween(middle, sceneController.CameraManager.MainCamera.Transform.Position);
        }

        foreach (var material in Materials)
        {
            material.SetVector("_InSight", inSight);
            material.SetVector("_Wall", wall);
        }
    }

    /// <summary>The plane of the wall behind which the eye is, with its normal towards the avatar.</summary>
    private static Vector4 WallBetween(Vector3 avatar, Vector3 eye)
    {
        var sight = new Ray(avatar, MathUtil.Normalize(eye - avatar));
        return PhysicsWorld.Raycast(sight, out var hit, Vector3.Distance(avatar, eye), Layers.Mask(StageLayers.Shell))
            ? new Vector4(hit.Normal, -Vector3.Dot(hit.Normal, hit.Point))
            : Vector4.UnitW;
    }
}
