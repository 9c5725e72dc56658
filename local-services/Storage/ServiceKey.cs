using System.Security.Cryptography;
using System.Text;

namespace Kelvo.LocalServices;

/// <summary>
/// The services' one secret, in a file that only its owner can read. Private services let in whoever has it; all services sign
/// with it.
/// </summary>
internal sealed class ServiceKey(string text)
{
    private const int Length = 64;

    public string Text => text;

    public static ServiceKey ReadOrMake(string path)
    {
        var isThere = File.Exists(path);
        if (!isThere || File.ReadAllText(path).Length != Length)
            Make(path, replace: isThere);

        return new ServiceKey(File.ReadAllText(path));
    }

    /// <summary>Compares two secrets in a time that tells nothing about them.</summary>
    public static bool AreEqual(string? given, string expected) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given ?? ""), Encoding.UTF8.GetBytes(expected));

    /// <summary>Gives a text that only these services can make from the message.</summary>
    public string Sign(string purpose, string message) => Convert.ToHexStringLower(
        HMACSHA256.HashData(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes($"{purpose}\n{message}")));

    private static void Make(string path, bool replace)
    {
        var beside = $"{path}.{Guid.NewGuid():N}";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        using (var file = new FileStream(beside, options))
        {
            file.Write(Encoding.ASCII.GetBytes(RandomNumberGenerator.GetHexString(Length, lowercase: true)));
            file.Flush(flushToDisk: true);
        }

        try
        {
            File.Move(beside, path, replace);
        }
        catch (IOException) when (File.Exists(path))
        {
            // The services of another build were quicker.
            File.Delete(beside);
        }
    }
}
