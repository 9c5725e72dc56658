using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Markup;

/// <summary>
/// A node of a page: an <see cref="Element"/>, which stands for a scene object, or a <see cref="ComponentNode{T}"/> on
/// one. Nodes hold their values from the start; what they stand for comes into being when the page is placed.
/// </summary>
public abstract class MarkupNode : BindableObject
{
    // Handing a component to a view model can add or remove nodes in the middle of a pass; each is made only once.
    private Stage stage;

    private enum Stage
    {
        Described,
        Attached,
        Initialized,
        Destroyed,
    }

    /// <summary>The name by which bindings of the same page refer to this node.</summary>
    public string? Id { get; init; }

    public Element? Parent { get; internal set; }

    /// <summary>Whether a page has entered the node into its scope; a page around that one passes it over.</summary>
    internal bool IsDeclared { get; set; }

    private bool IsContextGiven => HasOwnContext || Parent is { IsContextGiven: true };

    /// <summary>Ends the node's bindings and destroys what it stands for. A destroyed node is not used again.</summary>
    public void Destroy()
    {
        if (Parent is { } parent)
            parent.Children.Remove(this);
        else
            TearDown();
    }

    /// <summary>
    /// First pass: makes the scene object or the component on <paramref name="host"/>, which is still inactive.
    /// </summary>
    protected internal abstract void Attach(SceneObject? host);

    /// <summary>Second pass, when all of the subtree exists: copies the node's values into what it stands for.</summary>
    protected internal abstract void Initialize();

    /// <summary>Runs once at the end; an override releases what it has made and calls the base last.</summary>
    protected virtual void OnDestroyed()
    {
        foreach (var part in Parts)
            part.Release(this);
    }

    protected override void OnBindingContextChanged()
    {
        foreach (var part in Parts)
            part.Inherit(BindingContext);
    }

    /// <summary>Makes what the node stands for, with everything below it.</summary>
    internal void Realize(SceneObject? host)
    {
        AttachOnce(host);
        InitializeOnce();
    }

    internal void AttachOnce(SceneObject? host)
    {
        if (stage != Stage.Described)
            return;

        stage = Stage.Attached;
        Attach(host);
    }

    internal void InitializeOnce()
    {
        if (stage != Stage.Attached)
            return;

        stage = Stage.Initialized;
        Initialize();
        foreach (var binding in AllBindings)
            binding.Verify(IsContextGiven);
    }

    internal void TearDown()
    {
        if (stage == Stage.Destroyed)
            return;

        stage = Stage.Destroyed;
        RemoveAllBindings();
        OnDestroyed();
    }

    private protected void ReplacePart(NodePart? former, NodePart? part)
    {
        former?.Release(this);
        part?.Inherit(BindingContext);
        part?.Join(this);
    }
}
