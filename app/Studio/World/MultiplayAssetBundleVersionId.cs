using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo;

/// <summary>Names the version of the worlds' content. Invitations carry it, since all players of a room must share it.</summary>
public sealed class MultiplayAssetBundleVersionId : DataAsset
{
    public const string Address = "worlds/version";

    [Setting]
    public string Id { get; init; } = "";
}
