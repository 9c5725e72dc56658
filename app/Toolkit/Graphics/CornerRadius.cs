using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;

namespace Kelvo.UI;

/// <summary>A filled rounded rectangle: twenty vertices at any radius, since the curves come from an arc sprite.</summary>
public sealed class CornerRadius : RoundedGraphic
{
    private const int VerticesPerCorner = 5;

    private static readonly int[] Triangles =
    [
        0, 1, 2, 2, 3, 4, 0, 2, 4, 0, 4, 5, 0, 5, 7, 0, 7, 9, 9, 8, 7, 7, 6, 5, 0, 9, 10,
        10, 11, 12, 12, 13, 14, 10, 12, 14, 10, 14, 15, 10, 15, 17, 10, 17, 19, 19, 18, 17, 17, 16, 15, 10, 19, 0,
    ];

    /// <summary>The picture of a corner, as a rule <see cref="Sprite.Arc"/>; without one nothing is drawn.</summary>
    [Setting] public Sprite? Sprite { get => field.OrNull(); set => SetMesh(ref field, value); }

    public override GpuTexture? Texture => Sprite?.Texture;

    protected override void FillMesh(MeshBuilder builder)
    {
        if (Sprite is not { InnerUv: var uv })
            return;

        var area = PixelArea;
        var up = Vector2.UnitY;
        var right = Vector2.UnitX;
        Span<UIVertex> vertices = stackalloc UIVertex[4 * VerticesPerCorner];
        FillCorner(vertices, uv, area.Min, Fitted(BottomLeft), up, right);
        FillCorner(vertices[VerticesPerCorner..], uv, new(area.XMax, area.Y), Fitted(BottomRight), -right, up);
        FillCorner(vertices[(2 * VerticesPerCorner)..], uv, area.Max, Fitted(TopRight), -up, -right);
        FillCorner(vertices[(3 * VerticesPerCorner)..], uv, new(area.X, area.YMax), Fitted(TopLeft), right, -up);
        builder.Add(vertices, Triangles);
    }

    /// <summary>The arc's two ends and its middle, and between them two points on the edges, outside the arc.</summary>
    private void FillCorner(Span<UIVertex> vertices, Rect uv, Vector2 corner, float radius, Vector2 edgeBefore, Vector2 edgeAfter)
    {
        var color = (Color32)Color;
        var near = radius * Sprite.ArcHeight;
        vertices[0] = new(corner + edgeBefore * radius, color, new(uv.XMax, uv.Y));
        vertices[1] = new(corner + edgeBefore * near, color, uv.Min);
        vertices[2] = new(corner + (edgeBefore + edgeAfter) * near, color, new(uv.X, uv.YMax));
        vertices[3] = new(corner + edgeAfter * near, color, uv.Min);
        vertices[4] = new(corner + edgeAfter * radius, color, new(uv.XMax, uv.Y));
    }
}
