using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Scenes;

namespace Kelvo.Engine.Drawing;

/// <summary>Photographs one object tree and nothing else of the scene.</summary>
public static class Snapshot
{
    /// <summary>
    /// What <paramref name="camera"/>, enabled or not, sees of <paramref name="tree"/> in the scene's light. The camera
    /// is left as it was, and its signals are not raised. The picture has straight alpha.
    /// </summary>
    public static Picture Take(SceneObject tree, Camera camera, int width, int height, int samples = 4)
    {
        var target = new RenderTexture(width, height) { Name = $"Snapshot of {tree.Name}" };
        var formerTarget = camera.Target;
        var background = camera.BackgroundColor;
        try
        {
            // Drawing leaves colours multiplied by their alpha, so the background must begin that way too.
            camera.Target = target;
            camera.BackgroundColor = background * new Color(background.A, background.A, background.A);
            CameraPass.Draw(camera, target, samples, tree);
            var picture = target.ReadBack();
            foreach (ref var pixel in picture.Pixels.AsSpan())
            {
                if (pixel.A is > 0 and < 255)
                    pixel = (Color32)(Color.FromVector(((Color)pixel).ToVector() * 255 / pixel.A) with { A = pixel.A / 255f });
            }

            return picture;
        }
        finally
        {
            camera.Target = formerTarget;
            camera.BackgroundColor = background;
            target.DestroyNow();
        }
    }
}
