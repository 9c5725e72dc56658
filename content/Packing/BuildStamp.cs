using System.Text;
using Kelvo.Engine.Files;

namespace Kelvo.Content.Packing;

/// <summary>A file that says from which inputs one step of the build was last finished.</summary>
/// <param name="otherInputs">Stands for whatever the step depends on besides <paramref name="inputFiles"/>.</param>
internal sealed class BuildStamp(string path, string otherInputs, IEnumerable<string> inputFiles)
{
    public string Digest { get; } = Hash128.Of(Encoding.UTF8.GetBytes(string.Join('\n', inputFiles
        .Order(StringComparer.Ordinal)
        .Select(input => new FileInfo(input))
        .Select(file => $"{file.Name} {file.Length} {file.LastWriteTimeUtc.Ticks}")
        .Append(otherInputs)))).ToString();

    public bool IsCurrent => File.Exists(path) && File.ReadAllText(path) == Digest;

    /// <summary>Runs the step unless the stamp is current. A step that fails leaves no stamp.</summary>
    public void Renew(Action step)
    {
        if (IsCurrent)
            return;

        File.Delete(path);
        step();
        File.WriteAllText(path, Digest);
    }
}
