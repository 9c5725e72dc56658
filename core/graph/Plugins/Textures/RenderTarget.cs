using Kelvo.Engine.Drawing;
using KelvoCore.Common;
using KelvoCore.Common.Engine;

namespace KelvoCore.Plugin;

/// <summary>
/// A plug-in's reference of the render texture that it draws into. Avatar states may keep a replaced one alive.
/// </summary>
internal sealed class RenderTarget(string name, int width = 1, int height = 1) : IDisposable
{
    private bool isDisposed;

    public ReferenceCounted<RenderTexture> Texture { get; private set; } = Create(name, width, height);

    /// <summary>The texture, replaced first if it has another size.</summary>
    public RenderTexture OfSize(int newWidth, int newHeight)
    {
        if ((Texture.Body.Width, Texture.Body.Height) != (newWidth, newHeight))
        {
            Texture.DecrementReferenceCount();
            Texture = Create(name, newWidth, newHeight);
        }

        return Texture.Body;
    }

    public void Dispose()
    {
        if (!isDisposed)
            Texture.DecrementReferenceCount();

        isDisposed = true;
    }

    private static ReferenceCounted<RenderTexture> Create(string name, int width, int height)
    {
        var texture = new RenderTexture(width, height) { Name = name };
        texture.Create();
        return new ReferenceCounted<RenderTexture>(texture, DeleterUtil.RenderTextureReleaseDestroyDeleter);
    }
}
