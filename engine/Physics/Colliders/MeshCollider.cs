using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Physics;

/// <summary>
/// The shape of a mesh, as that is when the collider is first used. It serves best as closed convex solids that share no
/// vertex; anything else is a surface of triangles without an inside.
/// </summary>
public sealed class MeshCollider : Collider
{
    [Setting]
    public GpuMesh? Mesh
    {
        get => field.OrNull();
        set
        {
            DropSolids();
            Reshape(ref field, value);
        }
    }

    private protected override Solid[] MakeSolids()
    {
        if (Mesh is not { } mesh || !mesh.Vertices.All(MathUtil.IsFinite))
            return [];

        var triangles = mesh.Submeshes.Where(part => part.Topology == MeshTopology.Triangles).SelectMany(part => part.Indices);
        return [.. Hull.Split(mesh.Vertices, triangles).Select(hull => new Solid(this, hull))];
    }

    private protected override bool TryPlace(Solid[] pieces)
    {
        foreach (var piece in pieces)
            piece.Place(Transform.LocalToWorld);

        return pieces.Length > 0 && Transform.LocalToWorld.GetDeterminant() != 0;
    }
}
