using Kelvo.Engine.Cameras;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Physics;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;
using Kelvo.Studio.World.Camera;

namespace Kelvo.Studio.World;

/// <summary>
/// Lets what has no solid to stop the camera, such as a parasol or a tree's crown, dissolve where it would hide the user's
/// avatar from their own camera, or is right before its lens. Where that camera looks through a wall from behind, what hangs on
/// the wall goes too. The camera of a place shows everything.
/// </summary>
public sealed class ClearSight : Component, ISceneLoadReceiver, ILateUpdate
{
    public const string Keyword = "_GIVES_WAY";

    /// <summary>
    /// How far around the upper half of an avatar nothing may hide it, up to their height or this. What hides the legs only, such
    /// as a table, would show a hole without need.
    /// </summary>
    private const float Radius = 0.75f, LeastHeight = 1.6f;

    /// <summary>
    /// Up to where nothing is left before the lens, in metres; at twice that all is there. It grows with the distance of the
    /// avatar, or what is beside them would go too. In a photo it stays where it began as the user moves the camera forward,
    /// who may be after just what is near.
    /// </summary>
    private const float LeastRoom = 0.5f, MostRoom = 1, LeastRoomInPhoto = 0.25f;

    /// <summary>The share of the way to an avatar, at its end, on which all is kept, such as the seat of one who sits.</summary>
    private const float LastStretch = 0.15f;

    /// <summary>The same in metres for one who stands, since a post right behind them hides as much as any.</summary>
    private const float Touching = 0.1f;

    /// <summary>How much higher than the avatar's feet the ground may be, such as a rug's edge.</summary>
    private const float Unevenness = 0.04f;

    /// <summary>How far what hangs on a wall, such as a shutter, reaches out from it.</summary>
    private static readonly Vector3 Hanging = new(0.4f);

    /// <summary>How long what a wall had hidden takes to return. All at once it would leap into the picture.</summary>
    private const float ReturnSeconds = 0.15f;

    private readonly HashSet<RenderMaterial> materials = [];

    private SceneController? sceneController;
    private Matrix4x4 wall = Matrix4x4.Identity;
    private float returned = 1;

    /// <summary>
    /// Of their materials, those with the <see cref="Keyword"/> give way, also copies that a renderer has made of them by then,
    /// as that of flowing water does.
    /// </summary>
    [Setting]
    public Renderer[] Renderers { get; set; } = [];

    public void SceneLoadCompleted(SceneController sceneController) => this.sceneController = sceneController;

    /// <summary>Whether the user sees through the camera behind their avatar, not through that of a place or a photo.</summary>
    internal static bool IsFollowing(SceneController sceneController) =>
        Live(sceneController.CameraManager) == sceneController.CameraManager.ThirdPersonCamera.VirtualCamera;

    private static VirtualCamera? Live(CameraManager manager) => manager.MainCamera.Owner.GetComponent<CameraBrain>()?.Live;

    void ILateUpdate.LateUpdate()
    {
        FindMaterials();
        if (sceneController is not { CameraManager: var cameras, CurrentVRM.Transform: var avatar, PlayerCore: { } player }
            || Live(cameras) is not { } lens || !lens.Owner.IsWithin(cameras.Owner))
        {
            foreach (var material in materials)
                material.SetVector("_InSight", Vector4.Zero);

            return;
        }

        var height = player.Owner.GetComponent<CapsuleCollider>()!.Height;
        var upperHalf = MathF.Max(LeastHeight, height) - height / 2;
        var middle = avatar.Position + Vector3.UnitY * (height + upperHalf) / 2;
        var eye = cameras.MainCamera.Transform.Position;
        var distance = Vector3.Distance(middle, eye);
        var lastStretch = player.PlayerState == PlayerState.Chair ? LastStretch : MathF.Min(LastStretch, Touching / distance);
        var room = Math.Clamp(distance / 3, LeastRoom, MostRoom);
        if (!IsFollowing(sceneController))
        {
            var advance = Vector3.Dot(lens.Transform.LocalPosition, lens.Transform.Forward);
            room = Math.Clamp(room - advance, LeastRoomInPhoto, room);
        }

        var between = WallBetween(middle, eye);
        wall = between ?? wall;
        returned = between is null ? MathF.Min(1, returned + Time.Delta / ReturnSeconds) : 0;
        foreach (var material in materials)
        {
            material.SetVector("_InSight", new Vector4(middle, Radius));
            material.SetFloat("_UpperHalf", upperHalf);
            material.SetFloat("_Feet", avatar.Position.Y + Unevenness);
            material.SetFloat("_Room", room);
            material.SetFloat("_LastStretch", lastStretch);
            material.SetMatrix("_Wall", wall);
            material.SetFloat("_Returned", returned);
        }
    }

    private void FindMaterials()
    {
        materials.Clear();
        foreach (var renderer in Renderers)
        {
            foreach (var material in renderer.Materials)
            {
                if (material?.HasKeyword(Keyword) is true)
                    materials.Add(material);
            }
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
