namespace Kelvo.Engine.Scenes;

// Finding objects and components. Names are compared exactly; what is missing is null.
public sealed partial class SceneObject
{
    /// <summary>Whether this is <paramref name="ancestor"/> or lies below it.</summary>
    public bool IsWithin(SceneObject ancestor) => this == ancestor || (Parent?.IsWithin(ancestor) ?? false);

    /// <summary>The first direct child of that name.</summary>
    public SceneObject? FindChild(string name)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
                return child;
        }

        return null;
    }

    /// <summary>Follows a path of child names such as "Body/Head"; the empty path is the object itself.</summary>
    public SceneObject? FindPath(string path)
    {
        var found = this;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
            found = found?.FindChild(name);

        return found;
    }

    /// <summary>The path that <see cref="FindPath"/> takes from <paramref name="ancestor"/> to this object.</summary>
    public string PathFrom(SceneObject? ancestor) =>
        this == ancestor ? "" : Parent is null || Parent == ancestor ? Name : $"{Parent.PathFrom(ancestor)}/{Name}";

    /// <summary>The first object of that name, depth first, beginning with this one.</summary>
    public SceneObject? FindDescendant(string name)
    {
        if (Name == name)
            return this;

        foreach (var child in children)
        {
            if (child.FindDescendant(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>This object and all below it, each parent before its children, inactive ones included.</summary>
    public List<SceneObject> SelfAndDescendants()
    {
        var all = new List<SceneObject>();
        Collect(this);
        return all;

        void Collect(SceneObject member)
        {
            all.Add(member);
            foreach (var child in member.children)
                Collect(child);
        }
    }

    /// <summary>The first component of a class or interface.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T found)
                return found;
        }

        return null;
    }

    public List<T> GetComponents<T>() where T : class => [.. components.OfType<T>()];

    /// <summary>The nearest such component on this object or above it.</summary>
    public T? GetComponentInParents<T>() where T : class => GetComponent<T>() ?? Parent?.GetComponentInParents<T>();

    /// <summary>The first such component on this object or below it.</summary>
    public T? GetComponentInTree<T>(bool includeInactive = false) where T : class => InTree<T>(includeInactive).FirstOrDefault();

    /// <summary>All such components on this object and below it, in the order of <see cref="SelfAndDescendants"/>.</summary>
    public List<T> GetComponentsInTree<T>(bool includeInactive = false) where T : class => [.. InTree<T>(includeInactive)];

    private IEnumerable<T> InTree<T>(bool includeInactive) => SelfAndDescendants()
        .Where(member => includeInactive || member.IsActiveInHierarchy)
        .SelectMany(member => member.components.OfType<T>());
}
