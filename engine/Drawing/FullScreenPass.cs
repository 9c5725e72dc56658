using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing;

/// <summary>Runs a full-screen shader over every pixel of a texture.</summary>
public static class FullScreenPass
{
    private static GlObject? noVertices;

    private static RenderMaterial Copy => field ??= new RenderMaterial("Kelvo/Copy");

    /// <summary>Replaces the destination's pixels, or blends over them where the shader's pass says so.</summary>
    /// <param name="source">When given, it becomes the material's "_MainTex".</param>
    /// <param name="material">Without one, the source is copied and stretched to fit.</param>
    public static void Draw(GpuTexture? source, RenderTexture destination, RenderMaterial? material = null)
    {
        if (source == destination)
            throw new ArgumentException($"{destination} cannot be drawn into itself.", nameof(source));

        if (material is { Shader.Source.IsFullScreen: false })
            throw new ArgumentException($"{material.Shader} is for meshes, not for a full-screen pass.", nameof(material));

        var gl = GlState.Reset();
        if (destination.Surface is not { } surface)
            return;

        surface.Bind(needsDepth: false);
        Cover(gl, source, material);
    }

    /// <summary>Fills a texture with one colour.</summary>
    public static void Clear(RenderTexture destination, Color color)
    {
        var gl = GlState.Reset();
        if (destination.Surface is not { } surface)
            return;

        surface.Bind(needsDepth: false);
        gl.ClearColor(color.R, color.G, color.B, color.A);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Sets the alpha of every pixel to 1, and keeps the colours.</summary>
    public static void MakeOpaque(RenderTexture destination)
    {
        var gl = GlState.Reset();
        if (destination.Surface is not { } surface)
            return;

        surface.Bind(needsDepth: false);
        gl.ColorMask(false, false, false, true);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.ColorMask(true, true, true, true);
    }

    /// <summary>Draws over the viewport of the framebuffer that is bound.</summary>
    internal static void Cover(GL gl, GpuTexture? source, RenderMaterial? material = null)
    {
        if (source is not null || material is null)
            (material ??= Copy).SetTexture(Shader.MainTexture, source);

        for (int pass = 0, count = material.Binding.Refresh(gl); pass < count; pass++)
            DrawTriangle(gl, material, pass);

        GlState.Apply(gl, GlState.Plain);
    }

    /// <summary>Runs one of the material's passes over some pixels, across which <c>uv</c> runs from 0 to 1.</summary>
    internal static void DrawPass(GpuTexture source, RenderTexture destination, RenderMaterial material, int pass, Rect area)
    {
        var gl = GlState.Reset();
        if (destination.Surface is not { } surface)
            return;

        var (x, y, width, height) = surface.AreaOf(area);
        surface.Bind(needsDepth: false);
        gl.Viewport(x, y, width, height);
        material.SetTexture(Shader.MainTexture, source);
        material.Binding.Refresh(gl);
        DrawTriangle(gl, material, pass);
    }

    private static void DrawTriangle(GL gl, RenderMaterial material, int pass)
    {
        GlState.BindVertexArray(gl, (noVertices ??= GlObject.VertexArray(gl)).Name);
        GlState.Apply(gl, material.Binding.StateOf(pass) with { Cull = CullMode.Off, AlphaToCoverage = false });
        material.Binding.Bind(gl, pass, Deformation.None);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }
}
