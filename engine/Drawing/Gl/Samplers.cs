/*
 * Makes a sampler object when a combination of wrap, filter and mipmaps is first asked for, and
 * returns the same one from then on.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>One sampler object for each way of sampling, so that what others set on a shared texture does not reach us.</summary>
internal static class Samplers
{
    /// <summary>
    /// Indexed by the texture's Wrap, so the order must follow that enum.
    /// </summary>
    private static readonly GLEnum[] Wraps = [GLEnum.Repeat, GLEnum.ClampToEdge, GLEnum.MirroredRepeat];
    private static readonly uint[] Made = new uint[4 * Wraps.Length];

    public static uint For(GL gl, GpuTexture texture)
    {
        var isPoint = texture.Filter == TextureFilter.Point;
        var hasMipmaps = texture is Texture2D { HasMipmaps: true };
        // Wrap 1 with point filter and mipmaps gives 4 + 2 + 1 = 7. A zero means not made yet,
        // since OpenGL never hands out that name.
        ref var sampler = ref Made[4 * (int)texture.Wrap + (isPoint ? 2 : 0) + (hasMipmaps ? 1 : 0)];
        if (sampler != 0)
            return sampler;

        var near = isPoint ? GLEnum.Nearest : GLEnum.Linear;
        // Without mipmaps the filter must not ask for them, or the texture counts as incomplete.
        // Software rendering reads one level instead of blending two.
        var far = !hasMipmaps ? near : isPoint ? GLEnum.NearestMipmapNearest
            : Gpu.IsSoftware ? GLEnum.LinearMipmapNearest
            : GLEnum.LinearMipmapLinear;
        sampler = gl.GenSampler();
        gl.SamplerParameter(sampler, GLEnum.TextureMagFilter, (int)near);
        gl.SamplerParameter(sampler, GLEnum.TextureMinFilter, (int)far);
        gl.SamplerParameter(sampler, GLEnum.TextureWrapS, (int)Wraps[(int)texture.Wrap]);
        gl.SamplerParameter(sampler, GLEnum.TextureWrapT, (int)Wraps[(int)texture.Wrap]);
        return sampler;
    }
}
