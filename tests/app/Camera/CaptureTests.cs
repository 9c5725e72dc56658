/*
 * Checks camera pictures by where their white pixels lie: the scissored screen, photos taken
 * through the target texture manager and a logo laid onto a photo. WhiteIn reduces a picture to
 * the rectangle that its white pixels fill, which is compared with exact pixel numbers. The
 * capture tests also check that the camera's target, its field of view and the anti-aliasing are
 * the same afterwards as before.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Kelvo.Util;

namespace Kelvo.Tests;

/// <summary>A portrait screen of 200 by 400 whose camera sees a white square of 100 pixels in its middle.</summary>
public sealed class CaptureTests : IDisposable
{
    private readonly TestHost host = new();
    private readonly CameraTargetTextureManager manager = new();
    private readonly Camera camera;

    public CaptureTests()
    {
        host.Resize(200, 400);
        camera = new SceneObject("Camera").AddComponent(new Camera { FieldOfView = 30 });
        // At depth 1 a view of 30° reaches tan 15° up from its middle, which is 200 of the 400
        // pixels. A quarter of that is 50, so the square spans 100.
        var half = MathF.Tan(15 * MathUtil.DegreesToRadians) / 4;
        var square = new GpuMesh("Square")
        {
            Vertices = [new(-half, -half, 1), new(-half, half, 1), new(half, half, 1), new(half, -half, 1)],
        };
        square.SetSubmesh(0, [0, 1, 2, 0, 2, 3]);
        new SceneObject("Square").AddComponent(
            new MeshRenderer { Mesh = square, Material = new RenderMaterial(Shader.UnlitName) });
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The square covers 50 to 150 across and 150 to 250 up. In the second case the scissor leaves
    /// what lies right of 100 and above 100, hence 50 by 100 pixels from (100, 150). A scissor
    /// without height shows nothing, which WhiteIn gives as an empty rectangle.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, 1, 0.5f, 50, 200, 100, 50)]
    [InlineData(0.5f, 0.25f, 1, 1, 100, 150, 50, 100)]
    [InlineData(-0.4f, -1, 1, 1.5f, 50, 150, 70, 50)]
    [InlineData(0, 1, 1, 0, 0, 0, 0, 0)]
    public void A_scissor_cuts_the_picture_without_moving_or_squeezing_it(
        float x, float y, float width, float height, int left, int bottom, int wide, int high)
    {
        camera.Owner.AddComponent(new Scissor { Rect = new Rect(x, y, width, height) });

        Assert.Equal(new Rect(left, bottom, wide, high), WhiteIn(host.Draw()));
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(400, 800, false)]
    [InlineData(400, 400, false)]
    [InlineData(400, 400, true)]
    [InlineData(300, 800, false)]
    [InlineData(300, 800, true)]
    public void A_photo_is_the_undistorted_middle_of_the_screen_and_leaves_the_camera_as_it_was(int width, int height, bool isAR)
    {
        manager.ChangeTargetTexture(camera, new Vector2Int(100, 200));
        var (target, samplesSeen) = (camera.Target, 0);
        Screen.AntiAliasing = 2;
        // Records the setting during the capture itself: 4 while the photo is rendered, and back
        // at 2 afterwards.
        camera.BeforeRender.AddListener(() => samplesSeen = Screen.AntiAliasing);

        var photo = TextureUtil.RenderTextureToTexture2D(
            manager.Capture(camera, new Vector2Int(width, height), allowMsaa: true, isAR));

        Assert.Equal(new Rect(width / 2 - 100, height / 2 - 100, 200, 200), WhiteIn(photo.ReadBack()));
        Assert.Equal((target, 30, 2, 4), (camera.Target, camera.FieldOfView, Screen.AntiAliasing, samplesSeen));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failed_photo_restores_the_camera_and_a_new_target_ends_the_old(bool isAR)
    {
        manager.ChangeTargetTexture(camera, new Vector2Int(10, 20));
        var first = camera.Target!;
        manager.ChangeTargetTexture(camera, new Vector2Int(100, 200));
        // A destroyed camera makes the capture throw; the values below must then be those from
        // before the call.
        camera.DestroyNow();

        Assert.Throws<InvalidOperationException>(() => manager.Capture(camera, new Vector2Int(64, 64), allowMsaa: false, isAR));
        Assert.Equal((false, 100, 30, 4), (first.IsAlive, camera.Target?.Width, camera.FieldOfView, Screen.AntiAliasing));
    }

    /// <summary>
    /// The shorter side is 320 in each case and the logo's longer side takes up 80. In the second
    /// case the square of 80 lies 42 from the right and lower edges, so the logo starts at 400 - 42
    /// - 80 = 278 and, being 40 high, at 42 + 20 = 62.
    /// </summary>
    [Theory]
    [InlineData(400, 320, 8, 8, 0, 310, 10, 80, 80)]
    [InlineData(400, 320, 8, 4, 1, 278, 62, 80, 40)]
    [InlineData(320, 640, 4, 8, 0.5f, 234, 26, 40, 80)]
    public void The_logo_lies_in_the_middle_of_a_square_in_the_corner_of_the_frame(
        int width, int height, int logoWidth, int logoHeight, float frame, int left, int bottom, int wide, int high)
    {
        var photo = new RenderTexture(width, height);
        FullScreenPass.Clear(photo, new Color(0, 0, 1));
        var logo = new Texture2D(logoWidth, logoHeight);
        // An alpha of 204 is 0.8, so white over blue gives 204, 204, 255.
        logo.SetPixels([.. Enumerable.Repeat(new Color32(255, 255, 255, 204), logoWidth * logoHeight)]);

        TextureUtil.InsertLogo(photo, logo, frame);

        var picture = photo.ReadBack();
        Assert.Equal(new Rect(left, bottom, wide, high), WhiteIn(picture));
        Assert.Equal(
            (new Color32(204, 204, 255, 255), new Color32(0, 0, 255, 255)),
            (picture[left, bottom], picture[left - 1, bottom]));
    }

    /// <summary>
    /// Pixels run row by row from the bottom, so the first white one is the lower left corner and
    /// the last the upper right, provided the white area is a rectangle. Adding one counts the last
    /// pixel in: 50 to 149 makes 100.
    /// </summary>
    private static Rect WhiteIn(Picture picture)
    {
        var white = picture.Pixels.Index().Where(pixel => pixel.Item.R > 127)
            .Select(pixel => new Vector2(pixel.Index % picture.Width, pixel.Index / picture.Width)).ToList();
        return white is [] ? default : new Rect(white[0], white[^1] - white[0] + Vector2.One);
    }
}
