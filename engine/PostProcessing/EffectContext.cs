using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Silk.NET.OpenGL;

namespace Kelvo.Engine.PostProcessing;

/// <summary>One pass of an effect's shader, with the values for it.</summary>
public readonly record struct EffectPass(RenderMaterial Sheet, int Number);

/// <summary>
/// One drawing of a camera on its way through the effects. A renderer changes the picture by a step, which waits to be drawn
/// together with those that follow; whatever the step needs, it draws into temporary textures first.
/// </summary>
public sealed class EffectContext
{
    private readonly Dictionary<string, RenderMaterial> sheets = [];
    private readonly List<RenderMaterial> waiting = [];
    private StepChain chain = StepChain.Empty;
    private RenderTexture scene = null!;
    private RenderTexture picture = null!;
    private GpuTexture? depth;

    internal EffectContext()
    {
    }

    public Camera Camera { get; private set; } = null!;

    /// <summary>The width of the camera's viewport in its target, which for a photo is not the window's.</summary>
    public int Width => scene.Width;

    public int Height => scene.Height;

    public RenderTextureFormat Format => scene.Format;

    /// <summary>The size of the part that will become a photo; see <see cref="PostProcessVolume.PhotoAspect"/>.</summary>
    public Vector2 PhotoSize { get; private set; }

    /// <summary>How much grain the picture has been given, for an effect that blurs it away and must put it back.</summary>
    internal float GrainIntensity { get; set; }

    internal TemporaryTextures Temporaries { get; } = new();

    internal Signal<EffectPass> OnPass { get; } = new();

    /// <summary>The camera's material for a shader. It keeps its values from one drawing to the next.</summary>
    public RenderMaterial Sheet(string shaderName) =>
        sheets.TryGetValue(shaderName, out var sheet) ? sheet : sheets[shaderName] = new RenderMaterial(shaderName);

    /// <summary>A texture of unknown content, until this drawing ends.</summary>
    public RenderTexture Temporary(int width, int height, RenderTextureFormat format) =>
        Temporaries.Take(Math.Max(width, 1), Math.Max(height, 1), format);

    /// <summary>Adds a step. Its <c>_MainTex</c> is the picture as it was at the last <see cref="Flush"/>.</summary>
    public void Shade(RenderMaterial sheet, int pass = 0)
    {
        Prepare(sheet, pass);
        chain = chain.Then(sheet.Shader, pass);
        waiting.Add(sheet);
    }

    /// <summary>Draws the steps that wait, for an effect that must read their result at other pixels than its own.</summary>
    public RenderTexture Flush()
    {
        if (waiting.Count == 0)
            return picture;

        var source = picture;
        picture = Temporary(Width, Height, Format);
        DrawSteps(source, picture, Whole(picture));
        ForgetSteps();
        if (source != scene)
            Temporaries.GiveBack(source);

        return picture;
    }

    /// <summary>Draws a pass at once, over all of the destination or an area of it.</summary>
    public void Draw(GpuTexture source, RenderTexture destination, RenderMaterial sheet, int pass, Rect? area = null)
    {
        Prepare(sheet, pass);
        FullScreenPass.DrawPass(source, destination, sheet, pass, area ?? Whole(destination));
    }

    /// <summary>
    /// Draws a pass that shrinks the picture for a blur. The steps that wait are run over its small result, which spares
    /// a <see cref="Flush"/>.
    /// </summary>
    public void DrawShrunk(RenderTexture destination, RenderMaterial sheet, int pass, Rect area)
    {
        if (waiting.Count == 0)
        {
            Draw(picture, destination, sheet, pass, area);
            return;
        }

        var small = Temporary((int)area.Width, (int)area.Height, Format);
        Draw(picture, small, sheet, pass);
        DrawSteps(small, destination, area);
    }

    /// <summary>Draws the scene into a texture of the viewport's size.</summary>
    internal void Begin(Camera camera, RenderTexture target, int samples, float photoAspect, bool needsDepth)
    {
        var viewport = camera.PixelRect;
        var format = camera.AllowHdr ? RenderTextureFormat.RgbaHalf : RenderTextureFormat.Rgba8;
        ForgetSteps();
        Temporaries.GiveAllBack();
        Camera = camera;
        GrainIntensity = 0;
        picture = scene = Temporary((int)viewport.Width, (int)viewport.Height, format);
        PhotoSize = photoAspect > 0 ? Vector2.Min(viewport.Size, new(Height * photoAspect, Width / photoAspect)) : viewport.Size;
        if (camera.Clear != CameraClear.ColorAndDepth)
            TakeBackground(target, viewport, samples);

        CameraPass.Draw(camera, scene, samples, tree: null, Whole(scene));
        depth = needsDepth ? scene.DepthAfter(samples) : null;
    }

    internal void End(RenderTexture target) => DrawSteps(picture, target, Camera.PixelRect);

    internal void Release()
    {
        foreach (var sheet in sheets.Values)
            sheet.DestroyNow();

        sheets.Clear();
        ForgetSteps();
        Temporaries.DestroyAll();
    }

    private static Rect Whole(GpuTexture texture) => new(0, 0, texture.Width, texture.Height);

    /// <summary>Gives a sheet what <c>Effect.inc</c>, <c>Depth.inc</c> and <c>Grain.inc</c> declare.</summary>
    private void Prepare(RenderMaterial sheet, int pass)
    {
        var lens = Camera.Projection;
        sheet.SetVector("_Picture", new Vector4(Width, Height, PhotoSize.X, PhotoSize.Y));
        sheet.SetVector("_DepthTerms", new Vector4(lens.M33, lens.M43, lens.M34, lens.M44));
        sheet.SetVector("_Grain", new Vector4(GrainIntensity, Hosting.Time.Frame % 1024, 0, 0));
        sheet.SetTexture("_CameraDepthTexture", depth);
        OnPass.Invoke(new EffectPass(sheet, pass));
    }

    /// <summary>Begins with the colours that earlier cameras have left; their depths cannot be had.</summary>
    private void TakeBackground(RenderTexture target, Rect viewport, int samples)
    {
        var gl = GlState.Reset();
        (scene.FinerSurface(samples) ?? scene.Surface)?.Bind(needsDepth: true);
        gl.Clear(ClearBufferMask.DepthBufferBit);

        var shifted = new Rect(-viewport.Min, new Vector2(target.Width, target.Height));
        FullScreenPass.DrawPass(target, scene, StepChain.Empty.With(waiting), 0, shifted);
    }

    private void DrawSteps(RenderTexture source, RenderTexture destination, Rect area) =>
        FullScreenPass.DrawPass(source, destination, chain.With(waiting), 0, area);

    private void ForgetSteps()
    {
        waiting.Clear();
        chain = StepChain.Empty;
    }
}
