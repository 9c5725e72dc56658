using Kelvo.Engine;
using Kelvo.Engine.Drawing;

namespace KelvoCore.Plugin;

/// <summary>Blends a flat colour over the base texture, within an area.</summary>
public sealed class ColorOverlayPluginImplementation()
    : TexturePlugin("ColorOverlay", [BaseTextureInputKey]), ILayerPlugin<ColorOverlayPluginImplementation.Parameters>
{
    public Parameters Params { get; set; }

    internal static void Draw(GpuTexture source, RenderTexture destination, Parameters parameters)
    {
        var material = SharedMaterial("ColorOverlay");
        material.SetTexture("_BaseTexture", source);
        material.SetColor("_BlendColor", parameters.BlendColor);
        material.SetVector("_Area", Corners(parameters.Area));
        material.Keywords = parameters.Composition.Keywords;
        FullScreenPass.Draw(source, destination, material);
    }

    protected override void Draw(GpuTexture[] inputs, RenderTexture destination) => Draw(inputs[0], destination, Params);

    /// <param name="BlendColor">Its alpha is the strength of the layer.</param>
    /// <param name="Area">In texture coordinates; the whole texture is (0, 0, 1, 1).</param>
    public readonly record struct Parameters(Color BlendColor, Composition Composition, Rect Area) : ILayerParameters<Parameters>
    {
        public bool LooksLike(Parameters other) =>
            Composition == other.Composition && Roughly.Same(BlendColor, other.BlendColor) && Roughly.Same(Area, other.Area);
    }
}
