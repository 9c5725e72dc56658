using Kelvo.Engine.Drawing;

namespace KelvoCore.ModelIR.Context.State;

/// <summary>One texture slot of a material. It holds one reference of its texture until it is disposed.</summary>
public interface ITextureState : IDisposable
{
    /// <summary>Null for an empty slot.</summary>
    GpuTexture? GetTexture();

    Vector2 GetTextureOffset();

    Vector2 GetTextureScale();

    /// <summary>A copy with a reference of its own.</summary>
    ITextureState CloneDeep();
}
