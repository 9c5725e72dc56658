using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Kelvo.Desktop;

/// <summary>
/// Finds the private services that are running, and tells them from another user's program that has taken their port. Whoever
/// passes for them is given the key and the tokens.
/// </summary>
internal static class RunningServices
{
    // Disposing an answer must close its connection at once, since that is how the services learn of it.
    private static readonly HttpClient Client = new(
        new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false, MaxResponseDrainSize = 0 })
    {
        Timeout = TimeSpan.FromSeconds(5),
    };

    /// <summary>Gives the answer that tells them of this window until it is disposed; null when they are not running.</summary>
    public static async Task<HttpResponseMessage?> TryJoin(string stateFolder, string recordsFolder)
    {
        var addressFile = Path.Combine(stateFolder, "address");
        try
        {
            if (!File.Exists(addressFile)
                || new Uri(File.ReadAllText(addressFile)) is not { IsLoopback: true, Scheme: "http" } address)
                return null;

            var isOurs = IsOurs(address);
            if (isOurs is false)
                return null;

            // Services of earlier builds can prove nothing, so that is asked only where the system does not tell.
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            var challenge = isOurs is null ? RandomNumberGenerator.GetHexString(32) : null;
            if (challenge is not null)
                request.Headers.Add("X-Kelvo-Challenge", challenge);

            var answer = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead);

            // The port may have changed hands just before it answered.
            if (HeaderOf(answer, "X-Kelvo-Services") == address.Segments[^1]
                && (challenge is null
                    ? IsOurs(address) is true
                    : HeaderOf(answer, "X-Kelvo-Proof") == ProofFor(challenge, address.Port, recordsFolder)))
                return answer;

            answer.Dispose();
            return null;
        }
        catch (Exception error) when (error is IOException or UriFormatException or HttpRequestException or TaskCanceledException
            || (error is UnauthorizedAccessException && OperatingSystem.IsWindows()))
        {
            // The address was left by services that are gone, or is just being replaced, when Windows refuses to read it.
            return null;
        }
    }

    /// <summary>What only services with the same key can answer, and only on that port.</summary>
    internal static string ProofFor(string challenge, int port, string recordsFolder) => Convert.ToHexStringLower(
        HMACSHA256.HashData(
            File.ReadAllBytes(Path.Combine(recordsFolder, "key")), Encoding.UTF8.GetBytes($"window\n{challenge}\n{port}")));

    private static bool? IsOurs(Uri address) => SocketOwner.IsOurs(new IPEndPoint(IPAddress.Loopback, address.Port), peer: null);

    private static string? HeaderOf(HttpResponseMessage answer, string name) =>
        answer.Headers.TryGetValues(name, out var values) ? values.FirstOrDefault() : null;
}
