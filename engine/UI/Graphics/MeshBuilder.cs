namespace Kelvo.Engine.UI;

/// <summary>A corner of a graphic's triangles, in its element's space.</summary>
public readonly record struct UIVertex(Vector2 Position, Color32 Color, Vector2 Uv = default);

/// <summary>The triangles of a <see cref="MeshGraphic"/>; they may face either way.</summary>
public sealed class MeshBuilder
{
    public List<UIVertex> Vertices { get; } = [];

    /// <summary>There are three for each triangle.</summary>
    public List<int> Indices { get; } = [];

    public void Clear()
    {
        Vertices.Clear();
        Indices.Clear();
    }

    /// <summary>Adds vertices and triangles whose indices count from the first of these vertices.</summary>
    public void Add(ReadOnlySpan<UIVertex> vertices, ReadOnlySpan<int> indices)
    {
        foreach (var index in indices)
        {
            if (indices.Length % 3 != 0 || index < 0 || index >= vertices.Length)
                throw new ArgumentException(
                    $"These {indices.Length} indices do not make triangles of {vertices.Length} vertices.");
        }

        foreach (var index in indices)
            Indices.Add(Vertices.Count + index);

        Vertices.AddRange(vertices);
    }

    /// <summary>Adds four corners, in their order around the edge.</summary>
    public void AddQuad(UIVertex a, UIVertex b, UIVertex c, UIVertex d) => Add([a, b, c, d], [0, 1, 2, 2, 3, 0]);
}
