/*
 * Checks the path of pixels from memory or a file to the GPU and back. Most tests draw into a
 * small RenderTexture or through the host, read the result back and compare one point with a
 * colour worked out by hand. Points run from -1 to 1 with y upwards, and Quarters() has red at the
 * lower left, green at the lower right and blue at the upper left.
 */
using Kelvo.Engine.Drawing;

namespace Kelvo.Engine.Tests.Drawing;

public sealed class TextureTests : DrawingTest
{
    [Fact]
    public void A_pass_gets_its_source_upright_and_every_kind_of_property()
    {
        var material = new RenderMaterial(Shader.FromText("Kinds", """
            #float _Share 1
            #texture _MainTex
            #float _Unset 0.25
            #matrix _Swap
            #color _Added 0 0 0 0
            #texture _Absent 0 0 0 0.5
            void main()
            {
                fragColor = _Swap * texture(_MainTex, uv * _MainTexPlacement.xy + _MainTexPlacement.zw) * _Share + _Added;
            #ifdef FAINT
                fragColor.a = _Unset + texture(_Absent, uv).a;
            #endif
            }
            """));
        material.SetFloat("_Share", 0.5f);
        material.SetColor("_Added", new Color(0.1f, 0, 0, 0));
        // Turns red into green, green into blue and blue into red, counting vectors as rows. A
        // transposed upload would turn red into blue, so the test also fixes the matrix order.
        material.SetMatrix("_Swap", new Matrix4x4 { M12 = 1, M23 = 1, M31 = 1, M44 = 1 });
        var target = new RenderTexture(8, 8);
        FullScreenPass.Draw(Quarters(), target, material);
        // Red becomes (0, 1, 0, 1), halved by _Share to (0, 0.5, 0, 0.5), and _Added puts 0.1 on
        // red.
        AssertColor(new Color(0.1f, 0.5f, 0, 0.5f), target.ReadBack(), -0.5f, -0.5f);

        material.Keywords = ["not a name", "FAINT"];
        material.SetTextureOffset("_MainTex", new Vector2(0, 0.5f));
        // Without a source the material keeps the quarters from the draw before. The offset moves
        // the sample from v 0.25 to 0.75, which is blue; swapped to red this gives 0.5 + 0.1 =
        // 0.6. Alpha is the declared defaults, 0.25 + 0.5.
        FullScreenPass.Draw(null, target, material);
        AssertColor(new Color(0.6f, 0, 0, 0.75f), target.ReadBack(), -0.5f, -0.5f);
    }

    [Fact]
    public void A_render_texture_is_transparent_when_new_or_released_and_keeps_its_content_under_a_blended_pass()
    {
        var target = new RenderTexture(3, 5);
        AssertColor(Color.Clear, target.ReadBack());

        FullScreenPass.Clear(target, Red);
        FullScreenPass.Draw(null, target, new RenderMaterial(Shader.FromText("Veil", """
            #pass VEIL source=SrcAlpha destination=OneMinusSrcAlpha
            void main() { fragColor = vec4(0, 0, 1, 0.5); }
            """)));
        AssertColor(new Color(0.5f, 0, 0.5f), target.ReadBack());

        target.Release();
        Assert.False(target.IsCreated);
        AssertColor(Color.Clear, target.ReadBack());
    }

    [Fact]
    public void New_pixels_reach_the_gpu_and_stay_there_when_the_texture_is_no_longer_readable()
    {
        var (texture, target) = (new Texture2D(1, 1, TextureFormat.Rgb24, hasMipmaps: true), new RenderTexture(1, 1));
        // This draw puts the empty texture on the GPU first, so the later bytes have to replace
        // something already uploaded.
        FullScreenPass.Draw(texture, target);
        AssertColor(Color.Black, target.ReadBack());

        // One Rgb24 pixel takes three bytes; the fourth is surplus and must be ignored.
        texture.SetRawBytes([0, 255, 0, 7]);
        texture.MakeUnreadable();
        FullScreenPass.Draw(texture, target);

        AssertColor(Green, target.ReadBack());
        AssertColor(Green, texture.ReadBack());
        Assert.Throws<InvalidOperationException>(texture.GetPixels);
    }

    [Fact]
    public void A_texture_that_is_destroyed_or_too_large_is_drawn_as_none()
    {
        var (material, texture) = (Unlit(Grey), Quarters());
        material.SetTexture("_MainTex", texture);
        Show(Square(), material);
        AssertColor(Grey * Blue, Host.Draw(), -0.25f, 0.25f);

        texture.DestroyNow();
        AssertColor(Grey, Host.Draw(), -0.25f, 0.25f);

        material.SetTexture("_MainTex", new Texture2D(Gpu.MaxTextureSize + 1, 1) { Name = "Panorama" });
        Host.Draw();
        // The colour is that of the material alone, as if the texture were white, and the error
        // names the texture.
        AssertColor(Grey, Host.Draw());
        Assert.Contains("Panorama", TakeError());
    }

    [Fact]
    public void The_gpu_gets_back_what_is_destroyed_or_forgotten()
    {
        var destroyed = Quarters();
        uint[] names = [destroyed.GlName, ForgottenName()];
        Host.Draw();
        destroyed.DestroyNow();
        GC.Collect();
        // Finalizers run on a thread of their own, so the names are checked only after another
        // Host.Draw, in which the engine can delete them.
        GC.WaitForPendingFinalizers();
        Host.Draw();

        Assert.DoesNotContain(names, Gpu.Api.IsTexture);

        // Without inlining, no temporary in the test method can keep the texture reachable during
        // the collection.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static uint ForgottenName() => Quarters().GlName;
    }

    [Fact]
    public void Files_keep_rows_upright_and_png_keeps_even_the_colour_of_transparent_pixels()
    {
        var picture = new Picture(16, 32);
        // 256 pixels are 16 rows of 16, the lower half, since row 0 is at the bottom. Alpha 0
        // would wipe out the red if the encoder premultiplied.
        picture.Pixels.AsSpan(0, 256).Fill(new Color32(200, 30, 30, 0));
        picture.Pixels.AsSpan(256).Fill(new Color32(30, 30, 200, 100));

        Assert.Equal(picture.Pixels, Picture.Decode(picture.EncodePng()).Pixels);
        AssertColor(new Color32(200, 30, 30), Picture.Decode(picture.EncodeJpeg()), y: -0.5f, tolerance: 6);
        // Skia counts rows from the top, so its pixel (0, 0) must come from the upper half, with
        // alpha 100.
        using var seenByOthers = SkiaSharp.SKBitmap.Decode(picture.EncodePng());
        Assert.Equal(100, seenByOthers.GetPixel(0, 0).Alpha);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(300)]
    public void A_file_that_is_cut_short_is_refused(int length)
    {
        var noise = new Picture(32, 32);
        // Noise hardly compresses, so the PNG is surely longer than 300 bytes. A cut at 20 falls
        // inside the header chunk, which ends at byte 33.
        new Random(1).NextBytes(System.Runtime.InteropServices.MemoryMarshal.AsBytes(noise.Pixels.AsSpan()));
        Assert.Throws<InvalidDataException>(() => Picture.Decode(noise.EncodePng().AsSpan(0, length)));
    }
}
