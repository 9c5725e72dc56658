using Kelvo.Engine.Scenes;

namespace KelvoSDK;

/// <summary>Gives a component an object of its own in the main scene, which outlasts every other.</summary>
internal static class LastingObject
{
    public static T With<T>(string name, T component) where T : Component
    {
        var owner = new SceneObject(name);
        owner.MoveTo(Scene.Main);
        return owner.AddComponent(component);
    }
}
