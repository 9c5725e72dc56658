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
    private LoadHandle<string>? handle;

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

    /// <summary>Falls back on the English name, then on any, then on the scene's.</summary>
    public string GetDisplayName(string language) =>
        NameIn(language) ?? NameIn(Texts.FallbackCrowdinLanguageCode) ?? displayNameList.FirstOrDefault()?.name ?? sceneName;

    /// <summary>Fetches what the scene needs, once, and keeps it at hand.</summary>
    public void DownloadScene(Action? onSuccess, Action<Exception>? onFail)
    {
        if (handle is not { IsValid: true, Status: not LoadStatus.Failed })
            handle = AddressLoader.DownloadDependencies(address);

        handle.OnCompleted(outcome =>
        {
            if (outcome.Exception is { } error)
                onFail?.Invoke(error);
            else
                onSuccess?.Invoke();
        });
    }

    public void ReleaseDownloadHandle() => handle?.Release();

    private string? NameIn(string language) => displayNameList.FirstOrDefault(entry => entry.language == language)?.name;
}
