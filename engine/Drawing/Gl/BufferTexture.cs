/*
 * Keeps vectors in an OpenGL buffer and shows them to shaders through a texture on one fixed unit.
 * Upload makes both names when first needed and refills the buffer, Bind selects the texture for
 * the next draw, and Dispose passes both to GlObject's queue.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>A long row of vectors that a vertex shader reads as a <c>samplerBuffer</c>, always from the same unit.</summary>
internal sealed class BufferTexture(int unit, GLEnum format, BufferUsageARB usage) : IDisposable
{
    private GlObject? buffer;
    private GlObject? texture;

    public void Upload<T>(GL gl, ReadOnlySpan<T> texels) where T : unmanaged
    {
        // An empty span leaves the former contents in place and makes no names.
        if (texels.IsEmpty)
            return;

        gl.BindBuffer(BufferTargetARB.TextureBuffer, (buffer ??= GlObject.Buffer(gl)).Name);
        gl.BufferData(BufferTargetARB.TextureBuffer, texels, usage);
        GlState.BindForTransfer(gl, TextureTarget.TextureBuffer, (texture ??= GlObject.Texture(gl)).Name);
        gl.TexBuffer(GLEnum.TextureBuffer, format, buffer.Name);
    }

    public void Bind(GL gl) => GlState.BindTexture(gl, unit, TextureTarget.TextureBuffer, texture?.Name ?? 0, sampler: 0);

    public void Dispose()
    {
        buffer?.Dispose();
        texture?.Dispose();
    }
}
