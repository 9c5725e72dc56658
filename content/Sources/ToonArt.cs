namespace Kelvo.Content.Sources;

/// <summary>
/// How the art wants a surface drawn. Skin, hair and clothes share these names; each leaves out what it has no use for.
/// </summary>
public sealed record ToonArt
{
    public Pb.CommonRenderMode RenderMode { get; init; }
    public bool DoubleSided { get; init; }

    /// <summary>Of two transparent surfaces, the one with the higher number is drawn later.</summary>
    public int Order { get; init; }

    public float Cutoff { get; init; } = 0.5f;
    public Color LitColor { get; init; } = Color.White;
    public Color ShadeColor { get; init; } = Color.White;
    public float ShadeThreshold { get; init; }
    public float ShadeSoftness { get; init; }
    public Color RimColor { get; init; }
    public float RimStrength { get; init; }

    /// <summary>The width of the outline, in metres.</summary>
    public float OutlineWidth { get; init; }

    public Color OutlineColor { get; init; }

    public string? OutlineWidthTexture { get; init; }
    public string? Texture { get; init; }
    public string? LitPicture { get; init; }
    public string? ShadePicture { get; init; }
    public string? HighlightPicture { get; init; }
}
