using Kelvo.Engine.Files;
using Kelvo.Engine.Scenes;

namespace Kelvo.Main.Studio.StageType.WorldType;

/// <summary>What a world is called in one language.</summary>
public sealed class WorldTypeModelDisplayName
{
    [Setting]
    public required string language { get; init; }

    [Setting]
    public required string name { get; init; }
}

/// <summary>One world of the list: its card, and where its scene lies.</summary>
public sealed class WorldTypeModel
{
    [Setting]
    public Sprite? image { get; init; }

    [Setting]
    public WorldTypeModelDisplayName[] displayNameList { get; init; } = [];

    /// <summary>Links call the world by this name too.</summary>
    [Setting]
    public required string sceneName { get; init; }

    /// <summary>Goes with a shared photo; it begins with "#", or is empty.</summary>
    [Setting]
    public string shareHashTag { get; init; } = "";

    [Setting]
    public required string address { get; init; }

    private SharedAsset<string> Download => field ??= new(() => AddressLoader.DownloadDependencies(address));

    /// <summary>Falls back on the English name, then on any, then on the scene's.</summary>
    public string GetDisplayName(string language) =>
        NameIn(language) ?? NameIn(Texts.FallbackCrowdinLanguageCode) ?? displayNameList.FirstOrDefault()?.name ?? sceneName;

    /// <summary>Fetches what the scene needs, once, and keeps it at hand.</summary>
    public void DownloadScene(Action? onSuccess, Action<Exception>? onFail) =>
        Download.Load(_ => onSuccess?.Invoke(), onFail);

    public void ReleaseDownloadHandle() => Download.Unload();

    private string? NameIn(string language) => displayNameList.FirstOrDefault(entry => entry.language == language)?.name;
}
