using Kelvo.Content.Sources;
using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Assets;

/// <summary>A surface of the art as a material of the toon shader. Textures are asset ids.</summary>
internal sealed record ToonSurface(string Name, ToonArt Art, string Main)
{
    public string? Shade { get; init; }

    /// <summary>
    /// How much further than in the art the shade reaches, on N·L: lit from the front, the art hardly shows its form.
    /// </summary>
    public float ShadeReach { get; init; }

    /// <summary>Whether presets give the material an emission colour. It shows where <see cref="Glow"/> is light.</summary>
    public bool Glows { get; init; }

    public string? Glow { get; init; }

    public string? OutlineWidth { get; init; }

    /// <summary>Whether the surface mirrors a soft light.</summary>
    public bool Glossy { get; init; }

    /// <summary>
    /// The outline is this factor times the surface's colour, so that it follows when people recolour the surface.
    /// </summary>
    public Color? OutlineFactor { get; init; }

    public Pb.Material ToKelvo()
    {
        var material = new Pb.Material
        {
            ObjectName = Name,
            ShaderId = Shader.ToonName,
            RenderMode = Art.RenderMode,
            RenderQueue = Art.RenderMode switch
            {
                Pb.CommonRenderMode.Opaque => RenderQueues.Opaque,
                Pb.CommonRenderMode.Cutout => RenderQueues.Cutout,
                _ => RenderQueues.Transparent,
            },
        };
        material.ColorParameters.Add(
            Colors().Select(c => new Pb.MaterialColorParameter { Key = c.Key, DefaultValue = c.Value.ToKelvo() }));
        material.FloatParameters.Add(Floats().Select(f => new Pb.MaterialFloatParameter { Key = f.Key, DefaultValue = f.Value }));
        material.TextureParameters.Add(
        [
            Texture("MainTex", Main),
            Texture("ShadeTexture", Shade ?? Main),
            Texture("EmissionMap", Glow, Glows ? GlobalTextures.Black : null),
            Texture("SphereAdd", null, Glossy ? GlobalTextures.Gloss : null),
            Texture("OutlineWidthTexture", OutlineWidth),
        ]);
        return material;
    }

    private (string Key, Color Value)[] Colors() =>
    [
        ("Color", Art.LitColor),
        ("ShadeColor", Art.ShadeColor),
        ("EmissionColor", Color.Black),
        ("RimColor", Color.Lerp(Color.Black, Art.RimColor, Art.RimStrength * 0.75f)),
        ("OutlineColor", OutlineFactor ?? Art.OutlineColor),
    ];

    private (string Key, float Value)[] Floats()
    {
        var threshold = Art.ShadeThreshold + ShadeReach;
        var (shadeEnds, lightBegins) = (threshold - Art.ShadeSoftness, threshold + Art.ShadeSoftness);
        return
        [
            ("BlendMode", (int)Art.RenderMode),
            ("CullMode", Art.DoubleSided ? 0 : 2),
            ("Cutoff", Art.Cutoff),
            ("ShadeShift", Math.Clamp(shadeEnds, -1, 1)),
            ("ShadeToony", MathUtil.Clamp01((1 - lightBegins) / (1 - shadeEnds))),
            ("IndirectLightIntensity", 0.1f),
            ("RimFresnelPower", 6),
            ("RimLift", 0.04f),
            ("RimLightingMix", 1),
            ("OutlineWidthMode", Art.OutlineWidth > 0 ? 1 : 0),
            ("OutlineWidth", Art.OutlineWidth * 100),
            ("OutlineColorMode", OutlineFactor is null ? 0 : 1),
            ("OutlineLightingMix", 1),
        ];
    }

    private static Pb.MaterialTextureParameter Texture(string key, string? assetId, string? globalKey = null)
    {
        var parameter = new Pb.MaterialTextureParameter
        {
            Key = key,
            DefaultTextureOffset = Vector2.Zero.ToKelvo(),
            DefaultTextureScale = Vector2.One.ToKelvo(),
        };
        if (assetId is not null)
            parameter.DefaultTextureAssetId = assetId;
        else if (globalKey is not null)
            parameter.DefaultGlobalResourceId = globalKey;

        return parameter;
    }
}
