using Kelvo.Engine.Scenes;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>An event whose effect a scene file can keep: it switches objects and components off and on.</summary>
public sealed class SceneEvent
{
    [Setting]
    public SceneObject?[] Shows { get; set; } = [];

    [Setting]
    public SceneObject?[] Hides { get; set; } = [];

    [Setting]
    public Component?[] Enables { get; set; } = [];

    [Setting]
    public Component?[] Disables { get; set; } = [];

    public void Invoke()
    {
        WorldAction.SetActive(Hides, false);
        WorldAction.SetActive(Shows, true);
        SetEnabled(Disables, false);
        SetEnabled(Enables, true);
    }

    private static void SetEnabled(Component?[] components, bool enabled)
    {
        foreach (var component in components)
            component.OrNull()?.Enabled = enabled;
    }
}
