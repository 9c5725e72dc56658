namespace Kelvo.Engine.Drawing.Software;

/// <summary>The triangles of one submesh at one level of detail.</summary>
internal sealed record MeshPart(int[] Indices)
{
    /// <summary>Those that the triangles use.</summary>
    public int[] Vertices { get; } = [.. Indices.Distinct().Order()];
}
