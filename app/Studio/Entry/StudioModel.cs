using Kelvo.Engine.Hosting;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType;
using Kelvo.Main.World;

namespace Kelvo.Main.Studio;

/// <summary>What the studio offers, and the stage that the user is on.</summary>
public sealed class StudioModel
{
    /// <summary>Delivers the stages that can be entered, in a later frame. The program has none of its own yet.</summary>
    public Action<Action<IReadOnlyList<StageTypeViewModel>>, Action<Exception>> loadStageTypes =
        static (onLoaded, _) => MainThread.Post(() => onLoaded([]));

    /// <summary>The version of the worlds' content, which all players of a room must share; it comes with the stages.</summary>
    public string? multiplayAssetBundleVersionId;

    /// <summary>The signed-in account's; each login replaces it.</summary>
    public WorldCommonModel worldCommon = new();

    public StageModel? stage;
}
