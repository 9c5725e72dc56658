namespace Kelvo.Engine.Markup;

/// <summary>A bindable value of a node, such as an axis layout or a modifier. It shares the node's binding context.</summary>
public abstract class NodePart : BindableObject
{
    /// <summary>Starts acting on what <paramref name="node"/> stands for, as far as that exists.</summary>
    internal abstract void Join(MarkupNode node);

    /// <summary>Stops acting on the node.</summary>
    internal virtual void Release(MarkupNode node) => RemoveAllBindings();
}
