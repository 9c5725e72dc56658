using System.Diagnostics;

namespace Kelvo;

/// <summary>Puts a finished file in the place of another.</summary>
internal static class FileMove
{
    private const int AccessDenied = unchecked((int)0x80070005);
    private const int SharingViolation = unchecked((int)0x80070020);

    public static void Replace(string source, string target, TimeSpan patience) =>
        Retry(() => File.Move(source, target, overwrite: true), target, patience);

    /// <summary>
    /// Windows refuses a move while anybody has one of the files open: a reader, a virus scanner. That soon passes, so it tries
    /// again for as long as <paramref name="patience"/> lasts. Any other failure is thrown at once.
    /// </summary>
    public static void Retry(Action move, string target, TimeSpan patience)
    {
        for (var clock = Stopwatch.StartNew(); ; Thread.Sleep(10))
        {
            try
            {
                move();
                return;
            }
            catch (Exception error) when (MayPass(error, target) && clock.Elapsed < patience)
            {
                // The next attempt tells.
            }
        }
    }

    /// <summary>
    /// Windows has one answer for a target that is being read, for a folder with a file that is, and for a target that can never
    /// be replaced.
    /// </summary>
    private static bool MayPass(Exception error, string target) => OperatingSystem.IsWindows()
        && (error.HResult == SharingViolation || (error.HResult == AccessDenied && !IsFixed(new FileInfo(target).Attributes)));

    /// <summary>Windows gives all attributes at once to what does not exist.</summary>
    private static bool IsFixed(FileAttributes target) =>
        (int)target != -1 && (target & (FileAttributes.ReadOnly | FileAttributes.Directory)) != 0;
}
