namespace Kelvo.Engine;

/// <summary>How the indices of a submesh form shapes.</summary>
public enum MeshTopology
{
    Triangles,
    Quads,
    Lines,
    LineStrip,
    Points,
}
