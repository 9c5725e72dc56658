/*
 * Checks the built starter pack against what the editor and the program ask of it: keys and names
 * that must exist, enough choice in each category, thumbnails that tell presets apart, an update
 * to the next edition and a repeatable build. The checks work on a fresh character, on the list of
 * items or on the catalogue in storage. Parameter keys and resource names are pieced together from
 * short parts, so a change to the naming in the pack must be matched here.
 */
using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using Kelvo.Engine.Files;
using KelvoCore.AssetStorage;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;

namespace Kelvo.Content.Tests;

public class StarterPackTests : BuiltContent
{
    /// <summary>
    /// What the editor asks each group for: the beginning of the keys, their ends, and the model type if only one has them.
    /// </summary>
    private static readonly (string Category, string Prefix, string Keys, string? Only)[] EditorKeys =
    [
        ("Level0.Skin", "Level0Skin_", "MainColor ShadowColor HighlightColor", null),
        ("Level1.FaceShape", "Level2FaceContour_", "FacelineDown FacelineUp SinciputDown SinciputUp", null),
        ("Level1.FaceShape", "Level2FaceContour_", "ChinSlim ChinRoundness", "F00"),
        ("Level1.FaceShape", "Level2FaceContour_",
            "FacelineForward FacelineBackward ChinRound ChinSharp ChinTipDown ChinTipUp", "M00"),
        ("Level2.EyeSurrounding", "Level2Eye_Eye", "PosDown PosUp PosIn PosOut SizeXShrink SizeX SizeYShrink SizeY", null),
        ("Level2.EyeSurrounding", "Level2EyeSurrounding_Eye",
            "OutsideDown OutsideUp CenterDown CenterUp InsideDown InsideUp", null),
        ("Level2.Eyeline", "Level2Eyeline_", "OverlayColor", null),
        ("Level2.Eyelash", "Level2Eyelash_", "OverlayColor", null),
        ("Level3.Iris", "Level2Iris_", "LeftOverlayColor RightOverlayColor GazeDownward GazeUpward GazeInside GazeOutside", null),
        ("Level3.Iris", "Level2Iris_EyeIrisScale", "XShrink XMag YShrink YMag", null),
        ("Level1.Eyebrow", "Level2Eyebrow_", "OverlayColor", null),
        ("Level1.Eyebrow", "Level2Eyebrow_Eyebrow", "Drooping Rise Down Up Gather Separate", null),
        ("Level1.Nose", "Level2Nose_Nose", "Down Up", null),
        ("Level1.Nose", "Level2Nose_Nose", "Wide Small Big", "M00"),
        ("Level1.Mouth", "Level2Mouth_Mouth", "Down Up Narrow Wide", null),
        ("Level1.Mouth", "Level2Mouth_MouthCorner", "Down Up", "M00"),
        ("Level1.Ear", "Level2Ear_EarScale", "Shrink Mag", null),
        ("Level1.WholeBody", "Level2WholeBody_Figure", "Height Slender", null),
        ("Level1.Head", "Level2Head_Head", "ScaleShrink ScaleMag Narrow Wide", null),
        ("Level1.Neck", "Level2Head_Neck", "Short Long", "M00"),
        ("Level1.Shoulder", "Level2Shoulder_Shoulder", "Narrow Broad", null),
        ("Level1.Arm", "Level2Arm_Arm", "Short Long", null),
        ("Level1.Hand", "Level2Hand_HandScale", "Shrink Mag", null),
        ("Level1.Chest", "Level2Breast_Bust", "Down Up Close Open ScaleShrink2 ScaleMag", "F00"),
        ("Level1.Torso", "Level2Torso_Waist", "Short Long", null),
        ("Level1.Waist", "Level2Waist_WaistScale", "Shrink Mag", "F00"),
        ("Level1.Leg", "Level2", "Leg_LegShort Leg_LegLong Foot_FootScaleShrink Foot_FootScaleMag", null),
    ];

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Every_face_leaves_the_editor_all_its_sliders_and_colours(string type)
    {
        var model = NewCharacter(type);
        foreach (var face in Items.Where(item => item.ItemClass.EndsWith($"{type}.Level0.FaceSet")))
        {
            // The same character puts on one face after another, so each pass sees the groups that
            // the latest face brought.
            Wear(model, face.ItemId);
            // A row without a model type holds for both; one marked F00 is passed over when the
            // type is M00.
            foreach (var (category, prefix, keys, _) in EditorKeys.Where(row => (row.Only ?? type) == type))
            {
                var group = Assert.Single(
                    model.TransferableGroups, group => group.Value.TypeId == TransferableGroupType.Of(type, category));
                // For example, the prefix Level2Eye_Eye and the key PosDown give
                // Level2Eye_EyePosDown.
                string[] wanted = [.. keys.Split(' ').Select(key => prefix + key)];
                // Except leaves the keys that are missing, so a failure names them; further keys
                // in the group do no harm.
                Assert.Empty(wanted.Except(model.GetParametersForTransferableGroup(group.Key).Keys));
                // A slider must also have a bone pose behind it. Colours move no bones and are
                // left out.
                Assert.Empty(wanted.Where(key => !key.EndsWith("Color"))
                    .Except(model.Recipe.BoneTransformPoseSet!.BoneTransformPoseDifferences.Keys));
            }
        }
    }

    [Theory, InlineData("F00", "100"), InlineData("M00", "101")]
    public void The_groups_that_the_program_finds_by_name_are_there(string type, string uniformSocks)
    {
        var worn = NewCharacter(type).TransferableGroups.Values.Select(group => group.Header.ResourceName).ToList();
        string Name(string folder, string variant, string category) =>
            $"orvane/KelvoMobile/{folder}/{type}/{variant}/TransferableGroupType.{type}.{category}.transferablegroup";

        Assert.Contains(Name("Skin", "Default", "Level0.Skin"), worn);
        // For F00 this name ends in
        // Tops/F00/Default/TransferableGroupType.F00.Level1.Tops.transferablegroup.
        Assert.Contains(Name("Tops", "Default", "Level1.Tops"), worn);
        Assert.Contains(Name("Bottoms", "Default", "Level1.Bottoms"), worn);
        Assert.Contains(Name("HairFront", "001", "Level1.HairFront"), worn);
        Assert.Contains(Name("HairBack", "101", "Level1.HairBack"), worn);
        Assert.Contains(Name("Shoes", "1", "Level1.Shoes"), worn);
        // The uniform socks are sought in the catalogue and not among the worn groups, so a new
        // character need not wear them.
        Assert.True(Storage.AssetCatalog.ContainsTransferableGroupName(Name("Overlay/Socks", uniformSocks, "Level1.Socks")));
    }

    [Theory]
    [InlineData(5, "Level1.HairFront Level1.HairBack Level0.HairSet Level1.Tops")]
    [InlineData(2, "Level0.FaceSet Level1.EyeSet Level2.Eyeline Level2.Eyelash Level2.EyeballSet "
        + "Level1.Eyebrow Level1.Lip Level1.Cheek")]
    [InlineData(2, "Level0.ClothingSet Level1.Bottoms Level1.Onepiece Level1.NeckAccessory "
        + "Level1.ArmAccessory Level1.Socks Level1.Shoes")]
    public void Each_category_offers_a_choice_with_names_and_something_new(int least, string categories)
    {
        // Pairs each model type with each category of the row, such as F00 with Level1.Tops.
        var types = StarterPack.ModelTypes.SelectMany(type => categories.Split(' '), TransferableGroupType.Of);
        // The M00 one-piece is left out, so the pack may have none or any number of them.
        Assert.All(types.Except([TransferableGroupType.M00Level1Onepiece]), type =>
        {
            var items = Array.FindAll(Items, item => item.ItemClass == type);
            Assert.InRange(items.Length, least, 99);
            Assert.Single(items, item => item.Tags.Contains("NewItem"));
            Assert.Distinct(items.Select(item => item.Name.En));
            // Kana and kanji lie above 0x3000, so a Japanese name in Latin letters alone fails.
            Assert.All(items, item => Assert.Contains(item.Name.Ja, letter => letter > 0x3000));
        });
    }

    [Fact]
    public void Every_offered_preset_has_a_thumbnail_of_its_own()
    {
        var seen = new List<(string Name, Picture Picture)>();
        foreach (var item in Items)
        {
            // The picture must be upright, three to four: one 300 wide has to be 400 high.
            var picture = ThumbnailOf(item);

            // The editor's tiles stretch it to their own shape.
            Assert.Equal(picture.Height * 3, picture.Width * 4);

            // A twin means that the preset changes nothing, or that the camera misses it.
            Assert.DoesNotContain(
                seen, other => other.Name == item.ItemClass && Gallery.Difference(other.Picture, picture) < 0.002f);
            // Added only after the comparison, or the picture would find itself as its twin. Twins
            // are sought within one item class, so tiles of different categories may look alike.
            seen.Add((item.ItemClass, picture));
        }
    }

    /// <summary>An iris is put on in the colours that are worn, so its tile must not promise others.</summary>
    [Theory, InlineData("F00"), InlineData("M00")]
    public void All_irises_are_shown_in_the_colour_of_a_new_character(string type)
    {
        var colors = Array.FindAll(Items, item => item.ItemClass == TransferableGroupType.Of(type, "Level2.EyeballSet"))
            .Select(item => MeanOf(ThumbnailOf(item))).ToList();
        // Each colour is held against the first, so two others may lie up to 0.24 apart.
        Assert.All(colors, color => Assert.InRange(Vector4.Distance(color, colors[0]), 0, 0.12f));

        // Each pixel is divided by the count before it is added, so the sum is already the mean.
        static Vector4 MeanOf(Picture picture) => picture.Pixels.Aggregate(
            Vector4.Zero, (sum, pixel) => sum + ((Color)pixel).ToVector() / picture.Pixels.Length);
    }

    [Fact]
    public void A_saved_character_follows_the_next_catalogue_and_keeps_its_edits()
    {
        const string key = "Level2Iris_LeftOverlayColor";
        var model = NewCharacter("F00");
        model.SetColorParameter(model.GetTransferableGroupIdOfType(TransferableGroupType.F00Level3Iris)!, key, Color.Black);
        // A deep copy, because the update below changes the model in place and the old groups are
        // compared afterwards.
        var before = model.CloneSpecificDeep().TransferableGroups;

        using var next = ContentFolder.Open(Path.Combine(Folder, ContentBuild.NextEdition));
        var update = new AssetUpdateInfo(next.AssetCatalog);
        Host.Await((done, fail) => model.UpdateTransferablesAsync(Restoration(next), update, new(next.AssetCatalog),
            done, fail));
        model.UpdateAssets(update);
        model.RestoreAssets(Restoration(next));

        // The two editions share no id, so a reference that was not carried over cannot be found
        // in the new one by chance.
        Assert.DoesNotContain(Storage.AssetCatalog.AssetEntries, entry => next.AssetCatalog.ContainsId(entry.id));
        // New keys with the same resource names show that each group was replaced by its
        // counterpart.
        Assert.Empty(before.Keys.Intersect(model.TransferableGroups.Keys));
        Assert.Equal(before.Values.Select(g => g.Header.ResourceName).Order(),
            model.TransferableGroups.Values.Select(g => g.Header.ResourceName).Order());
        // The group is looked up again, since its id has changed; the colour must have moved with
        // it.
        Assert.Equal(
            Color.Black, model.GetColorParameter(model.GetTransferableGroupIdOfType(TransferableGroupType.F00Level3Iris)!, key));
    }

    // The folder was packed by another process, with other hash codes and addresses; and nothing here comes from its cache.
    [Fact]
    public void The_same_art_gives_the_same_bytes()
    {
        using var scratch = new ScratchFolders();
        var again = Folders.Temporary;
        var art = new ArtFolder(ArtFolder);
        StarterPack.Make(art, new BuildCache(Path.Combine(again, "cache"))).WriteTo(again, new Dictionary<string, byte[]>());

        string[] files = [.. Directory.GetFiles(Path.Combine(again, "bundles")), Path.Combine(again, Pack.ProductsFile)];
        // Each new file is held against the one at the same relative path in Folder; one that is
        // missing there throws. Hashes keep the message short where the bytes would fill it.
        Assert.All(files, file => Assert.Equal(
            Hash128.Of(File.ReadAllBytes(Path.Combine(Folder, Path.GetRelativePath(again, file)))),
            Hash128.Of(File.ReadAllBytes(file))));
    }

    private Picture ThumbnailOf(Item item)
    {
        // The item's id is also the name of its group in the catalogue, and that group must have a
        // thumbnail address.
        var address = Storage.AssetCatalog.GetTransferableGroupByName(item.ItemId).thumbnailAddress!;
        var texture = Host.Await<Texture2D>(
            (done, fail) => Storage.GetObjectAsync(address, new AsyncResourceRequestOption(null), done, fail));
        // Read back first, since the picture outlives the texture, which is destroyed here so that
        // a run over many items does not pile them up.
        var picture = texture.ReadBack();
        texture.DestroyNow();
        return picture;
    }
}
