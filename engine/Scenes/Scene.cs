namespace Kelvo.Engine.Scenes;

/// <summary>A set of root objects that is unloaded as one. All open scenes run and are drawn together.</summary>
public sealed class Scene
{
    private static readonly List<Scene> OpenScenes = [];

    private Scene(string name)
    {
        Name = name;
        OpenScenes.Add(this);
    }

    /// <summary>The scene that is open for as long as the program runs.</summary>
    public static Scene Main { get; } = new("Main");

    /// <summary>Where new root objects go.</summary>
    public static Scene Active { get; set; } = Main;

    public static IReadOnlyList<Scene> All => OpenScenes;

    public string Name { get; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];

    private static SceneObject[] AllRoots => [.. OpenScenes.SelectMany(scene => scene.RootList)];

    /// <summary>Opens an empty scene beside the others.</summary>
    public static Scene Open(string name) => new(name);

    /// <summary>Finds an active object by its bare name, or by a path from a root such as "/World/Floor".</summary>
    public static SceneObject? Find(string nameOrPath)
    {
        var candidates = nameOrPath.StartsWith('/') && nameOrPath[1..].Split('/', 2) is var steps
            ? AllRoots.Where(root => root.Name == steps[0]).Select(root => steps is [_, var rest] ? root.FindPath(rest) : root)
            : AllRoots.SelectMany(root => root.SelfAndDescendants()).Where(member => member.Name == nameOrPath);
        return candidates.FirstOrDefault(candidate => candidate is { IsActiveInHierarchy: true });
    }

    /// <summary>The first such component on any active object.</summary>
    public static T? FindComponent<T>() where T : class =>
        AllRoots.Select(root => root.GetComponentInTree<T>()).FirstOrDefault(found => found is not null);

    /// <summary>Destroys the scene's objects and, unless it is <see cref="Main"/>, closes it.</summary>
    public void Unload()
    {
        if (Active == this)
            Active = Main;

        while (RootList.Find(root => !root.IsDying) is { } root)
            root.DestroyNow();

        if (this != Main)
            OpenScenes.Remove(this);
    }

    internal static void UnloadAll()
    {
        while (OpenScenes is [_, .., var newest])
            newest.Unload();

        Main.Unload();
    }

    internal static void AnnounceFocus(bool hasFocus)
    {
        foreach (var root in AllRoots)
            root.Broadcast(component => component.OnFocusChanged(hasFocus));
    }
}
