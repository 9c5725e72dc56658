using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.UI;

/// <summary>
/// A label. It asks for the width of its longest line unwrapped, and for the height that its present width gives.
/// </summary>
public class TextGraphic : Graphic, ILayoutSource
{
    private TextSettings settings = new();
    private ShapedText? shaped;
    private TextLayout? placed;
    private GlyphRuns? runs;
    private (Vector2 Box, float Scale) runsFor;

    public TextGraphic() => Color = new Color32(50, 50, 50);

    [Setting]
    [System.Diagnostics.CodeAnalysis.AllowNull]
    public string Text
    {
        get;
        set
        {
            if (SetLayout(ref field, value ?? ""))
                Forget();
        }
    } = "";

    /// <summary>Null stands for <see cref="UI.Font.Regular"/>.</summary>
    [Setting] public Font? Font { get => settings.Font; set => Change(settings with { Font = value }); }
    [Setting] public int FontSize { get => settings.Size; set => Change(settings with { Size = value }); }
    [Setting] public FontStyle FontStyle { get => settings.Style; set => Change(settings with { Style = value }); }

    /// <summary>Whether b, i, size and color tags are read.</summary>
    [Setting] public bool IsRich { get => settings.IsRich; set => Change(settings with { IsRich = value }); }
    [Setting] public float LineSpacing { get => settings.LineSpacing; set => Change(settings with { LineSpacing = value }); }
    [Setting] public Alignment Alignment { get => settings.Alignment; set => Change(settings with { Alignment = value }); }

    /// <summary>Aligns the ink of the glyphs instead of their lines.</summary>
    [Setting]
    public bool AlignByGeometry { get => settings.AlignByGeometry; set => Change(settings with { AlignByGeometry = value }); }
    [Setting] public bool Wraps { get => settings.Wraps; set => Change(settings with { Wraps = value }); }

    /// <summary>Whether lines that end below the rectangle are left out.</summary>
    [Setting] public bool Truncates { get => settings.Truncates; set => Change(settings with { Truncates = value }); }

    /// <summary>Takes the largest size from <see cref="MinSize"/> to <see cref="MaxSize"/> at which all of it fits.</summary>
    [Setting] public bool BestFit { get => settings.BestFit; set => Change(settings with { BestFit = value }); }
    [Setting] public int MinSize { get => settings.MinSize; set => Change(settings with { MinSize = value }); }
    [Setting] public int MaxSize { get => settings.MaxSize; set => Change(settings with { MaxSize = value }); }

    /// <summary>Whether a truncated text is drawn ending in "…"; <see cref="Text"/> stays whole.</summary>
    [Setting]
    public bool Ellipsis
    {
        get;
        set
        {
            if (SetLayout(ref field, value))
                Forget();
        }
    }

    /// <summary>The text as it is drawn in the rectangle's present size.</summary>
    public TextLayout Layout
    {
        get
        {
            if (placed?.Box == Rect.Size)
                return placed;

            var layout = new TextLayout(Shaped, Settings, Rect.Size);
            return placed = Ellipsis ? layout.WithEllipsis() : layout;
        }
    }

    /// <summary>The field that shows its text here, and draws it with caret and selection.</summary>
    internal TextField? Editor
    {
        get => field.OrNull();
        set
        {
            SetLayout(ref field, value);
            Forget();
        }
    }

    internal override Rect Extent
    {
        get
        {
            var area = Rect.Area;
            var extent = area;
            for (var i = 0; Editor is null && i < Layout.Lines.Count; i++)
            {
                var line = Layout.Lines[i];
                var box = new Rect(area.X + line.Left, area.YMax - line.Bottom, line.Width, line.Bottom - line.Top);
                extent = extent.Including(box.Grown(line.Ascent / 2));
            }

            return extent;
        }
    }

    /// <summary>Of what is typed, only the character that no longer fits goes to the next line.</summary>
    private TextSettings Settings => Editor is { } editor
        ? settings with { IsRich = false, Wraps = editor.IsMultiline, KeepsPhrases = false, Truncates = false }
        : settings;

    private ShapedText Shaped => shaped ??= TextLayout.Shape(Text, Settings);

    public virtual LayoutSizes Measure(Axis axis)
    {
        // What is typed scrolls or wraps; it must not squeeze the field's neighbours.
        if (axis == Axis.X && Editor is not null)
            return new LayoutSizes(0, 0);

        var unbounded =
            Settings with
            {
                Wraps = axis == Axis.Y && Settings.Wraps,
                Truncates = false,
                BestFit = false,
                AlignByGeometry = false,
            };
        return new LayoutSizes(0, new TextLayout(Shaped, unbounded, Rect.Size).Size.Along(axis));
    }

    protected override void OnDestroyed() => Forget();

    internal override void Paint(Painter painter)
    {
        if (Editor is { } editor)
            editor.Paint(painter, this);
        else
            PaintGlyphs(painter, new Vector2(painter.ExactBox.Left, painter.ExactBox.Top));
    }

    internal void PaintGlyphs(Painter painter, Vector2 origin)
    {
        if (runs is null || runsFor != (painter.Size, painter.Scale))
        {
            runs?.Dispose();
            runs = new GlyphRuns(Layout, painter.Scale);
            runsFor = (painter.Size, painter.Scale);
        }

        runs.Paint(painter, origin, Color);
    }

    private void Change(TextSettings value)
    {
        if (SetLayout(ref settings, value))
            Forget();
    }

    private void Forget()
    {
        runs?.Dispose();
        shaped = null;
        placed = null;
        runs = null;
    }
}
