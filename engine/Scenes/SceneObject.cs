using System.Runtime.InteropServices;

namespace Kelvo.Engine.Scenes;

/// <summary>
/// A named node of the scene, with ordered children and ordered components, the first of which is its transform.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private Scene? sceneOfRoot;
    private bool isActive;

    /// <summary>Makes an object at its parent's origin, or a root of the active scene.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool active = true)
        : this(name, new SceneTransform(), parent, active)
    {
    }

    /// <summary>Makes an object whose transform is of a special kind, such as the interface's rectangles.</summary>
    public SceneObject(string name, SceneTransform transform, SceneObject? parent = null, bool active = true)
    {
        parent?.ThrowIfClosed();
        Name = name;
        Transform = transform;
        transform.Owner = this;
        components.Add(transform);
        isActive = active;
        Link(parent, Scene.Active);
        transform.OnLinked();
        RefreshActive();
        parent?.NotifyChildrenChanged();
    }

    public SceneTransform Transform { get; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    public SceneObject Root => Parent?.Root ?? this;

    /// <summary>The scene that the object's tree stands in; null once it has been destroyed.</summary>
    public Scene? Scene => Root.sceneOfRoot;

    /// <summary>A number from <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>The object's own flag; it is in play only when all above it are active too.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            RefreshActive();
        }
    }

    public bool IsActiveInHierarchy { get; private set; }

    /// <summary>The object's place among its parent's children; a root is always at 0.</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent || value == SiblingIndex)
                return;

            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.NotifyChildrenChanged();
        }
    }

    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(children);

    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(components);

    /// <summary>Makes the object the last child of <paramref name="parent"/>, or a root of its scene.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPose = false)
    {
        ThrowIfDestroyed();
        if (parent == Parent)
            return;

        parent?.ThrowIfClosed();
        if (parent is not null && parent.IsWithin(this))
            throw new InvalidOperationException($"{this} cannot become a child of {parent}, which lies within it.");

        Broadcast(static component => component.OnParentChanging());
        var former = Parent;
        var scene = Scene!;
        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        Unlink();
        Link(parent, scene);
        Transform.MarkStale();
        Transform.OnLinked();
        if (keepWorldPose)
            Transform.Place(position, rotation, scale);

        RefreshActive();
        former?.NotifyChildrenChanged();
        parent?.NotifyChildrenChanged();
        Broadcast(static component => component.OnParentChanged());
    }

    /// <summary>Makes the object a root of <paramref name="scene"/>, where it stays when other scenes are unloaded.</summary>
    public void MoveTo(Scene scene)
    {
        SetParent(null, keepWorldPose: true);
        Unlink();
        Link(null, scene);
    }

    public void SetLayerRecursively(int layer)
    {
        foreach (var member in SelfAndDescendants())
            member.Layer = layer;
    }

    public T AddComponent<T>() where T : Component, new() => AddComponent(new T());

    /// <summary>Adds a component whose settings are already made; on an active object it is created inside this call.</summary>
    public T AddComponent<T>(T component) where T : Component
    {
        ThrowIfClosed();
        if (component is SceneTransform || component.Owner is not null)
            throw new ArgumentException(
                $"{this} cannot take a second transform or another object's component.", nameof(component));

        component.Owner = this;
        components.Add(component);
        component.Refresh();
        return component;
    }

    /// <summary>
    /// Copies the object with everything below it. References between the copied objects and components point at the
    /// copies; meshes, materials and all else are shared. No copy is created or enabled before all are complete.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => TreeCopier.Copy(this, parent, null);

    /// <summary>Like <see cref="Clone(SceneObject)"/>, with the copy placed in the world before it wakes.</summary>
    public SceneObject Clone(Vector3 position, Quaternion rotation, SceneObject? parent = null) =>
        TreeCopier.Copy(this, parent, (position, rotation));

    protected override void Free()
    {
        RefreshActive();
        foreach (var child in children.ToArray())
        {
            if (child.Parent == this)
                child.DestroyNow();
        }

        foreach (var component in components.Skip(1).Append(Transform).ToArray())
            component.DestroyNow();

        var former = Parent;
        Unlink();
        former?.NotifyChildrenChanged();
    }

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>Calls every component in play at or below this object.</summary>
    internal void Broadcast(Action<Component> call)
    {
        if (!IsActiveInHierarchy)
            return;

        CallComponents(call);
        foreach (var child in children.ToArray())
        {
            if (child.Parent == this)
                child.Broadcast(call);
        }
    }

    private void NotifyChildrenChanged()
    {
        if (IsActiveInHierarchy)
            CallComponents(static component => component.OnChildrenChanged());
    }

    /// <summary>Walks a copy, so that a callback which takes a component away makes no other miss its call.</summary>
    private void CallComponents(Action<Component> call)
    {
        foreach (var component in components.ToArray())
        {
            if (component.IsInPlay)
                Callback.Run(component, call);
        }
    }

    /// <summary>
    /// All flags of the tree change before the first callback runs, so that each callback sees the final state.
    /// </summary>
    private void RefreshActive()
    {
        if (IsActiveInHierarchy == ShouldBeInPlay)
            return;

        var affected = new List<Component>();
        SpreadActive(affected);
        foreach (var component in affected)
        {
            component.Refresh();
            if (!component.Owner.IsActiveInHierarchy && !component.IsDying && !IsDying)
                Callback.Run(component, static component => component.OnDeactivated());
        }
    }

    private bool ShouldBeInPlay => isActive && !IsDying && Parent is not { IsActiveInHierarchy: false };

    private void SpreadActive(List<Component> affected)
    {
        if (IsActiveInHierarchy == ShouldBeInPlay)
            return;

        IsActiveInHierarchy = !IsActiveInHierarchy;
        affected.AddRange(components);
        foreach (var child in children)
            child.SpreadActive(affected);
    }

    private void Link(SceneObject? parent, Scene scene)
    {
        Parent = parent;
        sceneOfRoot = parent is null ? scene : null;
        (parent?.children ?? scene.RootList).Add(this);
    }

    private void Unlink()
    {
        (Parent?.children ?? sceneOfRoot?.RootList)?.Remove(this);
        Parent = null;
        sceneOfRoot = null;
    }

    private void ThrowIfClosed()
    {
        if (IsDying)
            throw new InvalidOperationException($"{this} has been destroyed.");
    }
}
