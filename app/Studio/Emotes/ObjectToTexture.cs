using Kelvo.Engine.Drawing;
using Kelvo.Engine.Scenes;
using Kelvo.Studio.UI.Util;

namespace Kelvo.Studio.UI;

/// <summary>Takes small upright pictures of an object, from its front, with a camera and a light of its own.</summary>
public sealed class ObjectToTexture : IDisposable
{
    private const int Width = 192, Height = 256;

    /// <summary>The share of the picture's height that the object fills.</summary>
    private const float ObjectScale = 0.8f;

    private readonly RenderTexture target = new(Width, Height);

    private ObjectToTexture(Camera camera)
    {
        Camera = camera;
        camera.Target = target;

        // The stage's sun may stand behind the avatar, or have been put out.
        var lamp = new SceneObject("Lamp", camera.Owner);
        lamp.Transform.LocalEulerAngles = new Vector3(25, -20, 0);
        camera.OnlyLight = lamp.AddComponent(new Light { CullingMask = 0 });
    }

    internal Camera Camera { get; }

    public static ObjectToTexture Initialize(SceneTransform target, uint cullingMask)
    {
        var bounds = ObjectToTextureUtil.CalculateBounds(target.Owner);
        var camera = new SceneObject(nameof(ObjectToTexture)).AddComponent(new Camera
        {
            Enabled = false, BackgroundColor = Gray10, CullingMask = cullingMask, Order = -1, Near = 0.01f, IsOrthographic = true,
            OrthographicSize = MathF.Max(bounds.Extents.Y, bounds.Extents.X * Width / Height) / ObjectScale,
        });
        camera.Transform.Position = target.Position with { Y = bounds.Center.Y } + target.Forward * bounds.Extents.Z * 10;
        var yaw = MathF.Atan2(-target.Forward.X, -target.Forward.Z) * MathUtil.RadiansToDegrees;
        camera.Transform.Rotation = MathUtil.Euler(0, yaw, 0);
        return new ObjectToTexture(camera);
    }

    /// <summary>Returns a new texture, which is the caller's.</summary>
    public Texture2D TakeObjectSnapshot()
    {
        Camera.Render();
        return new Texture2D(target.ReadBack());
    }

    public void Dispose()
    {
        Camera.Owner.DestroyNow();
        target.DestroyNow();
    }
}
