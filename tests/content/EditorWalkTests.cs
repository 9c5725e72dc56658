/*
 * Puts on the pack's items through the editor's Context and checks after each that the character
 * is still complete and keeps its colours. Tap imitates a tap in a category: it looks up in Rules
 * what has to come off and what may fill the gap, then loads the item and waits. Two further tests
 * wear outfits and faces directly on a model and check that each part is also offered as an item
 * by itself.
 */
using Kelvo.Engine;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;

namespace Kelvo.Content.Tests;

/// <summary>Taps through the pack with the editor's own rules, in orders that nobody planned.</summary>
public class EditorWalkTests : BuiltContent
{
    /// <summary>
    /// Each entry names a category and the colour parameter that is set once at the start. The walk
    /// reads it back after each tap, from whichever group is worn there by then.
    /// </summary>
    private static readonly (string Category, string Key)[] EditedColors =
    [
        ("Level0.Skin", "Level0Skin_MainColor"), ("Level3.Iris", "Level2Iris_LeftOverlayColor"),
        ("Level1.Eyebrow", "Level2Eyebrow_OverlayColor"), ("Level2.Eyeline", "Level2Eyeline_OverlayColor"),
        ("Level2.Eyelash", "Level2Eyelash_OverlayColor"),
    ];

    /// <summary>What a tap in a category takes off first, and the group that fills the place that it may leave bare.</summary>
    private static readonly Dictionary<string, (string[] Conflicts, string? Fallback, string? NamePart)> Rules = new()
    {
        ["HairFront"] = (["AllHair"], "Level1.HairBack", "101"),
        ["HairBack"] = (["AllHair"], "Level1.HairFront", "001"),
        ["ClothingSet"] = (["Tops", "Bottoms", "Onepiece", "NeckAccessory", "Socks", "Shoes"], null, null),
        ["Tops"] = (["Onepiece"], "Level1.Bottoms", "Default"),
        ["Bottoms"] = (["Onepiece"], "Level1.Tops", "Default"),
        ["Onepiece"] = (["Tops", "Bottoms"], null, null),
    };

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Whatever_is_tapped_the_character_stays_whole_and_keeps_its_colours(string type)
    {
        var chosen = new Color(0.2f, 0.4f, 0.6f);
        var context = new Context(Restoration(Storage), new AssetUpdateInfo(Storage.AssetCatalog), NewCharacter(type), type);
        // Gives the id of what is worn in a category, or null if the place is bare, as with a top
        // under a dress.
        string? Worn(string category) => context.GetTransferableGroupIdOfType(TransferableGroupType.Of(type, category));
        context.BeginEditing();
        // The hair and the other colours are set before the first tap, so each later item has to
        // take them over from the one it replaces.
        context.SetHairSetColor(chosen, chosen, chosen);
        foreach (var (category, key) in EditedColors)
            context.SetColorParameter(Worn(category)!, [new(key, chosen)]);

        var items = Array.FindAll(Items, item => item.ItemClass.Contains(type));
        // The fixed seed gives the same order in each run, so a failure can be repeated.
        new Random(7).Shuffle(items);
        foreach (var item in items)
        {
            // Tap returns the id of the item, which must now be the one worn in the item's own
            // category.
            Assert.Equal(Tap(context, item), context.GetTransferableGroupIdOfType(item.ItemClass));

            var wearsDress = Worn("Level1.Onepiece") is not null;
            // With a dress, top and bottom must both be missing (true, true). Without one, both
            // must be there (false, false). So a character is neither half dressed nor dressed
            // twice.
            Assert.Equal((wearsDress, wearsDress), (Worn("Level1.Tops") is null, Worn("Level1.Bottoms") is null));
            Assert.All(EditedColors, color => Assert.Equal(chosen, context.GetColorParameter(Worn(color.Category)!, color.Key)));
            Assert.True(context.GetRepresentativeFrontHairColor(out var front, out _, out _) && front == chosen);
            Assert.True(context.GetRepresentativeBackHairColor(out var back, out _, out _) && back == chosen);

            // These two open the sliders of brows and irises.
            Assert.Equal(
                $"TransferableGroupEditType.{type}.Level1.Eyebrow",
                context.GetEditTypeOfTransferableGroup(Worn("Level1.Eyebrow")!));
            Assert.NotNull(Worn("Level2.EyeballSet"));
        }
    }

    [Fact]
    public void Every_garment_of_an_outfit_can_be_ticked_in_its_own_category()
    {
        foreach (var outfit in Items.Where(item => item.ItemClass.EndsWith("ClothingSet")))
        {
            var model = NewCharacter(outfit.ItemId.Contains("F00") ? "F00" : "M00");
            var id = Wear(model, outfit.ItemId);
            // An outfit's group lists its garments as entries, whose ids lead to the groups that
            // the model now wears.
            var pieces = model.TransferableGroups[id].Entries
                .Select(entry => model.TransferableGroups[entry.TransferableGroupId]);
            // Except leaves the names that no item carries, so an empty result means that each
            // piece can be found in the editor.
            Assert.Empty(pieces.Select(piece => piece.Header.ResourceName).Except(Items.Select(item => item.ItemId)));
        }
    }

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Every_part_of_a_face_can_be_ticked_in_its_own_category(string type)
    {
        var model = NewCharacter(type);
        foreach (var face in Items.Where(item => item.ItemClass.EndsWith($"{type}.Level0.FaceSet")))
        {
            Wear(model, face.ItemId);
            // Only groups whose type is also the class of some item are looked at. A part without
            // a category of its own can't be ticked and would fail for no reason.
            var worn = model.TransferableGroups.Values.Where(group => Items.Any(item => item.ItemClass == group.TypeId));
            Assert.Empty(worn.Select(group => group.Header.ResourceName).Except(Items.Select(item => item.ItemId)));
        }
    }

    private string Tap(Context context, Item item)
    {
        var (type, catalog) = (context.ModelType, Storage.AssetCatalog);
        // The last part of the class selects the rule. For a HairFront item, AllHair comes off and
        // a HairBack group with 101 in its name stands by. A class without a rule gets no
        // conflicts and no fallback.
        var (conflicts, fallback, namePart) = Rules.GetValueOrDefault(item.ItemClass.Split('.')[^1], ([], null, null));
        // The query runs only when the loader reads it. Without a rule the name part is null, and
        // Contains would throw on it, so the filter by type must come first and let nothing
        // through.
        var fallbacks = catalog.TransferableGroupEntries
            .Where(group => group.transferableGroupType == TransferableGroupType.Of(type, fallback!))
            .Where(group => group.resourceName.Contains(namePart!))
            .Select(group => (group.transferableGroupType, group.id));
        var id = catalog.GetTransferableGroupByName(item.ItemId).id;
        // At most one fallback is handed over. The id is returned from the completion callback, so
        // the caller goes on only when loading has finished.
        return Host.Await<string>((done, fail) => context.LoadAndReplaceTransferableGroup(
            id, conflicts.Select(kind => TransferableType.Of(type, kind)), fallbacks.Take(1), false, true,
            () => done(id), fail));
    }
}
