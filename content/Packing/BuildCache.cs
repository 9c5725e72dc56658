using System.Text;
using Kelvo.Engine.Files;

namespace Kelvo.Content.Packing;

/// <summary>Keeps what is slow to make, under a key that names everything it was made from.</summary>
public sealed class BuildCache(string folder)
{
    private readonly HashSet<string> used = [];

    public byte[] Get(string key, Func<byte[]> make)
    {
        var path = Path.Combine(folder, Hash128.Of(Encoding.UTF8.GetBytes(key)).ToString());
        used.Add(path);
        if (!File.Exists(path))
            SafeFile.Replace(path, make());

        return File.ReadAllBytes(path);
    }

    /// <summary>Deletes what this build has not asked for.</summary>
    public void Sweep()
    {
        foreach (var path in Directory.GetFiles(folder).Except(used))
            File.Delete(path);
    }
}
