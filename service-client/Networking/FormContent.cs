using System.Net;

namespace KelvoSDK.Networking;

/// <summary>Writes a form as a request's body, and knows how far it has come.</summary>
internal sealed class FormContent : HttpContent
{
    private const int ChunkSize = 256 << 10;

    private readonly List<byte[]> pieces;
    private long sent;

    public FormContent(WebForm form)
    {
        pieces = form.Encode();
        Length = pieces.Sum(piece => piece.LongLength);
        Headers.TryAddWithoutValidation("Content-Type", form.ContentType);
    }

    public long Length { get; }

    public float Progress => Length == 0 ? 1 : (float)Interlocked.Read(ref sent) / Length;

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override async Task SerializeToStreamAsync(
        Stream stream, TransportContext? context, CancellationToken cancellationToken)
    {
        var total = 0L;
        foreach (var piece in pieces)
        {
            for (var start = 0; start < piece.Length; start += ChunkSize)
            {
                var chunk = piece.AsMemory(start, Math.Min(ChunkSize, piece.Length - start));
                await stream.WriteAsync(chunk, cancellationToken);
                total += chunk.Length;
                Interlocked.Exchange(ref sent, total);
            }
        }
    }

    protected override bool TryComputeLength(out long length)
    {
        length = Length;
        return true;
    }
}
