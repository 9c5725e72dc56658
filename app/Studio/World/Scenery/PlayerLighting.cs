using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World;

/// <summary>Tells a world's <see cref="SpotLighting"/>s, also the hidden ones, to light the user's own avatar.</summary>
public sealed class PlayerLighting : Component, ISceneLoadReceiver
{
    [Setting]
    public SpotLighting[] Lights { get; set; } = [];

    public void SceneLoadCompleted(SceneController sceneController) =>
        sceneController.WorldEvents.OnInstantiateVRM.AddListener(Follow);

    private void Follow(SceneObject avatar)
    {
        foreach (var light in Lights)
            light.Subject = avatar;
    }
}
