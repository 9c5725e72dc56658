using System.Text;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.Extensions.Primitives;
using Microsoft.Net.Http.Headers;

namespace Kelvo.LocalServices;

/// <summary>
/// The fields of a posted form, URL-encoded or multipart. Its files go straight to the disk, and are deleted with it unless a
/// store has kept them.
/// </summary>
internal sealed class Form : IDisposable
{
    private const int MostFields = 512;
    private const int LongestField = 64 << 10;
    private const int LongestTexts = 256 << 10;
    private const int BufferSize = 256 << 10;

    private readonly Dictionary<string, IncomingFile> files = [];
    private Dictionary<string, StringValues> fields = [];

    /// <summary>The last field of that name; null when there is none.</summary>
    public string? this[string name] => fields.GetValueOrDefault(name) is [.., var last] ? last : null;

    /// <summary>The size of its files in bytes; 0 when it has none.</summary>
    public long FileLength => files.Values.Sum(file => file.Stream.Length);

    /// <param name="fileFields">The fields that are files, each with its greatest size in bytes.</param>
    public static async Task<Form> Read(HttpContext context, FileStore store, params (string Name, int Limit)[] fileFields)
    {
        var form = new Form();
        try
        {
            await form.ReadBody(context.Request, store, fileFields);
            return form;
        }
        catch
        {
            form.Dispose();
            throw;
        }
    }

    public string Required(string name) =>
        this[name] is { Length: > 0 } value ? value : throw Refusal.Invalid(name, "is missing");

    /// <summary>Null when no field has that name, which for an update means "leave it as it is".</summary>
    public IReadOnlyList<string>? List(string name) =>
        fields.TryGetValue(name, out var values) ? [.. values.OfType<string>()] : null;

    public IncomingFile? File(string name) => files.GetValueOrDefault(name);

    public IncomingFile RequiredFile(string name) => File(name) ?? throw Refusal.Invalid(name, "is missing");

    public void Dispose()
    {
        foreach (var file in files.Values)
            file.Dispose();
    }

    /// <summary>Tells a body that is cut or malformed from a failure of our own disk, which throws the same exceptions.</summary>
    private static async ValueTask<T> Reading<T>(ValueTask<T> read)
    {
        try
        {
            return await read;
        }
        catch (Exception error) when (error is (IOException or InvalidDataException) and not BadHttpRequestException)
        {
            throw Refusal.Malformed($"The form cannot be read. {error.Message}");
        }
    }

    private static async Task Copy(Stream from, Stream to, string name, int limit)
    {
        using var buffer = System.Buffers.MemoryPool<byte>.Shared.Rent(BufferSize);
        for (var length = 0L; await Reading(from.ReadAsync(buffer.Memory)) is > 0 and var count;)
        {
            length += count;
            if (length > limit)
                throw Refusal.TooLarge($"\"{name}\" is larger than {limit} bytes.");

            to.Write(buffer.Memory.Span[..count]);
        }
    }

    private async Task ReadBody(HttpRequest request, FileStore store, (string Name, int Limit)[] fileFields)
    {
        if (request.ContentType is null && request.ContentLength is null or 0)
            return;

        var type = MediaTypeHeaderValue.TryParse(request.ContentType, out var parsed) ? parsed : null;
        if (type?.MediaType.Equals("application/x-www-form-urlencoded", StringComparison.OrdinalIgnoreCase) is true)
        {
            var reader = new FormPipeReader(request.BodyReader) { ValueCountLimit = MostFields };
            fields = await Reading(new ValueTask<Dictionary<string, StringValues>>(reader.ReadFormAsync()));
        }
        else if (type is { Boundary.Length: > 0 and < 128 })
        {
            var boundary = HeaderUtilities.RemoveQuotes(type.Boundary).ToString();
            await ReadParts(new MultipartReader(boundary, request.Body, BufferSize), store, fileFields);
        }
        else
        {
            throw Refusal.Malformed("The body must be a form, URL-encoded or multipart.");
        }
    }

    private async Task ReadParts(MultipartReader reader, FileStore store, (string Name, int Limit)[] fileFields)
    {
        var textLength = 0L;
        for (var count = 1; await Reading(new ValueTask<MultipartSection?>(reader.ReadNextSectionAsync())) is { } part; count++)
        {
            var name = HeaderUtilities.RemoveQuotes(part.GetContentDispositionHeader()?.Name ?? "").ToString();
            if (count > MostFields || files.ContainsKey(name))
                throw Refusal.Malformed("The form has too many fields, or the same file twice.");

            if (Array.Find(fileFields, field => field.Name == name) is { Name: not null, Limit: var limit })
            {
                var file = files[name] = store.Begin(name);
                await Copy(part.Body, file.Stream, name, limit);
            }
            else
            {
                using var text = new MemoryStream();
                await Copy(part.Body, text, name, LongestField);
                textLength += name.Length + text.Length;
                if (textLength > LongestTexts)
                    throw Refusal.TooLarge($"The form's texts are longer than {LongestTexts} bytes.");

                fields[name] = StringValues.Concat(fields.GetValueOrDefault(name), Encoding.UTF8.GetString(text.ToArray()));
            }
        }
    }
}
