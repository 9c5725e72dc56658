using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.ModelGraph;

namespace KelvoCore.Plugin;

/// <summary>Redraws the picture of a lit sphere at 512 x 512: tinted, turned, mirrored and squeezed towards its rim.</summary>
public sealed class MatcapWarpPluginImplementation()
    : TexturePlugin("MatcapDeform", [TextureInputKey], fixedSize: 512), ILayerPlugin<MatcapWarpPluginImplementation.Parameters>
{
    public static readonly PluginInputKey TextureInputKey = new("Input");

    public Parameters Params { get; set; }

    protected override void Draw(GpuTexture[] inputs, RenderTexture destination)
    {
        var mirror = Matrix4x4.CreateScale(Params.Flip ? -1 : 1, 1, 1);
        var material = SharedMaterial("MatcapWarp");
        material.SetColor("_BaseColor", Params.BaseColor);
        material.SetFloat("_CompressionRatio", Params.Compression);
        material.SetFloat("_Strength", Params.Strength);
        material.SetMatrix("_TextureTransform", Matrix4x4.CreateRotationZ(Params.Rotation) * mirror);
        FullScreenPass.Draw(inputs[0], destination, material);
    }

    /// <param name="Compression">0 leaves the picture as it is; towards 1 its light moves out to the rim.</param>
    /// <param name="Rotation">In radians.</param>
    public readonly record struct Parameters(Color BaseColor, float Strength, float Compression, float Rotation, bool Flip)
        : ILayerParameters<Parameters>
    {
        public bool LooksLike(Parameters other) =>
            Flip == other.Flip
            && Roughly.Same(BaseColor, other.BaseColor)
            && MathUtil.Approximately(Strength, other.Strength)
            && MathUtil.Approximately(Compression, other.Compression)
            && MathUtil.Approximately(Rotation, other.Rotation);
    }
}
