using Kelvo.Engine.Drawing;
using KelvoCore.Common;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>A texture state made of plain values.</summary>
public sealed class DefaultTextureState : ITextureState
{
    /// <summary>Whoever sets it takes a reference first, which the state then owns.</summary>
    public ReferenceCounted<GpuTexture>? Texture { get; set; }

    public Vector2 TextureOffset { get; set; }
    public Vector2 TextureScale { get; set; } = Vector2.One;

    public GpuTexture? GetTexture() => Texture?.Body;

    public Vector2 GetTextureOffset() => TextureOffset;

    public Vector2 GetTextureScale() => TextureScale;

    public ITextureState CloneDeep()
    {
        Texture?.IncrementReferenceCount();
        return new DefaultTextureState { Texture = Texture, TextureOffset = TextureOffset, TextureScale = TextureScale };
    }

    public void Dispose()
    {
        Texture?.DecrementReferenceCount();
        Texture = null;
    }
}
