using System.Collections.Immutable;
using Kelvo.Engine.Files;
using Kelvo.Engine.PostProcessing;
using Kelvo.Main.Studio.Logo;
using Kelvo.Main.Studio.Stage;
using Kelvo.Main.Studio.StageType.WorldType;
using Kelvo.Main.World;
using Kelvo.Studio.AR;
using Kelvo.Studio.Player;
using Kelvo.Studio.PostProcessing;
using Kelvo.Studio.World.Common;
using Kelvo.Studio.World.Network;

namespace Kelvo.Main.Studio;

/// <summary>
/// What every stage needs, and the stage that the user is on. No load calls back inside its call, shows anything or retries.
/// </summary>
public sealed class StudioModel
{
    public required ARManager arManager;

    public readonly Tutorial.TutorialModel tutorial = new();

    /// <summary>The signed-in account's; each login replaces it.</summary>
    public WorldCommonModel worldCommon = new();

    public IStageModel? stage;

    private readonly SharedAsset<MultiplayAssetBundleVersionId> versionId = new(MultiplayAssetBundleVersionId.Address);
    private readonly SharedAsset<WorldCommon> common = new(WorldCommon.Address);
    private readonly SharedAsset<WorldTypeModelList> worlds = new(WorldTypeModelList.Address);
    private readonly SharedAsset<LogoModelList> logos = new(LogoModelList.Address);
    private readonly SharedAsset<FilterList> filterList = new(FilterList.Address);
    private LoadHandle<AnimationData>? animations;

    /// <summary>The photo filters. An entry loads them before its stage is made.</summary>
    public PostProcessProfile[] filters => filterList.Value?.Filters ?? [];

    public AnimationData? AnimationData { get; set; }

    public WorldCommon? WorldCommon => common.Value;

    public ImmutableArray<WorldTypeModel> WorldTypes => [.. worlds.Value?.List ?? []];

    public ImmutableArray<LogoModel> Logos => [.. logos.Value?.Logos ?? []];

    public void LoadWorldCommon(Action<WorldCommon>? onCompleted, Action<Exception>? onFailed) =>
        common.Load(onCompleted, onFailed);

    public void LoadWorlds(Action<ImmutableArray<WorldTypeModel>>? onCompleted, Action<Exception>? onFailed) =>
        worlds.Load(list => onCompleted?.Invoke([.. list.List]), onFailed);

    public void LoadLogos(Action<ImmutableArray<LogoModel>>? onCompleted, Action<Exception>? onFailed) =>
        logos.Load(list => onCompleted?.Invoke([.. list.Logos]), onFailed);

    public void LoadFilters(Action<PostProcessProfile[]>? onCompleted, Action<Exception>? onFailed) =>
        filterList.Load(list => onCompleted?.Invoke(list.Filters), onFailed);

    /// <summary>Delivers the version of the worlds' content, which all players of a room must share.</summary>
    public void LoadMultiplayVersionId(Action<string>? onCompleted, Action<Exception>? onFailed) =>
        versionId.Load(version => onCompleted?.Invoke(version.Id), onFailed);

    /// <summary>Every call starts a load of its own, whose result takes the place of the one before.</summary>
    public void LoadAnimationData(Action<AnimationData>? onCompleted, Action<Exception>? onFailed)
    {
        var handle = AddressLoader.LoadAsset<AnimationData>(AnimationData.Address);
        handle.OnCompleted(outcome =>
        {
            if (outcome.Exception is { } error)
            {
                onFailed?.Invoke(error);
                handle.Release();
                return;
            }

            UnloadAnimations();
            animations = handle;
            AnimationData = outcome.Result!;
            onCompleted?.Invoke(AnimationData);
        });
    }

    public void GetWorldShareUriString(
        WorldTypeModel worldType, string regionCode, string roomId, string roomVersion,
        Action<string>? onCompleted, Action<Exception>? onFailed) => LoadMultiplayVersionId(
        id => onCompleted?.Invoke(new ShareUri(worldType.sceneName, regionCode, roomId, roomVersion, id).ShareUriString),
        onFailed);

    public void UnloadWorldCommon() => common.Unload();

    public void UnloadWorlds() => worlds.Unload();

    public void UnloadLogos() => logos.Unload();

    public void UnloadAnimations()
    {
        AnimationData = null;
        animations?.Release();
    }
}
