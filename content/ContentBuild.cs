using System.Reflection;
using Kelvo.Content.Animations;
using Kelvo.Content.Figures;
using Kelvo.Content.Packing;
using Kelvo.Content.Photo;
using Kelvo.Content.Samples;
using Kelvo.Content.Sources;
using Kelvo.Content.Thumbnails;
using Kelvo.Content.Worlds;
using Kelvo.Content.Worlds.Things;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using KelvoCore.AssetStorage;

namespace Kelvo.Content;

/// <summary>Turns the art into the folder that the local services hand out.</summary>
public sealed class ContentBuild(string artFolder, string outputFolder)
{
    /// <summary>The folder of a second catalogue for tests, inside the first: the same names, all with other ids.</summary>
    public const string NextEdition = "next";

    /// <summary>With the builder's own sources, the code that decides what a preset's bytes are.</summary>
    private static readonly string[] CharacterLibraries = ["Kelvo.Engine.dll", "KelvoCore.dll", "KelvoCore.Protobuf.dll"];

    private string CharactersFolder => Path.Combine(artFolder, "characters");
    private string WorldsFolder => Path.Combine(artFolder, "worlds");
    private string SamplesFolder => Path.Combine(outputFolder, "samples");
    private string PhotoFolder => Path.Combine(artFolder, "photo");

    /// <summary>The characters take longest, and a change in the program's pages does not concern them.</summary>
    private BuildStamp CharactersStamp => new(Path.Combine(outputFolder, "characters-stamp"), BuilderSources,
    [
        .. FilesIn(CharactersFolder),
        .. StarterPack.ModelTypes.SelectMany(Photographer.ResourceFiles),
        .. CharacterLibraries.Select(library => Path.Combine(AppContext.BaseDirectory, library)),
    ]);

    /// <summary>Scenes hold figures, and the program's components, controllers and clips.</summary>
    private BuildStamp WholeStamp => new(Path.Combine(outputFolder, "stamp"), CharactersStamp.Digest,
    [
        .. FilesIn(WorldsFolder),
        .. FilesIn(PhotoFolder),
        Path.Combine(artFolder, "animation", "clips.json"),
        .. FilesIn(BuiltInResources.Root),
        .. Directory.GetFiles(AppContext.BaseDirectory, "Kelvo*.dll"),
    ]);

    /// <summary>A digest that the project file makes. The builder's library won't do: it is made anew with the program.</summary>
    private static string BuilderSources => typeof(ContentBuild).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .Single(attribute => attribute.Key == "Sources").Value!;

    /// <summary>Whether the last build was finished, by this program, from the art and the shaders as they are now.</summary>
    public bool IsUpToDate => WholeStamp.IsCurrent;

    public void Run()
    {
        Directory.CreateDirectory(outputFolder);
        WholeStamp.Renew(() =>
        {
            CharactersStamp.Renew(WriteCharacters);
            WriteScenes();
        });
    }

    private static string[] FilesIn(string folder) => Directory.GetFiles(folder, "*", SearchOption.AllDirectories);

    private void WriteCharacters()
    {
        var art = new ArtFolder(CharactersFolder);
        var cache = new BuildCache(Path.Combine(outputFolder, "cache"));
        var pack = StarterPack.Make(art, cache);
        var thumbnails = Photographer.Thumbnails(pack, cache);
        Parallel.Invoke(
            () => pack.WriteTo(outputFolder, thumbnails),
            () => StarterPack.Make(art, cache, NextEdition).WriteTo(Path.Combine(outputFolder, NextEdition), thumbnails));

        using var host = new TestHost();
        new SampleWriter(host, pack.Storage, cache).Write(Sample.All(art), SamplesFolder);
        cache.Sweep();
    }

    private void WriteScenes()
    {
        using var host = new TestHost();
        using var storage = ContentFolder.Open(outputFolder);
        var cache = new BuildCache(Path.Combine(outputFolder, "cache", "scenes"));
        var figures = new FigureExporter(host, storage, cache);
        WelcomeSet.Write(new WorldArt(Path.Combine(WorldsFolder, "Welcome")), figures, outputFolder);
        Blockman.Write(host, outputFolder);

        var addresses = new AddressTableWriter();
        new PhotoArt(PhotoFolder).AddTo(addresses);
        new PlayerAnimations(Path.Combine(artFolder, "animation")).AddTo(addresses);
        WorldTemplates.AddTo(addresses);
        var exhibits = new Exhibits(figures, Sample.All(new ArtFolder(CharactersFolder)), SamplesFolder);
        new WorldList(WorldsFolder, new Townspeople(figures, artFolder), exhibits).AddTo(addresses);
        addresses.WriteTo(Path.Combine(outputFolder, AddressTable.Folder));
        cache.Sweep();
    }
}
