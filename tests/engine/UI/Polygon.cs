/*
 * Draws given triangles in whatever rectangle the element has, by scaling their share positions to
 * pixels when the mesh is filled.
 */
using Kelvo.Engine.UI;

namespace Kelvo.Engine.Tests.UI;

/// <summary>Any triangles, their places given as shares of the rectangle.</summary>
internal sealed class Polygon(UIVertex[] vertices, int[] indices) : MeshGraphic
{
    public static Polygon Ring(Color32 outline, Color32 inside)
    {
        const int count = 48;
        // Each sector has nine corners, two outline triangles and one inner wedge; the radius 0.4
        // is repeated because its two sides differ in colour.
        var sectors = Enumerable.Range(0, count).SelectMany(i => new[]
        {
            At(i, 0.4f, outline), At(i, 0.5f, outline), At(i + 1, 0.5f, outline),
            At(i + 1, 0.5f, outline), At(i + 1, 0.4f, outline),
            At(i, 0.4f, outline), At(i, 0, inside), At(i, 0.4f, inside), At(i + 1, 0.4f, inside),
        });
        return new Polygon([.. sectors], [.. Enumerable.Range(0, 9 * count)]);

        // The remainder brings the last sector's far edge, i = 48, back to angle 0, so the ring
        // closes exactly.
        static UIVertex At(int i, float radius, Color32 color) =>
            new(new Vector2(0.5f) + Vector2.Transform(new(radius, 0), Matrix3x2.CreateRotation(i % count * MathF.Tau / count)),
                color);
    }

    protected override void FillMesh(MeshBuilder builder) => builder.Add(
        [.. vertices.Select(vertex => vertex with { Position = PixelArea.Min + vertex.Position * PixelArea.Size })], indices);
}
