using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.Common;

/// <summary>The templates that all worlds share.</summary>
public sealed class WorldCommon : DataAsset
{
    public const string Address = "worlds/common";

    /// <summary>Carries the <see cref="SceneController"/> and the cameras.</summary>
    [Setting]
    public required SceneObject SceneRoot { get; init; }

    [Setting]
    public required SceneObject SinglePlayModePlayer { get; init; }

    [Setting]
    public required SceneObject MultiPlayModePlayer { get; init; }
}
