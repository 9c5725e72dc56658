using System.Text;
using Kelvo.Content.Figures;
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Content.Thumbnails;
using Kelvo.Content.Worlds;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;

namespace Kelvo.Content;

/// <summary>Turns the art into the folder that the local services hand out.</summary>
public sealed class ContentBuild(string artFolder, string outputFolder)
{
    /// <summary>The folder of a second catalogue for tests, inside the first: the same names, all with other ids.</summary>
    public const string NextEdition = "next";

    private string CharactersFolder => Path.Combine(artFolder, "characters");
    private string WorldsFolder => Path.Combine(artFolder, "worlds");
    private string StampFile => Path.Combine(outputFolder, "stamp");

    /// <summary>Whether the last build was finished, by this program, from the art and the shaders as they are now.</summary>
    public bool IsUpToDate => File.Exists(StampFile) && File.ReadAllText(StampFile) == Stamp();

    public void Run()
    {
        var stamp = Stamp();
        Directory.CreateDirectory(outputFolder);
        File.Delete(StampFile);

        var art = new ArtFolder(CharactersFolder);
        var cache = new BuildCache(Path.Combine(outputFolder, "cache"));
        var pack = StarterPack.Make(art, cache);
        var thumbnails = Photographer.Thumbnails(pack, cache);
        Parallel.Invoke(
            () => pack.WriteTo(outputFolder, thumbnails),
            () => StarterPack.Make(art, cache, NextEdition).WriteTo(Path.Combine(outputFolder, NextEdition), thumbnails));
        WriteScenes(pack, cache);
        cache.Sweep();
        File.WriteAllText(StampFile, stamp);
    }

    private void WriteScenes(Pack pack, BuildCache cache)
    {
        using var host = new TestHost();
        var figures = new FigureExporter(host, pack.Storage, cache);
        WelcomeSet.Write(new WorldArt(Path.Combine(WorldsFolder, "Welcome")), figures, outputFolder);

        var addresses = new AddressTableWriter();
        addresses.WriteTo(Path.Combine(outputFolder, AddressTable.Folder));
    }

    private string Stamp()
    {
        var files = Directory.GetFiles(CharactersFolder, "*", SearchOption.AllDirectories)
            .Concat(Directory.GetFiles(WorldsFolder, "*", SearchOption.AllDirectories))
            .Concat(StarterPack.ModelTypes.SelectMany(Photographer.ResourceFiles))
            .Concat(Directory.GetFiles(AppContext.BaseDirectory, "Kelvo*.dll"))
            .Order(StringComparer.Ordinal)
            .Select(path => new FileInfo(path))
            .Select(file => $"{file.Name} {file.Length} {file.LastWriteTimeUtc.Ticks}");
        return Hash128.Of(Encoding.UTF8.GetBytes(string.Join('\n', files))).ToString();
    }
}
