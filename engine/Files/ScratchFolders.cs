namespace Kelvo.Engine.Files;

/// <summary>Points <see cref="Folders"/> at a new, empty place, and removes that place when disposed.</summary>
public sealed class ScratchFolders : IDisposable
{
    private readonly string replaced = Folders.Root;

    public ScratchFolders() => Folders.Root = Root;

    public string Root { get; } = Directory.CreateTempSubdirectory("kelvo-").FullName;

    public void Dispose()
    {
        Folders.Root = replaced;
        Directory.Delete(Root, recursive: true);
    }
}
