/*
 * Draws a box whose corners are shaped by the arc sprite. FillMesh gets five vertices from Corner
 * for each corner in turn, starting at area.Min, and Triangles joins the twenty by their positions
 * in that list, so the two must change together.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.UI;

namespace Kelvo.Testing;

/// <summary>A rounded rectangle of twenty vertices and the arc sprite, as the program's pages make theirs.</summary>
internal sealed class RoundedBox(float radius) : MeshGraphic
{
    /// <summary>
    /// The second row is the first with ten added, where 20 wraps round to 0.
    /// </summary>
    private static readonly int[] Triangles =
    [
        0, 1, 2, 2, 3, 4, 0, 2, 4, 0, 4, 5, 0, 5, 7, 0, 7, 9, 9, 8, 7, 7, 6, 5, 0, 9, 10,
        10, 11, 12, 12, 13, 14, 10, 12, 14, 10, 14, 15, 10, 15, 17, 10, 17, 19, 19, 18, 17, 17, 16, 15, 10, 19, 0,
    ];

    public override GpuTexture? Texture => Sprite.Arc.Texture;

    protected override void FillMesh(MeshBuilder builder)
    {
        var (area, color) = (PixelArea, (Color32)Color);
        // At most half the shorter side, so corners can't overlap: radius 20 in a 100 by 24 box
        // gives 12.
        var r = MathF.Min(radius, MathF.Min(area.Width, area.Height) / 2);
        var near = r * Sprite.ArcHeight;
        builder.Add(
        [
            .. Corner(area.Min, Vector2.UnitY, Vector2.UnitX), .. Corner(new(area.XMax, area.Y), -Vector2.UnitX, Vector2.UnitY),
            .. Corner(area.Max, -Vector2.UnitY, -Vector2.UnitX), .. Corner(new(area.X, area.YMax), Vector2.UnitX, -Vector2.UnitY),
        ], Triangles);

        UIVertex[] Corner(Vector2 at, Vector2 back, Vector2 on) =>
        [
            new(at + back * r, color, Vector2.UnitX), new(at + back * near, color),
            new(at + (back + on) * near, color, Vector2.UnitY),
            new(at + on * near, color), new(at + on * r, color, Vector2.UnitX),
        ];
    }
}
