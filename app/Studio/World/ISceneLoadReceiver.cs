namespace Kelvo.Studio.World;

/// <summary>A component of a world that needs the world's controller.</summary>
public interface ISceneLoadReceiver
{
    /// <summary>Called once, after the player has been set up.</summary>
    void SceneLoadCompleted(SceneController sceneController);
}
