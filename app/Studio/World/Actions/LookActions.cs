using System.ComponentModel.DataAnnotations;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

namespace Kelvo.Studio.World.WorldActions;

/// <summary>Gives the ambient light the next of its colours, for good.</summary>
public sealed class EnvironmentColorAction : InOrderAction<Color>
{
    [Setting, Required]
    public Color[] Colors { get; set; } = [];

    protected override Color[] Entries => Colors;

    protected override void Apply(Color entry, PlayerCore playerCore) => Light.Ambient = entry;
}

/// <summary>One setting of a <see cref="LightAction"/>'s light.</summary>
public readonly record struct LightParams(float intensity, Color color);

/// <summary>Gives a light the next of its settings, for good.</summary>
public sealed class LightAction : InOrderAction<LightParams>
{
    [Setting, Required]
    public Light? Light { get => field.OrNull(); set; }

    [Setting, Required]
    public LightParams[] Params { get; set; } = [];

    protected override LightParams[] Entries => Params;

    protected override void Apply(LightParams entry, PlayerCore playerCore)
    {
        Light?.Intensity = entry.intensity;
        Light?.Color = entry.color;
    }
}

/// <summary>One look of a <see cref="MaterialAction"/>'s renderer.</summary>
public readonly record struct MaterialParams(Texture2D? texture);

/// <summary>Gives a renderer the next of its textures, for good; others that share its material keep theirs.</summary>
public sealed class MaterialAction : InOrderAction<MaterialParams>
{
    [Setting, Required]
    public MeshRenderer? Renderer { get => field.OrNull(); set; }

    [Setting, Required]
    public MaterialParams[] Params { get; set; } = [];

    [Setting, Required]
    public string TextureKey { get; set; } = "_MainTex";

    protected override MaterialParams[] Entries => Params;

    protected override void Apply(MaterialParams entry, PlayerCore playerCore) =>
        Renderer?.OwnMaterials().FirstOrDefault()?.SetTexture(TextureKey, entry.texture);
}
