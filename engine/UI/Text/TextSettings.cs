namespace Kelvo.Engine.UI;

/// <summary>The cut of a font.</summary>
[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldItalic = Bold | Italic,
}

/// <summary>All that decides how a text lies in a box; sizes are canvas units.</summary>
public readonly record struct TextSettings()
{
    /// <summary>Null stands for <see cref="Font.Regular"/>.</summary>
    public Font? Font { get; init; }
    public int Size { get; init; } = 14;
    public FontStyle Style { get; init; }
    public bool IsRich { get; init; } = true;
    public float LineSpacing { get; init; } = 1;
    public Alignment Alignment { get; init; }
    public bool AlignByGeometry { get; init; }
    public bool Wraps { get; init; } = true;

    /// <summary>Whether a Japanese line ends between phrases where there is room, and not just anywhere.</summary>
    public bool KeepsPhrases { get; init; } = true;
    public bool Truncates { get; init; } = true;
    public bool BestFit { get; init; }
    public int MinSize { get; init; } = 10;
    public int MaxSize { get; init; } = 40;
}
