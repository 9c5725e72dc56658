using Kelvo.Engine.Drawing;

namespace Kelvo.Util;

/// <summary>Takes the pictures of characters and models.</summary>
public static class Thumbnail
{
    /// <summary>Draws once from that place into a new texture, the caller's, and leaves the camera disabled.</summary>
    public static void Take(
        Camera camera, int width, int height, Vector3 position, Quaternion rotation, out Texture2D resultTexture)
    {
        var target = new RenderTexture(width, height) { Name = "Thumbnail" };
        try
        {
            camera.Target = target;
            camera.Transform.Position = position;
            camera.Transform.Rotation = rotation;
            camera.Transform.LocalScale = Vector3.One;
            camera.Render();
            resultTexture = TextureUtil.RenderTextureToTexture2D(target);
        }
        finally
        {
            camera.Enabled = false;
            camera.Target = null;
            target.DestroyNow();
        }
    }
}
