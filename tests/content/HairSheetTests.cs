/*
 * Draws sheets of hairstyles for people to judge and asserts nothing about the pictures. The
 * environment variable decides what runs: unset or empty skips all the tests, "1" runs them all,
 * and other words run just the first test for the presets they match. The pack is built from the
 * art folder and its storage is handed to the base class, so the characters wear what the art
 * holds now. Each test dresses a model, shows it in the booth, collects pictures and keeps them as
 * a sheet.
 */
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Engine.Animation;
using Kelvo.Engine.Drawing;

namespace Kelvo.Content.Tests;

/// <summary>
/// Draws hairstyles from eight sides in two colours, when KELVO_HAIR asks for it: a sheet each, in "content/hair". It reads the
/// art itself, so a change can be judged before the content is packed.
/// </summary>
public class HairSheetTests() : BoothTest(Pack.Storage)
{
    private const string ForPeople = "Its sheets are for people: set KELVO_HAIR.";

    /// <summary>
    /// Read once, when the class is initialised. IsWanted may treat it as not null because the test
    /// that calls it is skipped when it is null or empty. Its words are separated by spaces and
    /// matched with regard to case.
    /// </summary>
    private static readonly string? Wanted = Environment.GetEnvironmentVariable("KELVO_HAIR");

    /// <summary>
    /// Built on first use and then shared by the tests of this class, since the property is static.
    /// The constructor needs it for the base class, so it must not depend on an instance.
    /// </summary>
    private static Pack Pack => field ??= StarterPack.Make(new(ArtFolder), new(Path.Combine(Folder, "cache")));

    public static bool AreSomeWanted => !string.IsNullOrEmpty(Wanted);
    public static bool AreAllWanted => Wanted is "1";

    [Theory(Skip = ForPeople, SkipUnless = nameof(AreSomeWanted)), InlineData("F00"), InlineData("M00")]
    public void Hairstyles_are_drawn_from_all_sides(string type)
    {
        // Only women have hair that falls below the shoulders.
        var (middle, height) = type == "F00" ? (-0.035f, 660) : (0.085f, 420);
        var colors = new ArtFolder(ArtFolder).Read<HairColorsArt>("hair/colours.json").Colours;
        foreach (var product in Pack.Products.Where(product => product.ModelType == type && IsWanted(product)))
        {
            var model = NewCharacter(type);
            Wear(model, product.Group.ResourceName);
            var pictures = new List<Picture>();
            // Both colours go on the same model, so the second dye has to replace the first. Two
            // colours from eight sides make 16 pictures a preset.
            foreach (var id in new[] { "midnight", "silver" })
            {
                colors.Single(color => color.Id == id).Dye(model);
                Booth.Show(model, Clip(type, "wait"));
                // The height serves twice, as pixels and, divided by 1000, as the extent of the
                // view: 660 pixels show 0.66 and 420 show 0.42. Both types are therefore drawn at
                // the same scale.
                for (var azimuth = 0; azimuth < 360; azimuth += 45)
                    pictures.Add(Booth.Take(new(HumanBone.Head, new(0, middle, 0), height / 1000f, azimuth, 6), 400, height));
            }

            // The parts are counted from the end of the resource name, which needs at least four
            // of them: "a/b/c/d" gives "a" and "c".
            var name = product.Group.ResourceName.Split('/');
            Keep($"hair/{type}-{name[^4]}-{name[^2]}", 4, pictures);
        }
    }

    [Theory(Skip = ForPeople, SkipUnless = nameof(AreAllWanted)), InlineData("F00"), InlineData("M00")]
    public void Every_front_is_drawn_with_every_back(string type)
    {
        var pictures = new List<Picture>();
        foreach (var front in ItemsOf(type, "HairFront"))
        {
            var model = NewCharacter(type);
            Wear(model, front);
            foreach (var back in ItemsOf(type, "HairBack"))
            {
                Wear(model, back);
                Booth.Show(model, Clip(type, "wait"));
                pictures.AddRange([.. new[] { 75, 130 }.Select(azimuth =>
                    Booth.Take(new(HumanBone.Head, new(0, 0.1f, 0), 0.36f, azimuth, 6), 250, 280))]);
            }
        }

        // Each front adds two pictures for each back, so the number passed here is what one front
        // contributes.
        Keep($"hair/{type}-mixed", ItemsOf(type, "HairBack").Count() * 2, pictures);
    }

    [Theory(Skip = ForPeople, SkipUnless = nameof(AreAllWanted)), InlineData("F00"), InlineData("M00")]
    public void Every_back_is_drawn_over_all_clothes(string type)
    {
        string[] kinds = ["Tops", "Onepiece", "NeckAccessory"];
        foreach (var back in ItemsOf(type, "HairBack"))
        {
            var pictures = new List<Picture>();
            foreach (var garment in kinds.SelectMany(kind => ItemsOf(type, kind)))
            {
                // A new model for each garment keeps a top from staying on when a one-piece or an
                // accessory is drawn after it.
                var model = NewCharacter(type);
                Wear(model, back);
                Wear(model, garment);
                Booth.Show(model, Clip(type, "wait"));
                pictures.AddRange(TakeBust(20, 90, 150, 210));
            }

            Keep($"hair/{type}-{back.Split('/')[^2]}-clothes", 8, pictures);
        }
    }

    [Theory(Skip = ForPeople, SkipUnless = nameof(AreAllWanted)), InlineData("F00"), InlineData("M00")]
    public void Every_set_is_drawn_in_motion(string type)
    {
        var pictures = new List<Picture>();
        foreach (var set in ItemsOf(type, "HairSet"))
        {
            var model = NewCharacter(type);
            Wear(model, set);
            foreach (var clip in new[] { "run", "sit", "no", "bow", "jump-for-joy", "dance-1" })
            {
                Booth.Show(model, Clip(type, clip));
                // Thirty steps of a thirtieth of a second play one second of the clip, frame by
                // frame instead of in one jump, before the pictures are taken.
                for (var frame = 0; frame < 30; frame++)
                    Booth.Play(1 / 30f);

                pictures.AddRange(TakeBust(35, 150));
            }
        }

        Keep($"hair/{type}-motion", 12, pictures);
    }

    /// <summary>
    /// The pictures are taken only when the result is enumerated. Callers pass it straight to
    /// AddRange while their model is still in the booth; enumerated later, it would show whatever
    /// the booth held by then.
    /// </summary>
    private IEnumerable<Picture> TakeBust(params int[] azimuths) =>
        azimuths.Select(azimuth => Booth.Take(new(HumanBone.Head, new(0, -0.09f, 0), 0.8f, azimuth, 6), 300, 300));

    /// <summary>"1" stands for all, anything else for the presets whose resource names contain one of its words.</summary>
    private static bool IsWanted(Product product) => product.Category.Contains("Hair") &&
        (AreAllWanted || Wanted!.Split(' ').Any(product.Group.ResourceName.Contains));
}
