using Kelvo.Engine.Hosting;

namespace KelvoSDK.Examples.ArtworkExample;

/// <summary>Copies the camera's next finished picture, before the interface is drawn over it.</summary>
public sealed class ScreenCapture : Component
{
    private Action<Texture2D>? onCapture;

    public ScreenCapture(Camera camera) : base(camera) => camera.AfterRender.AddListener(Grab);

    public void Capture(Action<Texture2D> onCapture) => this.onCapture = onCapture;

    private void Grab(RenderTexture screen)
    {
        if (onCapture is not { } deliver)
            return;

        onCapture = null;
        var picture = screen.ReadBack();
        foreach (ref var pixel in picture.Pixels.AsSpan())
            pixel.A = byte.MaxValue;

        // The interface must not change between its layout and its drawing, so it hears of this in the next frame.
        MainThread.Post(() => deliver(new Texture2D(picture, hasMipmaps: true) { Wrap = TextureWrap.Clamp }));
    }
}
