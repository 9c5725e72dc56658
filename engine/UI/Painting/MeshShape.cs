using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>
/// A mesh in a form that Skia draws with smooth edges, which bare triangles never get. Its places are pixels from the
/// upper left corner of the painter's box.
/// </summary>
internal abstract class MeshShape : IDisposable
{
    public static MeshShape Of(MeshTriangles triangles, GpuTexture? texture, SKSize box)
    {
        if (triangles.Count == 0 || (texture is null && triangles.TrueForAll(triangle => triangle.IsOfOneColor)))
            return new FlatShape(triangles);

        if (texture == Sprite.Arc.Texture && RoundedShape.Recognise(triangles, box) is { } rounded)
            return rounded;

        return new ShadedShape(triangles, texture);
    }

    public abstract void Paint(Painter painter);

    public abstract bool TryClip(Painter painter);

    public abstract void Dispose();

    private protected static void ClipTo(SKPath outline, Painter painter)
    {
        painter.Canvas.Translate(painter.Box.Left, painter.Box.Top);
        painter.Canvas.ClipPath(outline, antialias: true);
        painter.Canvas.Translate(-painter.Box.Left, -painter.Box.Top);
    }
}
