/*
 * Clones a tree around one map from originals to copies. CopyStructure builds blank objects and
 * components and fills the map; CopySettings then sets their values through CopyValue, which looks
 * references up there and so needs the map complete. The root stays inactive until the end, which
 * keeps half-set components out of play.
 */
using System.Collections;

namespace Kelvo.Engine.Scenes;

/// <summary>Copies an object tree: first all objects and components, then their settings, and only then wakes the copy.</summary>
internal sealed class TreeCopier
{
    private readonly OrderedDictionary<EngineObject, EngineObject> copies = [];

    public static SceneObject Copy(SceneObject source, SceneObject? parent, (Vector3 Position, Quaternion Rotation)? pose)
    {
        if (!source.IsAlive)
            throw new InvalidOperationException($"{source} has been destroyed.");

        var copier = new TreeCopier();
        SceneObject root;
        try
        {
            root = copier.CopyStructure(source, null);
            foreach (var (original, copy) in copier.copies)
                copier.CopySettings(original, copy);

            // Joining the parent only now keeps a clone that goes inside its own source from being
            // walked as part of it.
            root.SetParent(parent);
        }
        catch
        {
            copier.copies.GetValueOrDefault(source)?.DestroyNow();
            throw;
        }

        // World values are converted through the parent, so this must follow SetParent.
        if (pose is { } placed)
            (root.Transform.Position, root.Transform.Rotation) = placed;

        root.IsActive = source.IsActive;
        return root;
    }

    private SceneObject CopyStructure(SceneObject source, SceneObject? parent)
    {
        // Children take their own flags at once, but the inactive root holds them all back.
        var copy = new SceneObject(source.Name, Blank(source.Transform), parent, active: parent is not null && source.IsActive)
        {
            Layer = source.Layer,
            Tag = source.Tag,
        };
        // Recorded before the children are built, so that Copy can destroy the partial tree if one
        // fails.
        copies[source] = copy;
        copies[source.Transform] = copy.Transform;
        foreach (var component in source.Components.Skip(1))
            copies[component] = copy.AddComponent(Blank(component));

        foreach (var child in source.Children)
            CopyStructure(child, copy);

        return copy;
    }

    private object CopySettings(object source, object copy)
    {
        foreach (var setting in Settings.Of(source.GetType()))
            setting.SetValue(copy, CopyValue(setting.GetValue(source)));

        return copy;
    }

    private object? CopyValue(object? value)
    {
        switch (value)
        {
            case null:
                return null;
            case EngineObject reference:
                // A reference to a copied child becomes that child's copy; one to an object
                // outside the tree stays as it is.
                return copies.TryGetValue(reference, out var copy) ? copy : reference;
            case Array array:
                var elements = (Array)array.Clone();
                for (var i = 0; i < elements.Length; i++)
                    elements.SetValue(CopyValue(array.GetValue(i)), i);

                return elements;
            case IList list when value.GetType().IsGenericType && value.GetType().GetGenericTypeDefinition() == typeof(List<>):
                var items = Blank(list);
                foreach (var item in list)
                    items.Add(CopyValue(item));

                return items;
            default:
                // An object with marked properties is copied in depth; a number, a string or an
                // unmarked object is passed on unchanged.
                return Settings.Of(value.GetType()).Count > 0 ? CopySettings(value, Blank(value)) : value;
        }
    }

    private static T Blank<T>(T like) where T : class => (T)Activator.CreateInstance(like.GetType(), nonPublic: true)!;
}
