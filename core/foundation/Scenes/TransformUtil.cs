using Kelvo.Engine;
using Kelvo.Engine.Scenes;

namespace KelvoCore.Common.Engine;

/// <summary>Finds and clears parts of a built avatar's scene tree.</summary>
public static class TransformUtil
{
    /// <summary>The first object of that name, depth first and beginning with <paramref name="t"/> itself.</summary>
    public static SceneObject? FindRecursive(SceneObject? t, string? name) =>
        t.Exists() && name is not null ? t.FindDescendant(name) : null;

    /// <summary>Leaves the object nothing but its transform.</summary>
    public static void DestroyImmediateAllComponents(SceneObject t)
    {
        foreach (var component in t.Components.Where(component => component is not SceneTransform).ToList())
            component.DestroyNow();
    }

    public static void DestroyImmediateAllChildren(SceneObject t, Func<SceneObject, bool> predicate)
    {
        foreach (var child in t.Children.Where(predicate).ToList())
            child.DestroyNow();
    }
}
