using System.Text.Json;
using SkiaSharp;

namespace Kelvo.LocalServices;

/// <summary>
/// Publishes the content's sample characters under the official account, and keeps a photo event running. Every step can be
/// repeated, so a run that was cut short is finished by the next, and a rebuilt sample becomes a new version of the same model.
/// </summary>
internal sealed class SamplePublisher(Records records, ServiceOptions options)
{
    private static readonly string[] PhotoTags = ["Kelvo", "portrait", "friends", "outfit", "ポートレート", "集合写真", "コーデ"];

    private readonly string folder = Path.Combine(options.ContentFolder, "samples");

    private Account Official => field ??= records.Accounts.Find(AccountName.OfficialId)!;

    public void Publish()
    {
        var list = new FileInfo(Path.Combine(folder, "samples.json"));
        if (!list.Exists)
            return;

        using var stamp = TakeStamp();
        if (stamp is null)
            return;

        var samples = JsonSerializer.Deserialize<Sample[]>(File.ReadAllBytes(list.FullName))!;
        var edition = BitConverter.GetBytes(list.LastWriteTimeUtc.Ticks);
        var published = new byte[edition.Length];
        var isSameEdition = stamp.Read(published) == edition.Length && published.SequenceEqual(edition);
        var models = records.Models.OwnedBy(Official.Id, Official, new PageRequest(100)).Items;

        // Lists show the newest first.
        foreach (var sample in samples.Reverse())
        {
            var model = models.FirstOrDefault(known => known.Name == sample.Name);
            if (!isSameEdition || model?.PickedAt is null)
                Publish(sample, model);
        }

        records.Tags.Add(PhotoTags);

        // Next year's is there too, for services that run through New Year's Eve.
        var year = options.Clock.GetUtcNow().Year;
        AddEvent(year, samples);
        AddEvent(year + 1, samples);
        stamp.Position = 0;
        stamp.Write(edition);
    }

    /// <summary>The stamp names the build that was published last. Null while other services are at this work.</summary>
    private FileStream? TakeStamp()
    {
        var path = records.Files.PathOf("", "samples.stamp");
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(path))
        {
            return null;
        }
    }

    private void Publish(Sample sample, Model? model)
    {
        model ??= records.Models.Add(Official, null, new ModelChange { Character = new(sample.Name) });
        var vrm = $"{sample.Name}.vrm";
        if (model.VersionId is null
            || !File.ReadAllBytes(records.Versions.FileOf(model.VersionId)).SequenceEqual(File.ReadAllBytes(PathOf(vrm))))
        {
            using var file = Receive(vrm);
            records.Versions.Add(model, file, new VendorNotes { AttachedItems = records.Personalities.SkinOf(sample.ModelType) });
        }

        using var portrait = Receive($"{sample.Name}-portrait.png");
        using var fullBody = Receive(sample.FullBody);
        records.Models.Update(model.Id, Official, new ModelChange
        {
            Description = sample.Description,
            Portrait = portrait,
            FullBody = fullBody,
            Tags = sample.Tags,
            Terms = sample.Terms,
            IsPublished = true,
        });
        if (model.PickedAt is not null)
            return;

        // Somebody may have signed in meanwhile. This is done once, so that a heart which was taken back stays away.
        records.Hearts.AddForEverybody(model);
        records.Models.Pick(model);
    }

    private void AddEvent(int year, Sample[] samples)
    {
        var slug = $"portraits-{year}";
        if (records.Contests.Find(slug) is not null)
            return;

        var banner = Drawings.Row([.. samples.Select(sample => PathOf(sample.FullBody))], new SKSizeI(1200, 630));
        using var picture = records.Files.Receive(slug, new MemoryStream(banner));
        var start = new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero);
        records.Contests.Add(slug, $"Portraits {year} / ポートレート展", start, start.AddYears(1), picture);
    }

    private string PathOf(string name) => Path.Combine(folder, name);

    private IncomingFile Receive(string name)
    {
        using var content = File.OpenRead(PathOf(name));
        return records.Files.Receive(name, content);
    }

    private sealed record Sample(
        string Name, string? ModelType, string Description, string[] Tags, Dictionary<string, string> Terms)
    {
        public string FullBody => $"{Name}-full-body.png";
    }
}
