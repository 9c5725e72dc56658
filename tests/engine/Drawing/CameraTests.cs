/*
 * Checks what a Camera draws: where points land, which surfaces are seen and in what order, how
 * edges are smoothed, and how cameras share a screen or a texture. Tests build a small scene with
 * the helpers of DrawingTest, draw it through the host or by calling Render, and compare single
 * pixels. Later tests cover hooks around a render, snapshots, an overlay painted by Skia and the
 * memory a frame allocates. Veil supplies the half-transparent materials.
 */
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Drawing.Gl;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.Scenes;
using Silk.NET.OpenGL;
using SkiaSharp;
using Shader = Kelvo.Engine.Drawing.Shader;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class CameraTests : DrawingTest
{
    [Fact]
    public void A_point_is_drawn_where_the_camera_says_and_the_ray_from_there_meets_it()
    {
        Host.Resize(300, 200);
        Camera.IsOrthographic = false;
        Camera.FieldOfView = 90;
        // The width is cut off at the screen's edge, which leaves pixels 150 to 300 and an aspect
        // of 0.75. At depth 5 the view reaches 3.75 sideways and 5 upwards, so x = 2 lands at 150
        // + 150 * (2 / 3.75 + 1) / 2 = 265 and y = 1 at 120.
        Camera.Viewport = new Rect(0.5f, 0, 0.7f, 1);
        var point = Show(Square(0.1f), Unlit(Red), x: 2, y: 1).Transform.Position;
        var pixel = Camera.WorldToScreen(point);
        var ray = Camera.ScreenToRay(pixel.AsVector2());

        AssertNear(new Vector3(265, 120, 5), pixel, 1e-3f);
        Assert.Equal((Color32)Red, Host.Draw()[265, 120]);
        AssertNear(point, ray.PointAt(Vector3.Distance(ray.Origin, point)), 1e-3f);
    }

    [Fact]
    public void Only_front_faces_of_running_renderers_on_seen_layers_are_drawn_and_mirroring_keeps_the_front()
    {
        Camera.CullingMask = Layers.Mask("Default");
        // Four red squares stand in front of the green one and would hide it. Each drops out for
        // its own reason: back turned, layer outside the mask, renderer disabled, owner destroyed.
        Show(Square(), Unlit(Red), z: -1).Transform.LocalEulerAngles = new Vector3(0, 180, 0);
        Show(Square(), Unlit(Red), z: -1).Owner.Layer = Layers.Named("Unseen");
        Show(Square(), Unlit(Red), z: -1).Enabled = false;
        Show(Square(), Unlit(Red), z: -1).Owner.Destroy();
        Show(Square(), Unlit(Green)).Transform.LocalScale = new Vector3(-1, 1, 1);
        Show(Square(), Unlit(Red), z: 1);
        // The centre is outside the picture but the left edge is at 0.9, so culling by the centre
        // alone would lose this square.
        Show(Square(), Unlit(Blue), x: 1.4f);
        var picture = Host.Draw();

        AssertColor(Green, picture);
        AssertColor(Blue, picture, 0.95f);
    }

    [Theory]
    [InlineData(3000, 0.5f, 0.25f)]
    [InlineData(2999, 0.25f, 0.5f)]
    public void Blended_surfaces_go_by_queue_and_then_from_far_to_near(int queueOfNear, float red, float green)
    {
        // With equal queues the far green goes first: blue turns to (0, 0.5, 0.5) and then, under
        // red, to (0.5, 0.25, 0.25). Queue 2999 puts red first and ends at (0.25, 0.5, 0.25).
        Show(Square(), Veil(Red, queueOfNear), z: -1);
        Show(Square(), Veil(Green, 3000), z: 1);
        Show(Square(), Unlit(Blue), z: 2);

        AssertColor(new Color(red, green, 0.25f), Host.Draw());
    }

    [Theory]
    [InlineData(0, 1, false, false)]
    [InlineData(2, 1, false, true)]
    [InlineData(4, 1, false, true)]
    [InlineData(0, 4, false, true)]
    [InlineData(4, 1, true, true)]
    public void Edges_are_smooth_when_the_screen_or_the_texture_asks_for_it(
        int antiAliasing, int samples, bool asGpu, bool isSmooth)
    {
        Screen.AntiAliasing = antiAliasing;
        Sampling.AlwaysMultisamples = asGpu;
        Camera.Target = new RenderTexture(64, 64) { Samples = samples };
        Camera.Enabled = false;
        // The tilted edges cut through pixels. With several samples some reds fall between 0 and
        // 255, while with one sample a pixel is either red or black.
        Show(Square(), Unlit(Red)).Transform.LocalEulerAngles = new Vector3(0, 0, 20);
        Camera.Render();

        Assert.Equal(isSmooth, Camera.Target.ReadBack().Pixels.Any(pixel => pixel.R is > 0 and < 255));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void A_later_camera_draws_over_an_earlier_one_but_only_within_its_viewport(int antiAliasing, bool asGpu)
    {
        Screen.AntiAliasing = antiAliasing;
        Sampling.AlwaysMultisamples = asGpu;
        // Cloned before the changes below, so this camera keeps the whole screen and the default
        // order. Despite its name it lays the blue ground first, and Camera then draws into the
        // lower left quarter.
        var inset = Camera.Owner.Clone().GetComponent<Camera>()!;
        Camera.Order = 1;
        Camera.Clear = CameraClear.Depth;
        Camera.Viewport = new Rect(0, 0, 0.5f, 0.5f);
        inset.BackgroundColor = Blue;
        inset.CullingMask = 0;
        inset.AllowMultisampling = false;
        // In Camera's own view the square runs from 0.5 to 1.5, which is -0.25 to 0.25 of the
        // whole picture. The viewport has to cut it at 0.
        Show(Square(), Unlit(Red), x: 1);
        var picture = Draw($"viewport-{antiAliasing}");

        AssertColor(Red, picture, -0.1f, -0.5f);
        AssertColor(Blue, picture, 0.1f, -0.5f);
        AssertColor(Blue, picture, -0.5f, -0.5f);
    }

    [Theory, InlineData(2), InlineData(4)]
    public void A_camera_that_keeps_the_colours_does_not_blur_them(int antiAliasing)
    {
        Screen.AntiAliasing = antiAliasing;
        Camera.Target = new RenderTexture(2, 2);
        Camera.Clear = CameraClear.Depth;
        // The scene is empty and only depth is cleared, so the four texels must come back exactly.
        // A filtered copy to or from a multisampled buffer would mix them.
        FullScreenPass.Draw(Quarters(), Camera.Target);
        Camera.Render();

        Assert.Equal(Quarters().GetPixels(), Camera.Target.ReadBack().Pixels);
    }

    [Fact]
    public void A_texture_reads_as_none_while_it_is_being_drawn_into()
    {
        Camera.Target = new RenderTexture(8, 8);
        Camera.AllowMultisampling = false;
        // Sampling a texture while drawing into it is undefined in OpenGL. Plain red shows that
        // the slot then counts as white.
        Show(Square(), Unlit(Red)).Material!.SetTexture("_MainTex", Camera.Target);
        Camera.Render();

        AssertColor(Red, Camera.Target.ReadBack());
    }

    [Fact]
    public void Hooks_can_change_the_projection_before_and_the_picture_after()
    {
        Show(Square(0.1f), Unlit(Red));
        // Vectors are rows here, so a factor on the right acts after the projection. In an
        // orthographic view w is 1, and the square moves by 0.5 of the range from -1 to 1.
        Camera.BeforeRender.AddListener(() => Camera.Projection *= Matrix4x4.CreateTranslation(0.5f, 0, 0));
        Picture? seen = null;
        Camera.AfterRender.AddListener(target =>
        {
            seen = target.ReadBack();
            FullScreenPass.Clear(target, Green);
        });

        AssertColor(Green, Host.Draw());
        AssertColor(Red, seen!, 0.5f);
        Camera.ResetProjection();
        Assert.Equal(0.5f, Camera.WorldToViewport(Vector3.Zero).X);
    }

    [Fact]
    public void A_snapshot_shows_one_tree_with_straight_alpha_and_leaves_the_camera_as_it_was()
    {
        var tree = Show(Square(0.2f), Unlit(Red), x: -0.5f).Owner;
        // The local x of 1 is kept under the new parent at -0.5, so this square stands at 0.5.
        Show(Square(0.2f), Veil(Green, 3000), x: 1).Owner.SetParent(tree);
        Show(Square(0.2f), Unlit(Blue));
        // White with no alpha must not tint the half-transparent green. The middle stays clear
        // because the blue square is outside the tree.
        Camera.BackgroundColor = Color.White with { A = 0 };
        var picture = Gallery.Keep(Snapshot.Take(tree, Camera, 100, 100), "drawing/snapshot");

        AssertColor(Red, picture, -0.5f);
        AssertColor(Green with { A = 0.5f }, picture, 0.5f);
        AssertColor(Color.Clear, picture);
        Assert.Null(Camera.Target);
    }

    [Fact]
    public void The_overlay_is_drawn_over_the_scene_and_what_it_leaves_behind_does_not_harm_the_next_frame()
    {
        var material = Unlit(Color.White);
        Show(Square(1), material);
        using var skia = GRContext.CreateGl(GRGlInterface.CreateOpenGl(Gpu.GetProcAddress));
        Frame.Overlay.AddListener(Paint);
        Host.Draw();
        // Set only after the first overlay, so the texture is first used under the state Paint
        // left behind. A row length of 1 would garble its rows of two pixels.
        material.SetTexture("_MainTex", Quarters());
        var picture = Draw("overlay");
        Frame.Overlay.RemoveListener(Paint);

        AssertColor(Color.Black, picture, -0.9f, 0.9f);
        AssertColor(Blue, picture, -0.1f, 0.1f);
        AssertColor(Green, picture, 0.5f, -0.5f);

        void Paint(OverlayTarget target)
        {
            // The engine has changed OpenGL state since Skia last drew, so Skia must forget the
            // state it has cached.
            skia.ResetContext();
            var framebuffer = new GRGlFramebufferInfo(target.Framebuffer, (uint)GLEnum.Rgba8);
            using var backend = new GRBackendRenderTarget(target.Width, target.Height, 0, target.StencilBits, framebuffer);
            using var surface = SKSurface.Create(skia, backend, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
            using var black = new SKPaint { IsAntialias = true };
            surface.Canvas.DrawCircle(10, 10, 40, black);
            skia.Flush();
            // These three settings are still in force when Paint returns, so the next frame must
            // set its own or lose its colours.
            Gpu.Api.ColorMask(false, false, false, false);
            Gpu.Api.Enable(EnableCap.ScissorTest);
            Gpu.Api.PixelStore(PixelStoreParameter.UnpackRowLength, 1);
        }
    }

    [Fact]
    public void A_frame_with_moving_bones_shapes_and_colours_allocates_nothing()
    {
        var (mesh, material, bone) = (Square(), new RenderMaterial(Shader.ToonName), new SceneObject("Bone"));
        mesh.BoneWeights = [.. Enumerable.Repeat(BoneWeight.Rigid(0), 4)];
        mesh.BindPoses = [Matrix4x4.Identity];
        mesh.AddBlendShapeFrame("Grow", 100, mesh.Vertices);
        material.SetTexture("_MainTex", Quarters());
        var skin = bone.AddComponent(new SkinnedRenderer { Mesh = mesh, Material = material, Bones = [bone] });
        Show(Square(), Veil(Red, 3000), z: -1);
        Shine(Vector3.UnitZ);

        // The first run bears the cost of whatever is created on first use. The second repeats the
        // same values and must allocate nothing on this thread.
        BytesOfFrames();
        Assert.Equal(0, BytesOfFrames());

        long BytesOfFrames()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 1; i <= 20; i++)
            {
                bone.Transform.LocalPosition = new Vector3(i / 100f, 0, 0);
                skin.SetBlendShapeWeight(0, i);
                material.SetColor("_Color", Grey with { R = i / 20f });
                Host.StepAndDraw();
            }

            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    private static RenderMaterial Veil(Color color, int queue)
    {
        var material = Unlit(color with { A = 0.5f });
        material.SetFloat("_SrcBlend", (int)BlendFactor.SrcAlpha);
        material.SetFloat("_DstBlend", (int)BlendFactor.OneMinusSrcAlpha);
        // Without depth writes, a near veil that is drawn first does not hide a farther one.
        material.SetFloat("_ZWrite", 0);
        material.RenderQueue = queue;
        return material;
    }
}
