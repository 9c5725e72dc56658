namespace Kelvo.Main.Studio.StageType.WorldType;

/// <summary>A stage that is a world to walk in.</summary>
public abstract class WorldTypeViewModel(Resources resources, string sceneName) : StageTypeViewModel(resources)
{
    public string SceneName { get; } = sceneName;

    public sealed override string Identifier => SceneName;
}
