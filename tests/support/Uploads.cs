/*
 * Builds upload files in memory: a binary glTF of a short JSON text and random bytes, and a PNG in
 * two colours.
 */
using System.Text;
using SkiaSharp;

namespace Kelvo.Testing;

/// <summary>Makes the smallest files that the services take.</summary>
public static class Uploads
{
    /// <summary>
    /// Its byteLength of 36 is fixed text and matches the default binaryLength of Vrm; another
    /// length needs other JSON to agree.
    /// </summary>
    public const string VrmJson = """
        {"asset":{"version":"2.0"},"buffers":[{"byteLength":36}],"bufferViews":[{"buffer":0,"byteLength":36}],
        "accessors":[{"count":6}],"meshes":[{"primitives":[{"attributes":{"POSITION":0},"targets":[{},{}]}]}],
        "skins":[{"joints":[0,1]},{"joints":[1,2]}],"materials":[{"name":"Skin","extensions":{"KHR_materials_unlit":{}}}],
        "extensions":{"VRM":{"specVersion":"0.0","humanoid":{},"materialProperties":[{"name":"Skin","shader":"VRM/MToon"}]}}}
        """;

    /// <summary>Its binary data is noise, so no two files are equal.</summary>
    public static byte[] Vrm(int binaryLength = 36, string json = VrmJson)
    {
        // Chunks must fill whole groups of four bytes, so 401 characters are padded with spaces to
        // 404. This counts characters, so it holds for ASCII only.
        var text = Encoding.UTF8.GetBytes(json.PadRight((json.Length + 3) / 4 * 4));
        var noise = new byte[binaryLength];
        Random.Shared.NextBytes(noise);
        // The 28 is the file header of 12 bytes and two chunk headers of 8.
        return
        [
            .. "glTF"u8, 2, 0, 0, 0, .. BitConverter.GetBytes(28 + text.Length + binaryLength),
            .. BitConverter.GetBytes(text.Length), .. "JSON"u8, .. text,
            .. BitConverter.GetBytes(binaryLength), .. "BIN\0"u8, .. noise,
        ];
    }

    /// <summary>It is blue, with the middle half of its height red.</summary>
    public static byte[] Png(int width = 200, int height = 400)
    {
        using var pixels = new SKBitmap(width, height);
        pixels.Erase(SKColors.Blue);
        // At the default height of 400, rows 100 to 299 turn red.
        pixels.Erase(SKColors.Red, SKRectI.Create(0, height / 4, width, height / 2));
        using var png = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
