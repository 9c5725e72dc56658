/*
 * Places copies of objects under a parent with a neutral local transform, and clears or swaps a
 * parent's children.
 */
namespace KelvoSDK.Example;

/// <summary>Fills scene objects with children, and empties them.</summary>
public static class ComponentUtil
{
    public static void Normalize(SceneTransform t)
    {
        t.LocalPosition = Vector3.Zero;
        t.LocalEulerAngles = Vector3.Zero;
        t.LocalScale = Vector3.One;
    }

    public static SceneObject InstantiateTo(SceneObject parent, SceneObject go)
    {
        var clone = go.Clone(parent);
        // The copy drops its own offset, rotation and scale, so it sits at the parent's origin.
        Normalize(clone.Transform);
        return clone;
    }

    public static T InstantiateTo<T>(SceneObject parent, SceneObject go) where T : class =>
        InstantiateTo(parent, go).GetComponent<T>() ?? throw new ArgumentException($"{go} has no {typeof(T).Name}.", nameof(go));

    public static void DeleteAllChildren(SceneObject parent)
    {
        // The loop walks a copy of the list, because detaching a child may change the list itself.
        foreach (var child in parent.Children.ToList())
        {
            child.SetParent(null);
            child.Destroy();
        }
    }

    /// <summary>A model that arrives after the parent's scene has been left is destroyed instead.</summary>
    public static void ReplaceChildren(SceneObject parent, SceneObject model)
    {
        // The old children go even when the parent is no longer alive.
        DeleteAllChildren(parent);
        if (parent.IsAlive)
            model.SetParent(parent);
        else
            model.Destroy();
    }
}
