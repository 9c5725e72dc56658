namespace Kelvo.Engine.Files;

/// <summary>What one load from a bundle was for, and all engine objects that it has made.</summary>
internal sealed record LoadedAsset(object Asset, params EngineObject[] Made)
{
    /// <summary>What was made, and for a scene also the resources of each opening so far.</summary>
    public EngineObject[] Members() => [.. Made, .. (Asset as SceneAsset)?.Resources ?? []];
}
