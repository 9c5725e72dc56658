using System.Text;

namespace Kelvo.Engine.Files;

public enum WebOutcome
{
    Success,

    /// <summary>No complete answer came: no connection, a broken one, the time-out, or the request was aborted.</summary>
    NetworkError,

    /// <summary>The server answered with a status that is no success.</summary>
    HttpError,

    /// <summary>The answer could not be written to its file.</summary>
    FileError,
}

/// <summary>How a <see cref="WebGet"/> ended.</summary>
/// <param name="Status">The HTTP status; 0 without an answer.</param>
/// <param name="Error">What went wrong, for the log; empty after a success.</param>
/// <param name="Body">Empty when it went to a file.</param>
public sealed record WebResult(Uri Uri, WebOutcome Outcome, int Status, string Error, byte[] Body)
{
    public string Text => Encoding.UTF8.GetString(Body);

    /// <summary>Throws an error that names the address; the details are its inner exception.</summary>
    public WebResult ThrowIfFailed()
    {
        if (Outcome == WebOutcome.Success)
            return this;

        var what = Outcome switch
        {
            WebOutcome.NetworkError => "Network Error",
            WebOutcome.HttpError => "HTTP Error",
            _ => "The download handler is not done",
        };
        throw new IOException($"{what}: {Uri.OriginalString}", new IOException(Error));
    }
}
