namespace Kelvo.Engine.Markup;

/// <summary>
/// The nodes of one page by their <see cref="MarkupNode.Id"/>. A control inside the page keeps its own names to itself.
/// </summary>
public sealed class NameScope
{
    private readonly Dictionary<string, MarkupNode> nodes = [];

    public MarkupNode? Find(string id) => nodes.GetValueOrDefault(id);

    public void Register(string id, MarkupNode node)
    {
        if (!nodes.TryAdd(id, node) && nodes[id] != node)
            throw new ArgumentException($"The page already has a node named \"{id}\".", nameof(id));
    }
}
