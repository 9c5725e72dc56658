/*
 * Binds the base texture, the mask and the area to a shared material and fills the destination in
 * one full-screen pass. The inherited Update fetches the inputs, prepares the destination and
 * decides when Draw has to run.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>Makes the base texture transparent where a mask is black or transparent, within an area.</summary>
public sealed class AlphaMaskPluginImplementation()
    : TexturePlugin("AlphaMask", [BaseTextureInputKey, AlphaMaskTextureInputKey]),
        ILayerPlugin<AlphaMaskPluginImplementation.Parameters>
{
    public static readonly PluginInputKey AlphaMaskTextureInputKey = new("AlphaMask");

    public Parameters Params { get; set; }

    /// <summary>
    /// The inputs follow the keys given to the base constructor: 0 is the base, which also lends
    /// the destination its size, 1 is the mask.
    /// </summary>
    protected override void Draw(GpuTexture[] inputs, RenderTexture destination)
    {
        var material = SharedMaterial("AlphaMask");
        material.SetTexture("_BaseTexture", inputs[0]);
        material.SetTexture("_AlphaMaskTexture", inputs[1]);
        material.SetVector("_Area", Corners(Params.Area));
        FullScreenPass.Draw(inputs[0], destination, material);
    }

    public readonly record struct Parameters(Rect Area) : ILayerParameters<Parameters>
    {
        public bool LooksLike(Parameters other) => Roughly.Same(Area, other.Area);
    }
}
