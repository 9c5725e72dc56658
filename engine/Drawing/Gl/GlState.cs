using Silk.NET.OpenGL;

namespace Kelvo.Engine.Drawing.Gl;

/// <summary>
/// Sets OpenGL's state and skips what is already so. Others draw in our context too, so every job begins with
/// <see cref="Reset"/> and trusts nothing from before.
/// </summary>
internal static class GlState
{
    /// <summary>Units below this belong to materials.</summary>
    public const int PoseUnit = 14;

    public const int ShapeUnit = 15;

    private const int UploadUnit = 16;
    private const uint Unknown = uint.MaxValue;

    private static readonly EnableCap[] Unused =
    [
        EnableCap.StencilTest, EnableCap.ScissorTest, EnableCap.DepthTest, EnableCap.Dither, EnableCap.FramebufferSrgb,
        EnableCap.PolygonOffsetFill, EnableCap.Blend, EnableCap.CullFace, EnableCap.ProgramPointSize,
        EnableCap.SampleAlphaToCoverage, EnableCap.SampleAlphaToOne,
    ];

    private static readonly GLEnum[] Factors =
    [
        GLEnum.Zero, GLEnum.One, GLEnum.DstColor, GLEnum.SrcColor, GLEnum.OneMinusDstColor, GLEnum.SrcAlpha,
        GLEnum.OneMinusSrcColor, GLEnum.DstAlpha, GLEnum.OneMinusDstAlpha, GLEnum.SrcAlphaSaturate, GLEnum.OneMinusSrcAlpha,
    ];

    private static readonly (uint Texture, uint Sampler)[] Units = new (uint, uint)[ShapeUnit + 1];
    private static DrawState state;
    private static uint program;
    private static uint vertexArray;
    private static uint materialValues;
    private static bool isMirrored;

    /// <summary>Opaque, two-sided, without any test: what <see cref="Reset"/> leaves.</summary>
    public static DrawState Plain =>
        new(BlendFactor.One, BlendFactor.Zero, CullMode.Off, WritesDepth: true, AlphaToCoverage: false);

    /// <summary>The texture that is being drawn into, or 0. What a shader would read from it meanwhile is undefined.</summary>
    public static uint TargetTexture { get; set; }

    public static GL Reset()
    {
        var gl = Gpu.Api;
        GlObject.DeleteUnwanted(gl);
        foreach (var capability in Unused)
            gl.Disable(capability);

        gl.Enable(EnableCap.Multisample);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        gl.StencilMask(uint.MaxValue);
        gl.ClearStencil(0);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.BlendEquation(GLEnum.FuncAdd);
        gl.FrontFace(FrontFaceDirection.CW);
        state = Plain;
        program = Unknown;
        vertexArray = Unknown;
        materialValues = Unknown;
        isMirrored = false;
        Array.Fill(Units, (Unknown, Unknown));
        return gl;
    }

    public static void Apply(GL gl, in DrawState wanted)
    {
        if (wanted.Source != state.Source || wanted.Destination != state.Destination)
            SetBlending(gl, wanted.Source, wanted.Destination);

        if (wanted.Cull != state.Cull)
        {
            if (wanted.Cull == CullMode.Off || state.Cull == CullMode.Off)
                Switch(gl, EnableCap.CullFace, wanted.Cull != CullMode.Off);

            gl.CullFace(wanted.Cull == CullMode.Front ? TriangleFace.Front : TriangleFace.Back);
        }

        if (wanted.WritesDepth != state.WritesDepth)
            gl.DepthMask(wanted.WritesDepth);

        if (wanted.AlphaToCoverage != state.AlphaToCoverage)
        {
            // Alpha has been spent on coverage; the samples that remain are solid.
            Switch(gl, EnableCap.SampleAlphaToCoverage, wanted.AlphaToCoverage);
            Switch(gl, EnableCap.SampleAlphaToOne, wanted.AlphaToCoverage);
        }

        state = wanted;
    }

    /// <summary>Our space is left-handed, so front faces run clockwise unless their object is mirrored.</summary>
    public static void SetMirrored(GL gl, bool wanted)
    {
        if (wanted != isMirrored)
            gl.FrontFace((isMirrored = wanted) ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
    }

    public static void UseProgram(GL gl, uint wanted)
    {
        if (wanted != program)
            gl.UseProgram(program = wanted);
    }

    public static void BindVertexArray(GL gl, uint wanted)
    {
        if (wanted != vertexArray)
            gl.BindVertexArray(vertexArray = wanted);
    }

    public static void BindMaterialValues(GL gl, uint wanted)
    {
        if (wanted != materialValues)
            gl.BindBufferBase(BufferTargetARB.UniformBuffer, (uint)UniformBlock.Material, materialValues = wanted);
    }

    public static void BindTexture(GL gl, int unit, TextureTarget target, uint texture, uint sampler)
    {
        ref var bound = ref Units[unit];
        if (bound.Texture != texture)
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            gl.BindTexture(target, bound.Texture = texture);
        }

        if (bound.Sampler != sampler)
            gl.BindSampler((uint)unit, bound.Sampler = sampler);
    }

    /// <summary>Binds a texture to move tightly packed pixels in or out; safe in the middle of any job.</summary>
    public static void BindForTransfer(GL gl, TextureTarget target, uint texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + UploadUnit);
        gl.BindTexture(target, texture);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
    }

    private static void SetBlending(GL gl, BlendFactor source, BlendFactor destination)
    {
        Switch(gl, EnableCap.Blend, source != BlendFactor.One || destination != BlendFactor.Zero);

        // Alpha is laid over alpha, so that a see-through surface makes no hole in a solid picture.
        gl.BlendFuncSeparate(FactorOf(source), FactorOf(destination), GLEnum.One, GLEnum.OneMinusSrcAlpha);
    }

    private static GLEnum FactorOf(BlendFactor factor) => Factors[Math.Clamp((int)factor, 0, Factors.Length - 1)];

    private static void Switch(GL gl, EnableCap capability, bool isOn)
    {
        if (isOn)
            gl.Enable(capability);
        else
            gl.Disable(capability);
    }
}
