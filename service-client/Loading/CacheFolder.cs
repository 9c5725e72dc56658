using System.Diagnostics.CodeAnalysis;
using Kelvo.Engine.Files;

namespace KelvoSDK;

/// <summary>Keeps a cache's files. Their names come from replies, so any that is not a plain name is refused.</summary>
public sealed class CacheFolder(string folder)
{
    public string Location => folder;

    /// <exception cref="ArgumentException">The name could lead out of the folder.</exception>
    public string PathOf(string? name) => IsPlain(name)
        ? Path.Combine(folder, name)
        : throw new ArgumentException($"\"{name}\" is not a plain file name.", nameof(name));

    public bool Has(string? name) => IsPlain(name) && File.Exists(PathOf(name));

    public byte[] Read(string? name) => File.ReadAllBytes(PathOf(name));

    public void Write(string? name, byte[] bytes) => SafeFile.Replace(PathOf(name), bytes);

    public void Delete(string? name)
    {
        if (Has(name))
            File.Delete(PathOf(name));
    }

    private static bool IsPlain([NotNullWhen(true)] string? name) =>
        name is not (null or "" or "." or "..") && !name.Any(letter => char.IsControl(letter) || letter is '/' or '\\' or ':');
}
