using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>A corner of a <see cref="Quad"/>, in shares of its element's width and height, from the pivot.</summary>
public readonly record struct QuadCorner(float X, float Y, Color Color);

/// <summary>Four corners in their order around the edge; two in one place make a triangle.</summary>
public readonly record struct Quad(QuadCorner A, QuadCorner B, QuadCorner C, QuadCorner D);

/// <summary>A shape that blends the colours of its four corners, each multiplied with the graphic's: a fade, or a tail.</summary>
public class QuadGraphic : MeshGraphic
{
    [Setting] public Quad Quad { get; set => SetMesh(ref field, value); }

    protected override void FillMesh(MeshBuilder builder) =>
        builder.AddQuad(Vertex(Quad.A), Vertex(Quad.B), Vertex(Quad.C), Vertex(Quad.D));

    private UIVertex Vertex(QuadCorner corner) => new(
        PixelArea.Min + (Rect.Pivot + new Vector2(corner.X, corner.Y)) * PixelArea.Size,
        (Color32)Color.FromVector(corner.Color.ToVector() * Color.ToVector()));
}
