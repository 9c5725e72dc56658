using SkiaSharp;

namespace Kelvo.Engine.UI;

/// <summary>A mesh of plain colours, drawn as one filled outline for each.</summary>
internal sealed class FlatShape : MeshShape
{
    private readonly List<(SKPath Outline, Color32 Color)> patches = [];
    private readonly SKPath whole;

    public FlatShape(MeshTriangles triangles)
    {
        var groups = triangles.Where(triangle => triangle.A.Color.A > 0).GroupBy(triangle => triangle.A.Color).ToList();
        whole = MeshTriangles.Outline(groups.SelectMany(group => group));
        patches.AddRange(groups.Select(group => (MeshTriangles.Outline(group), group.Key)));
    }

    public override void Paint(Painter painter)
    {
        painter.Canvas.Save();
        painter.Canvas.Translate(painter.Box.Left, painter.Box.Top);

        // The background would shine through where two smooth edges meet, so an opaque first colour lies under the others.
        var isSolid = painter.Tint.W >= 1 && patches.TrueForAll(static patch => patch.Color.A == 255);
        for (var i = 0; i < patches.Count; i++)
            painter.Canvas.DrawPath(i == 0 && isSolid ? whole : patches[i].Outline, painter.Brush(patches[i].Color));

        painter.Canvas.Restore();
    }

    public override bool TryClip(Painter painter)
    {
        ClipTo(whole, painter);
        return true;
    }

    public override void Dispose()
    {
        whole.Dispose();
        patches.ForEach(patch => patch.Outline.Dispose());
    }
}
