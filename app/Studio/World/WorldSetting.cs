using System.Diagnostics.CodeAnalysis;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.World.Camera;
using Kelvo.Studio.World.TimeLine;

namespace Kelvo.Studio.World;

/// <summary>
/// What a world sets for its visitors and their camera. It lies on the root <see cref="ObjectName"/> of the world's scene, whose
/// pose is where one arrives.
/// </summary>
public sealed class WorldSetting : Component
{
    public const string ObjectName = "WorldSetting";

    /// <summary>Where the pivot of the third-person rig starts; unless it is set, where the player does.</summary>
    [Setting]
    [AllowNull]
    public SceneTransform InitialCameraTransForm { get => field.OrNull() ?? Transform; set; }

    [Setting]
    public float InitialFieldOfView { get; set; } = 47.2f;

    [Setting]
    public float NearClip { get; set; } = 0.1f;

    [Setting]
    public float FarClip { get; set; } = 1000;

    [Setting]
    public LookTarget? LookTarget { get; set; }

    [Setting]
    public WallClip? WallClip { get; set; }

    [Setting]
    public Zoom? Zoom { get; set; }

    /// <summary>Where the second, third and fourth member of a room arrive, so that nobody appears inside another.</summary>
    [Setting]
    public Vector3[] GuestSpawnPoints { get; set; } = [];

    /// <summary>The way each of them looks, in degrees; who has none looks as the first member does.</summary>
    [Setting]
    public float[] GuestYaws { get; set; } = [];

    /// <summary>A player who falls below this height is brought back to the spawn point.</summary>
    [Setting]
    public float FallHeight { get; set; } = -100;

    public Vector3 CharacterSpawnPoint => Transform.Position;

    public Quaternion InitialCharacterRotation => Transform.Rotation;

    /// <summary>Where somebody arrives who finds <paramref name="others"/> in the room.</summary>
    public Vector3 SpawnPointAfter(int others) =>
        others > 0 && others <= GuestSpawnPoints.Length ? GuestSpawnPoints[others - 1] : CharacterSpawnPoint;

    /// <summary>The yaw of a guest who finds <paramref name="others"/> in the room, if they have one of their own.</summary>
    public float? GuestYawAfter(int others) => others > 0 && others <= GuestYaws.Length ? GuestYaws[others - 1] : null;

    public void InitializeEntranceMovie(SceneController sceneController, SceneObject mainCamera, SceneObject virtualCamera) =>
        Owner.GetComponent<EntranceMovieManager>()?.Initialize(sceneController, mainCamera, virtualCamera);
}
