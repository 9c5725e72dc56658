using Kelvo.Engine.Drawing;
using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>Tints an overlay image with a colour, then blends it over the base texture, both within an area.</summary>
public sealed class TextureOverlayPluginImplementation()
    : TexturePlugin("TextureOverlay", [BaseTextureInputKey, BlendTextureInputKey]),
        ILayerPlugin<TextureOverlayPluginImplementation.Parameters>
{
    public static readonly PluginInputKey BlendTextureInputKey = new("Blend");

    private readonly RenderTarget intermediate = new("IntermediateTexture");

    public Parameters Params { get; set; }

    public override void Dispose()
    {
        intermediate.Dispose();
        base.Dispose();
    }

    protected override void Draw(GpuTexture[] inputs, RenderTexture destination)
    {
        var tinted = intermediate.OfSize(destination.Width, destination.Height);
        ColorOverlayPluginImplementation.Draw(inputs[1], tinted, Params.Tint);

        var material = SharedMaterial("TextureOverlay");
        material.SetTexture("_BaseTexture", inputs[0]);
        material.SetTexture("_BlendTexture", tinted);
        material.SetVector("_Area", Corners(Params.Tint.Area));
        material.Keywords = Params.Composition.Keywords;
        FullScreenPass.Draw(tinted, destination, material);
    }

    /// <param name="Tint">How the colour goes onto the overlay image; its area holds for both steps.</param>
    /// <param name="Composition">How the tinted image goes onto the base.</param>
    public readonly record struct Parameters(ColorOverlayPluginImplementation.Parameters Tint, Composition Composition)
        : ILayerParameters<Parameters>
    {
        public bool LooksLike(Parameters other) => Composition == other.Composition && Tint.LooksLike(other.Tint);
    }
}
