using System.Collections.Concurrent;
using SkiaSharp;

namespace Kelvo.LocalServices;

/// <summary>Hands out pictures and icons in the sizes that records name. The program asks for them without a token.</summary>
internal sealed class PictureService(PictureStore pictures)
{
    private readonly ConcurrentDictionary<SKSizeI, byte[]> placeholders = [];

    public void Map(Routes routes)
    {
        routes.Get("/pictures/{id}/{size}", GetPicture);
        routes.Get("/icons/{id}/{size}", GetIcon);
    }

    public static string IconPath(string accountId, string size) => $"/icons/{accountId}/{size}";

    private static PictureSize SizeOf(HttpContext context) =>
        PictureSize.Find(context.Route("size")) ?? throw Refusal.NotFound("size");

    private static IResult GetIcon(HttpContext context) => SizeOf(context) is { IsOfIcon: true } size
        ? Results.Bytes(Drawings.Icon(context.Route("id"), size.For(Picture.None)), "image/png")
        : throw Refusal.NotFound("size");

    private async Task<IResult> GetPicture(HttpContext context)
    {
        var picture = pictures.Find(context.Route("id")) ?? throw Refusal.NotFound("picture");
        var size = context.Route("size") == PictureSize.Original ? null : SizeOf(context);

        var file = picture == Picture.None ? null : await pictures.Open(picture, size, context.RequestAborted);

        // A new picture gets a new id. A failure to open one may pass, so it is not for browsers to keep.
        context.Response.Headers.CacheControl = "private, max-age=31536000, immutable";
        if (file is null)
        {
            var pixels = size?.For(picture) ?? new SKSizeI(picture.Width, picture.Height);
            return Results.Bytes(placeholders.GetOrAdd(pixels, Drawings.Placeholder), "image/png");
        }

        return Results.File(
            file, size is null ? picture.ContentType : "image/png", lastModified: File.GetLastWriteTimeUtc(file.SafeFileHandle));
    }
}
