using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World;

/// <summary>
/// Lets what has no solid to stop the camera, such as a parasol or a tree's crown, dissolve where it would hide the user's
/// avatar from the camera that follows them, or is right before its lens. Where that camera looks through a wall from behind,
/// what hangs on the wall goes too. All others show everything.
/// </summary>
public sealed class ClearSight : Component, ISceneLoadReceiver, ILateUpdate
{
    public const string Keyword = "_GIVES_WAY";

    /// <summary>A ball of that radius round an avatar's middle holds their head and most of their legs.</summary>
    private const float Radius = 0.75f;

    /// <summary>The share of the way to an avatar, at its end, on which all is kept, such as the seat of one who sits.</summary>
    private const float LastStretch = 0.15f;

    /// <summary>The same in metres for one who stands, since a post right behind them hides as much as any.</summary>
    private const float Touching = 0.15f;

    /// <summary>How far what hangs on a wall, such as a shutter, reaches out from it.</summary>
    private static readonly Vector3 Hanging = new(0.4f);

    /// <summary>How long what a wall had hidden takes to return. All at once it would leap into the picture.</summary>
    private const float ReturnSeconds = 0.15f;

    private SceneController? sceneController;
    private Matrix4x4 wall = Matrix4x4.Identity;
    private float returned = 1;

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
        var lastStretch = LastStretch;
        if (sceneController is not null && IsFollowing(sceneController) && sceneController.CurrentVRM?.Transform is { } avatar)
        {
            var middle = avatar.TransformPoint(Vector3.UnitY * 0.9f);
            inSight = new Vector4(middle, Radius * avatar.WorldScale.Y);
            var eye = sceneController.CameraManager.MainCamera.Transform.Position;
            var between = WallBetween(middle, eye);
            wall = between ?? wall;
            returned = between is null ? MathF.Min(1, returned + Time.Delta / ReturnSeconds) : 0;
            if (sceneController.PlayerCore?.PlayerState != PlayerState.Chair)
                lastStretch = MathF.Min(LastStretch, Touching / Vector3.Distance(middle, eye));
        }

        foreach (var material in Materials)
        {
            material.SetFloat("_LastStretch", lastStretch);
            material.SetVector("_InSight", inSight);
            material.SetMatrix("_Wall", wall);
            material.SetFloat("_Returned", returned);
        }
    }

    /// <summary>The space in which the wall behind which the eye is, and what hangs on it, reaches from -1 to 1.</summary>
    private static Matrix4x4? WallBetween(Vector3 avatar, Vector3 eye)
    {
        var sight = new Ray(avatar, MathUtil.Normalize(eye - avatar));
        if (!PhysicsWorld.Raycast(sight, out var hit, Vector3.Distance(avatar, eye), Layers.Mask(StageLayers.Shell)))
            return null;

        var front = MathUtil.Inverse(MathUtil.Trs(hit.Point, MathUtil.LookRotation(hit.Normal, Vector3.UnitY), Vector3.One));
        var (min, max) = (-Hanging, Hanging);
        foreach (var corner in hit.Corners)
        {
            var point = Vector3.Transform(corner, front);
            min = Vector3.Min(min, point - Hanging);
            max = Vector3.Max(max, point + Hanging);
        }

        return front * Matrix4x4.CreateTranslation(-(min + max) / 2) * Matrix4x4.CreateScale(2 * Vector3.One / (max - min));
    }
}
