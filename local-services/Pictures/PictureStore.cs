using SkiaSharp;

namespace Kelvo.LocalServices;

/// <summary>Keeps pictures as they were uploaded, and each smaller size from the first time that it is asked for.</summary>
public sealed class PictureStore
{
    public const int LargestFile = 32 << 20;
    public const int LongestSide = 8192;

    internal const string Insertion = "INSERT INTO Pictures VALUES (@Id, @Width, @Height, @ContentType)";

    /// <summary>Enough for a photo that fills the largest screens.</summary>
    private const int MostPixels = LongestSide * 4320;

    private readonly Database database;
    private readonly FileStore files;
    private readonly HeavyWork work;

    /// <summary>Held while a picture's folder is deleted or gets a thumbnail, so that none is left behind.</summary>
    private readonly Lock folders = new();

    internal PictureStore(Database database, FileStore files, HeavyWork work)
    {
        this.database = database;
        this.files = files;
        this.work = work;
    }

    /// <summary>Gives <see cref="Picture.None"/> for a record without a picture.</summary>
    public Picture Of(string? id) => (id is null ? null : Find(id)) ?? Picture.None;

    internal static Picture Describe(string id, SKCodec codec) => new()
    {
        Id = id,
        Width = codec.Info.Width,
        Height = codec.Info.Height,
        ContentType = codec.EncodedFormat == SKEncodedImageFormat.Png ? "image/png" : "image/jpeg",
    };

    internal Picture? Find(string id) =>
        id == Picture.None.Id ? Picture.None : database.Find<Picture>("SELECT * FROM Pictures WHERE Id = @id", new { id });

    /// <summary>
    /// Checks and stores pictures together with the change that uses them: if either fails, nothing of both remains.
    /// </summary>
    /// <param name="change">Gets the id of each upload, or null where there was none.</param>
    internal void AddWith(IncomingFile?[] uploads, Action<System.Data.IDbConnection, string?[]> change)
    {
        var pictures = Array.ConvertAll(uploads, upload => upload is null ? null : Inspect(upload));
        try
        {
            foreach (var (upload, picture) in uploads.Zip(pictures))
                upload?.KeepAs(FileOf(picture!.Id, PictureSize.Original));

            database.Write(connection =>
            {
                connection.Execute(Insertion, pictures.OfType<Picture>());
                change(connection, Array.ConvertAll(pictures, picture => picture?.Id));
            });
        }
        catch
        {
            foreach (var picture in pictures.OfType<Picture>())
                DeleteFiles(picture.Id);

            throw;
        }
    }

    /// <summary>The size of the uploaded file in bytes.</summary>
    internal long LengthOf(string id) =>
        new FileInfo(FileOf(id, PictureSize.Original)) is { Exists: true, Length: var length } ? length : 0;

    /// <summary>When the picture was uploaded.</summary>
    internal long TimeOf(string id) =>
        new DateTimeOffset(File.GetLastWriteTimeUtc(FileOf(id, PictureSize.Original))).ToUnixTimeSeconds();

    /// <summary>Deletes a picture that no record names any more.</summary>
    internal void Delete(string id)
    {
        database.Execute("DELETE FROM Pictures WHERE Id = @id", new { id });
        DeleteFiles(id);
    }

    /// <param name="size">Null for the picture as it was uploaded.</param>
    internal async Task<FileStream> Open(Picture picture, PictureSize? size, CancellationToken cancel)
    {
        var path = FileOf(picture.Id, size?.Name ?? PictureSize.Original);
        try
        {
            if (size is not null && !File.Exists(path))
                path = await work.Run($"thumbnails of {OwnerOf(picture)}", () => MakeThumbnail(picture, size, path), cancel);

            return new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
        }
        catch (Exception error) when (error is IOException or InvalidDataException && Find(picture.Id) is null)
        {
            // Its owner has replaced or deleted it meanwhile.
            throw Refusal.NotFound("picture");
        }
    }

    private static Picture Inspect(IncomingFile upload)
    {
        upload.Stream.Position = 0;
        using var stream = new SKManagedStream(upload.Stream, disposeManagedStream: false);
        using var codec = SKCodec.Create(stream);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg })
            throw Refusal.Invalid(upload.Field, "is no PNG or JPEG picture");

        // A few kilobytes can claim gigabytes of pixels.
        if (Math.Max(codec.Info.Width, codec.Info.Height) > LongestSide || codec.Info.Width * codec.Info.Height > MostPixels)
            throw Refusal.TooLarge($"\"{upload.Field}\" is longer than {LongestSide} pixels, or has more than {MostPixels}.");

        using var pixels = new SKBitmap(codec.Info.Width, codec.Info.Height);
        if (codec.GetPixels(pixels.Info, pixels.GetPixels()) != SKCodecResult.Success)
            throw Refusal.Invalid(upload.Field, "is a damaged picture");

        return Describe(Database.NewId(), codec);
    }

    /// <summary>Null for a contest's picture.</summary>
    private string? OwnerOf(Picture picture) => database.Find<string>(
        """
        SELECT OwnerId FROM Media WHERE PictureId = @Id
        UNION ALL SELECT OwnerId FROM Models WHERE @Id IN (PortraitId, FullBodyId) LIMIT 1
        """,
        new { picture.Id });

    private string MakeThumbnail(Picture picture, PictureSize size, string path)
    {
        // Others may have waited for the same.
        if (File.Exists(path))
            return path;

        var original = FileOf(picture.Id, PictureSize.Original);
        using var file = files.Begin(size.Name);
        file.Stream.Write(Drawings.Thumbnail(original, size.For(picture)));
        lock (folders)
        {
            if (File.Exists(original))
                file.KeepAs(path);
        }

        return path;
    }

    private string FileOf(string id, string size) => Path.Combine(files.PathOf("pictures", id), size);

    private void DeleteFiles(string id)
    {
        lock (folders)
        {
            if (new DirectoryInfo(files.PathOf("pictures", id)) is { Exists: true } folder)
                folder.Delete(recursive: true);
        }
    }
}
