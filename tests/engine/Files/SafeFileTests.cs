/*
 * Checks that SafeFile swaps a file's content as a whole, and that replacing and moving cope with
 * another reader. Both tests work in scratch folders that are removed at the end.
 */
using Kelvo.Engine.Files;

namespace Kelvo.Engine.Tests.Files;

public sealed class SafeFileTests
{
    [Fact]
    public void A_write_that_fails_halfway_leaves_the_old_file_and_nothing_beside_it()
    {
        using var folders = new ScratchFolders();
        var path = Path.Combine(Folders.Files, "models", "mine");
        // Nothing here creates the folder "models", so the first write has to.
        SafeFile.Replace(path, [9]);
        SafeFile.Replace(path, [1, 2]);

        Assert.Throws<IOException>(() => SafeFile.Replace(path, stream =>
        {
            stream.WriteByte(3);
            throw new IOException("The disk is full.");
        }));
        Assert.Equal([1, 2], File.ReadAllBytes(path));
        // A leftover temporary file would show up as a second entry.
        Assert.Equal([path], Directory.GetFiles(Path.GetDirectoryName(path)!));
    }

    [Fact]
    public void A_file_that_somebody_is_reading_is_replaced_and_renamed()
    {
        using var folders = new ScratchFolders();
        var path = Path.Combine(Folders.Files, "address");
        SafeFile.Replace(path, [1]);

        // Windows refuses until the reader is done.
        ReadForAMoment(path);
        SafeFile.Replace(path, [2]);
        ReadForAMoment(path);
        SafeFile.Move(path, $"{path}.old");
        Assert.Equal([2], File.ReadAllBytes($"{path}.old"));
    }

    private static void ReadForAMoment(string path)
    {
        // Opened before the method returns, so the caller is sure to meet an open file. It closes
        // 200 milliseconds later on another thread, and SafeFile has to hold out until then.
        var reader = File.OpenRead(path);
        _ = Task.Delay(200).ContinueWith(_ => reader.Dispose());
    }
}
