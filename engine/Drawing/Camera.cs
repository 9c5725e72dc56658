using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>What a camera wipes from its viewport before it draws.</summary>
public enum CameraClear
{
    ColorAndDepth,
    Depth,
    Nothing,
}

/// <summary>Draws what lies before its object, each frame while it is enabled. Pixels count from the bottom left.</summary>
public sealed class Camera : Component
{
    private Matrix4x4? customProjection;
    private bool isRendering;

    /// <summary>The angle from the bottom to the top of the picture, in degrees.</summary>
    [Setting]
    public float FieldOfView { get; set; } = 60;

    [Setting]
    public bool IsOrthographic { get; set; }

    /// <summary>Half the height that an orthographic camera sees.</summary>
    [Setting]
    public float OrthographicSize { get; set; } = 5;

    [Setting]
    public float Near { get; set; } = 0.1f;

    [Setting]
    public float Far { get; set; } = 1000;

    /// <summary>Cameras draw by rising order, those with a <see cref="Target"/> before those of the screen.</summary>
    [Setting]
    public float Order { get; set; }

    [Setting]
    public CameraClear Clear { get; set; }

    [Setting]
    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>The layers that it sees.</summary>
    [Setting(IsLayerMask = true)]
    public uint CullingMask { get; set; } = Layers.Everything;

    /// <summary>The part of the target that it draws into, in fractions; what lies outside the target is cut off first.</summary>
    [Setting]
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Whether <see cref="Screen.AntiAliasing"/> holds for this camera.</summary>
    [Setting]
    public bool AllowMultisampling { get; set; } = true;

    /// <summary>Whether its <see cref="PostProcessLayer"/> gets colours brighter than white, at a price in speed.</summary>
    [Setting]
    public bool AllowHdr { get; set; }

    /// <summary>Where it draws; null is the screen.</summary>
    public RenderTexture? Target { get => field.OrNull(); set; }

    /// <summary>The texture that it draws into: its <see cref="Target"/>, or the one that holds the screen's picture.</summary>
    public RenderTexture Destination => Target ?? Frame.ScreenTexture;

    /// <summary>Takes the place of the scene's lights and atmosphere, for pictures that must look the same everywhere.</summary>
    public Light? OnlyLight { get => field.OrNull(); set; }

    /// <summary>Raised before each drawing, while the camera and the scene can still be changed for it.</summary>
    public Signal BeforeRender { get; } = new();

    /// <summary>Raised after each drawing, with the texture that holds it; for the screen that is one of the engine's.</summary>
    public Signal<RenderTexture> AfterRender { get; } = new();

    /// <summary>The viewport in whole pixels of the target.</summary>
    public Rect PixelRect
    {
        get
        {
            var size = Target is { } target ? new Vector2(target.Width, target.Height) : Screen.Size;
            var min = Vector2.Round(Vector2.Clamp(Viewport.Min, Vector2.Zero, Vector2.One) * size);
            var max = Vector2.Round(Vector2.Clamp(Viewport.Max, Vector2.Zero, Vector2.One) * size);
            return new Rect(min, Vector2.Max(max - min, Vector2.Zero));
        }
    }

    /// <summary>Width over height of <see cref="PixelRect"/>.</summary>
    public float Aspect => PixelRect is { Width: > 0, Height: > 0 } pixels ? pixels.Width / pixels.Height : 1;

    /// <summary>The matrix from the world into the camera's own axes, +Z forward; its scale does not count.</summary>
    public Matrix4x4 View =>
        Matrix4x4.CreateTranslation(-Transform.Position)
        * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));

    /// <summary>
    /// From <see cref="View"/> into -1..1 on all axes. One that is set holds until <see cref="ResetProjection"/>.
    /// </summary>
    public Matrix4x4 Projection
    {
        get => customProjection ?? LensProjection();
        set => customProjection = value;
    }

    internal static List<Camera> Running { get; } = [];

    public void ResetProjection() => customProjection = null;

    /// <summary>Draws once, now, whether the camera is enabled or not.</summary>
    public void Render()
    {
        ThrowIfDestroyed();
        if (isRendering)
            throw new InvalidOperationException($"{this} was asked to draw from within its own drawing.");

        isRendering = true;
        try
        {
            BeforeRender.Invoke();
            var target = Destination;
            var samples = Math.Max(target.Samples, AllowMultisampling ? Screen.AntiAliasing : 1);

            // Uneven ones would blur the picture that such a camera draws over.
            if (Clear != CameraClear.ColorAndDepth)
                samples = Sampling.Even(samples);

            if (Owner.GetComponent<PostProcessLayer>()?.TryDraw(this, target, samples) != true)
                CameraPass.Draw(this, target, samples, tree: null);

            HighlightPass.Draw(this, target);
            AfterRender.Invoke(target);
        }
        finally
        {
            isRendering = false;
        }
    }

    /// <summary>X and Y from 0 to 1 across the viewport; Z is the distance in front of the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        return new Vector3((MathUtil.ProjectPoint(seen, Projection).AsVector2() + Vector2.One) / 2, seen.Z);
    }

    /// <summary>X and Y in pixels of the target; Z is the distance in front of the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var seen = WorldToViewport(point);
        return new Vector3(ViewportToScreen(seen.AsVector2()), seen.Z);
    }

    public Vector2 ViewportToScreen(Vector2 point) => PixelRect.Min + point * PixelRect.Size;

    public Vector2 ScreenToViewport(Vector2 pixel) => (pixel - PixelRect.Min) / Vector2.Max(PixelRect.Size, Vector2.One);

    /// <summary>The ray that begins on the near plane and runs through everything seen at that point.</summary>
    public Ray ViewportToRay(Vector2 point)
    {
        var toView = MathUtil.Inverse(Projection);
        var near = MathUtil.ProjectPoint(new Vector3(point * 2 - Vector2.One, -1), toView);
        var further = MathUtil.ProjectPoint(new Vector3(point * 2 - Vector2.One, 0), toView);
        return new Ray(
            Transform.Position + Transform.TransformDirection(near),
            Transform.TransformDirection(MathUtil.Normalize(further - near)));
    }

    public Ray ScreenToRay(Vector2 pixel) => ViewportToRay(ScreenToViewport(pixel));

    protected override void OnEnabled() => Running.Add(this);

    protected override void OnDisabled() => Running.Remove(this);

    private Matrix4x4 LensProjection()
    {
        var zoom = 1 / (IsOrthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathUtil.DegreesToRadians / 2));
        var depth = Far - Near;
        return IsOrthographic
            ? new Matrix4x4 { M11 = zoom / Aspect, M22 = zoom, M33 = 2 / depth, M43 = -(Far + Near) / depth, M44 = 1 }
            : new Matrix4x4
            {
                M11 = zoom / Aspect, M22 = zoom, M33 = (Far + Near) / depth, M43 = -2 * Far * Near / depth, M34 = 1,
            };
    }
}
