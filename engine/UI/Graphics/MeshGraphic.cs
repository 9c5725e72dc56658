using Kelvo.Engine.Drawing;
using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A graphic that makes its own triangles. Their outline is drawn smooth, at every density and angle.</summary>
public abstract class MeshGraphic : Graphic
{
    private readonly MeshBuilder mesh = new();
    private (Rect Area, Vector2 Size)? filledFor;
    private (Vector2 Size, Vector2 Pixels, float Scale) paintedAt;
    private MeshShape? shape;

    /// <summary>The element's rectangle with the size that it has on whole pixels.</summary>
    public Rect PixelArea =>
        new(Rect.Area.Min, paintedAt.Scale > 0 && paintedAt.Size == Rect.Size ? paintedAt.Pixels / paintedAt.Scale : Rect.Size);

    /// <summary>What the vertices' coordinates sample.</summary>
    public virtual GpuTexture? Texture => null;

    /// <summary>The triangles as they are now.</summary>
    public MeshBuilder Mesh
    {
        get
        {
            if (filledFor == (Rect.Area, PixelArea.Size))
                return mesh;

            filledFor = (Rect.Area, PixelArea.Size);
            DropShape();
            mesh.Clear();
            Callback.Run(this, static graphic => graphic.FillMesh(graphic.mesh));
            return mesh;
        }
    }

    /// <summary>The radius in pixels, if it was last drawn as a rounded rectangle.</summary>
    internal float? CornerRadius => (shape as RoundedShape)?.LeastRadius;

    internal override Rect Extent
    {
        get
        {
            var extent = Rect.Area;
            foreach (var vertex in Mesh.Vertices)
                extent = extent.Including(new Rect(vertex.Position, Vector2.Zero));

            return extent;
        }
    }

    /// <summary>Has <see cref="FillMesh"/> called again; a new size or colour does so by itself.</summary>
    public void InvalidateMesh()
    {
        filledFor = null;
        DropShape();
        if (Owner is not null)
            Rect.Plan.Forget();
    }

    /// <summary>Fills the empty builder; the graphic's colour counts only as far as it is given to the vertices.</summary>
    protected abstract void FillMesh(MeshBuilder builder);

    /// <summary>Stores a setting that the mesh depends on.</summary>
    protected void SetMesh<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return;

        setting = value;
        InvalidateMesh();
    }

    protected override void OnDestroyed() => DropShape();

    private protected override void OnColorChanged() => InvalidateMesh();

    internal override void Paint(Painter painter) => ShapeFor(painter).Paint(painter);

    internal override bool TryClip(Painter painter) => ShapeFor(painter).TryClip(painter);

    private MeshShape ShapeFor(Painter painter)
    {
        var target = (painter.Size, new Vector2(painter.Box.Width, painter.Box.Height), painter.Scale);
        if (shape is not null && paintedAt == target)
            return shape;

        paintedAt = target;
        DropShape();
        var triangles = Mesh;
        var area = PixelArea;
        var scale = painter.Scale;
        var toBox = SKMatrix.CreateScaleTranslation(scale, -scale, -area.X * scale, area.YMax * scale);
        return shape = MeshShape.Of(new MeshTriangles(triangles, toBox), Texture.OrNull(), painter.Box.Size);
    }

    private void DropShape()
    {
        shape?.Dispose();
        shape = null;
    }
}
