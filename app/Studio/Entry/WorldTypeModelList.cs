using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;
using Kelvo.Main.Studio.StageType.WorldType;

namespace Kelvo.Main.World;

/// <summary>The worlds that the studio offers, in the order of their cards.</summary>
public sealed class WorldTypeModelList : DataAsset
{
    public const string Address = "worlds/list";

    [Setting]
    public WorldTypeModel[] List { get; init; } = [];
}
