using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;

namespace Kelvo;

/// <summary>Owns the texture that a stage's camera draws into, and takes photos with that camera.</summary>
public sealed class CameraTargetTextureManager
{
    private const int PhotoSamples = 4;

    private RenderTexture? target;

    private static RenderMaterial CoverMaterial => field ??= new RenderMaterial("Kelvo/AspectCover");

    private static float ScreenAspect => (float)Screen.Width / Screen.Height;

    public void ChangeTargetTexture(Camera camera, Vector2Int size)
    {
        camera.Target = null;
        DisposeTargetTexture();
        camera.Target = target = new RenderTexture(size.X, size.Y) { Name = "Stage" };
        target.Create();
    }

    public void DisposeTargetTexture()
    {
        target?.DestroyNow();
        target = null;
    }

    /// <summary>
    /// Draws the camera's picture into a new texture, which is the caller's. No photo shows more than the screen does.
    /// </summary>
    /// <param name="isAR">
    /// Whether the lens is a real camera's and cannot change, so that its picture is cut to the photo's shape.
    /// </param>
    public RenderTexture Capture(Camera camera, Vector2Int size, bool allowMsaa, bool isAR)
    {
        var samples = Screen.AntiAliasing;
        var fieldOfView = camera.FieldOfView;
        var photo = new RenderTexture(size.X, size.Y) { Name = "Photo" };
        try
        {
            Screen.AntiAliasing = allowMsaa ? PhotoSamples : 0;
            if (isAR)
                DrawCropped(camera, photo);
            else
                DrawNarrowed(camera, photo);

            return photo;
        }
        catch
        {
            photo.DestroyNow();
            throw;
        }
        finally
        {
            camera.Target = target;
            camera.FieldOfView = fieldOfView;
            Screen.AntiAliasing = samples;
        }
    }

    private static void DrawNarrowed(Camera camera, RenderTexture photo)
    {
        var heightKept = ScreenAspect / photo.Width * photo.Height;
        if (heightKept < 1)
            camera.FieldOfView = MathUtil.WidenView(camera.FieldOfView, heightKept);

        camera.Target = photo;
        camera.Render();
    }

    private static void DrawCropped(Camera camera, RenderTexture photo)
    {
        var photoAspect = (float)photo.Width / photo.Height;
        var whole = MathUtil.Approximately(ScreenAspect, photoAspect) ? new RenderTexture(photo.Width, photo.Height)
            : ScreenAspect < photoAspect ? new RenderTexture(photo.Width, (int)(photo.Width / ScreenAspect))
            : new RenderTexture((int)(ScreenAspect * photo.Height), photo.Height);
        try
        {
            camera.Target = whole;
            camera.Render();
            CoverMaterial.SetFloat("_SrcAspect", ScreenAspect);
            CoverMaterial.SetFloat("_DstAspect", photoAspect);
            FullScreenPass.Draw(whole, photo, CoverMaterial);
        }
        finally
        {
            whole.DestroyNow();
        }
    }
}
