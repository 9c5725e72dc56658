/*
 * Packs the photo art into a bundle in memory, reads it back and tests the filters and logos that
 * come out. The pictures are made by an EffectRig: Draw applies a filter to the rig and captures
 * what its camera sees, and Keep lays the results out as a sheet in the gallery. The looks are
 * compared with crops of the art's own sheets, and other tests compare the filters with each other
 * or look for transparent pixels.
 */
using Kelvo.Content.Photo;
using Kelvo.Content.Worlds;
using Kelvo.Desktop;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using Kelvo.Engine.Hosting;
using Kelvo.Engine.PostProcessing;
using Kelvo.Main.Studio.Logo;
using Kelvo.Studio.PostProcessing;

namespace Kelvo.Content.Tests;

/// <summary>The filters and logos after their way through a bundle, held against the sheets that came with the art.</summary>
public sealed class FilterTests : IDisposable
{
    private static readonly string Art = Path.GetFullPath("../../content/art", LocalServicesConnection.BuiltContentFolder);

    private readonly TestHost host = new();
    private readonly PostProcessProfile[] filters;
    private readonly LogoModel[] logos;

    public FilterTests()
    {
        // Writing to bytes and loading again matters: a setting that gets lost on the way through
        // the bundle would go unnoticed if the art were used directly.
        var addresses = new AddressTableWriter();
        new PhotoArt(Path.Combine(Art, "photo")).AddTo(addresses);
        var bundle = AssetBundle.FromBytes("photo", addresses.Bundle("photo").ToBytes());
        filters = bundle.Load<FilterList>("Filters")!.Filters;
        logos = bundle.Load<LogoModelList>("Logos")!.Logos;
    }

    public void Dispose()
    {
        // The errors are fetched before the host is disposed of and checked after it, so a failure
        // doesn't leave the host open.
        var errors = host.Errors;
        host.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Every_effect_and_every_frame_is_used_and_the_logos_keep_their_names()
    {
        var effects = filters.SelectMany(filter => filter.Effects).ToList();
        // Collects the marked effect types from the assemblies of Bloom and Grain. If both are in
        // one assembly the types appear twice, which does no harm in Except.
        var kinds = new[] { typeof(Bloom), typeof(Grain) }.SelectMany(type => type.Assembly.GetTypes())
            .Where(type => type.IsDefined(typeof(PostProcessAttribute), inherit: false));

        // What remains are kinds of effect that no filter uses. An effect that is present but
        // switched to do nothing doesn't count as used.
        Assert.Empty(kinds.Except(effects.Where(effect => effect.HasEffect).Select(effect => effect.GetType())));
        Assert.Empty(Enum.GetValues<FrameMode>()
            .Except(effects.OfType<Studio.PostProcessing.Frame>().Select(frame => frame.frameMode.Value)));
        Assert.Equal(["mark", "outline", "wide"], logos.Select(logo => logo.image.Name));
    }

    [Theory]
    [InlineData("fountain")]
    [InlineData("stage")]
    [InlineData("window")]
    public void The_twelve_looks_match_the_sheet_of_the_art(string photo)
    {
        const int Width = 400, Height = 250, Gap = 8;
        // The sheet holds 4 columns and 3 rows of looks with gaps of 8 between them and at the
        // edge.
        var sheet = Read($"pictures/looks-{photo}.jpg");
        var rig = new EffectRig(Width, Height);
        rig.Show(Read($"make/photos/{photo}.jpg"));
        var ours = filters.Take(12).Select(filter => Draw(rig, filter)).ToList();
        // Rows are counted from the far end, so look 0 lies at x = 8 and y = 8 + 2 * 258 = 524.
        // Look 5 is in column 1 of row 1, at x = 416 and y = 266.
        var theirs = ours.Select((_, i) =>
            sheet.Crop(Gap + i % 4 * (Width + Gap), Gap + (2 - i / 4) * (Height + Gap), Width, Height)).ToList();
        // Each of our pictures is followed by its counterpart, so a row of four shows two pairs.
        Keep([.. ours.Zip(theirs).SelectMany(pair => new[] { pair.First, pair.Second })], 4, $"looks-beside-the-art-{photo}");

        // The art darkens the corners last, and the stack first: that makes most of the difference.
        Assert.All(Enumerable.Range(0, 12), i => Assert.InRange(Distance(ours[i], theirs[i]), 0, 7));
    }

    [Fact]
    public void Each_filter_makes_a_picture_of_its_own_and_each_look_has_a_frame()
    {
        var rig = new EffectRig(640, 400);
        // The photo stands at distance 2 and the focus point is set to the same depth, so filters
        // that blur by depth keep it sharp.
        rig.Show(Read("make/photos/balcony.jpg"), distance: 2);
        rig.Focus.FocusPoint = new Vector3(0, 0, 2);
        var pictures = filters.Select(filter => Draw(rig, filter)).ToList();
        Keep(pictures, 4, "filters");
        Keep([.. filters.Take(12).Select(filter => Draw(rig, filter, frame: 0.5f))], 3, "frames");

        // Each picture always matches itself, so Single fails as soon as a second one differs from
        // it in less than 5 %.
        Assert.All(pictures, one => Assert.Single(pictures, other => Gallery.Difference(one, other, tolerance: 3) < 0.05f));
    }

    [Fact]
    public void In_the_town_bloom_and_the_filters_that_read_depth_leave_an_opaque_picture()
    {
        var town = new WorldArt(Path.Combine(Art, "worlds", "ArdelMain"));
        // The scenery has to be built before the camera can see a town; the call is made for that
        // effect alone.
        town.Scenery();
        var rig = new EffectRig(960, 540);
        rig.Camera.FieldOfView = 40;
        rig.Camera.Transform.Position = new Vector3(2, 1.5f, -7);
        rig.Camera.Transform.LookAt(new Vector3(0, 1.5f, 0));
        rig.Focus.FocusPoint = new Vector3(0, 1.5f, -1);
        rig.Focus.SetFocalLength(85);
        var pictures = filters.Where(filter => filter.Name is "Comic" or "Portrait" or "Cel" or "Pencil")
            .Select(filter => Draw(rig, filter)).ToList();
        // The last filter is taken off first, so the fifth picture shows bloom alone, set by hand
        // to 0.5.
        rig.Manager.UnapplyProfile();
        rig.Manager.GetParameter<BloomParameter>().Parameter = 0.5f;
        pictures.Add(rig.Draw());
        Keep(pictures, 2, "town");

        // Alpha below 255 would leave holes when the picture is saved or laid over something.
        Assert.All(pictures, picture => Assert.DoesNotContain(picture.Pixels, pixel => pixel.A < 255));
    }

    private static Picture Read(string file) => Picture.Decode(File.ReadAllBytes(Path.Combine(Art, "photo", file)));

    private static Picture Draw(EffectRig rig, PostProcessProfile filter, float? frame = null)
    {
        // The profile goes first and the frame's width is set on top of it. With null, the frame
        // stays as the filter has it. The size comes from the camera's target, so picture and rig
        // agree.
        rig.Manager.ApplyProfile(filter);
        if (frame is { } width)
            rig.Manager.GetParameter<FrameParameter>().Parameter = width;

        return rig.Capture(rig.Camera.Target!.Width, rig.Camera.Target.Height);
    }

    /// <summary>The mean distance in levels between blocks of ten pixels, in which grain and compression even out.</summary>
    private static double Distance(Picture a, Picture b) => Enumerable.Range(0, a.Pixels.Length)
        .GroupBy(i => (i % a.Width / 10, i / a.Width / 10),
            i => ((Color)a.Pixels[i]).ToVector() - ((Color)b.Pixels[i]).ToVector())
        .Average(block => Vector4.Sum(Vector4.Abs(block.Aggregate(Vector4.Add))) * 255 / 3 / block.Count());

    private static void Keep(List<Picture> pictures, int columns, string name)
    {
        // Each cell is 6 larger than the picture, which leaves a grey border of 3 on each side.
        // The cells take their size from the first picture, so the list can't be empty and the
        // others must not be larger.
        var (width, height) = (pictures[0].Width + 6, pictures[0].Height + 6);
        var rows = (pictures.Count + columns - 1) / columns;
        var sheet = new Picture(columns * width, rows * height);
        Array.Fill(sheet.Pixels, new Color32(128, 128, 128));
        foreach (var (i, picture) in pictures.Index())
        {
            // The first row of pictures takes the highest rows of the sheet. With 4 rows of cells
            // 406 high, picture 0 starts at row 3 * 406 + 3 = 1221.
            for (var y = 0; y < picture.Height; y++)
                picture.Row(y).CopyTo(sheet.Row((rows - 1 - i / columns) * height + 3 + y)[(i % columns * width + 3)..]);
        }

        Gallery.Keep(sheet, $"photo/{name}");
    }
}
