/*
 * Checks that a character saved under one edition of the catalogue and opened under the next
 * equals one edited under the next from the start. Edited makes both files by running a fixed
 * series of edits against the storage it is given. The test opens the first file with the next
 * catalogue and compares the serialised bytes. This works only while both runs draw the same
 * random numbers in the same order.
 */
using Kelvo.Engine;
using Kelvo.Main.ModelEditor;
using KelvoCore.AssetStorage;
using KelvoCore.Common;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Editing;
using Model = KelvoCore.Common.SpecificTypes.Model;

namespace Kelvo.Content.Tests;

public class SavedCharacterTests : BuiltContent
{
    private static readonly string[] RemovableKinds = ["Lip", "Cheek", "Socks", "Shoes", "NeckAccessory", "ArmAccessory"];

    [Theory, InlineData("F00"), InlineData("M00")]
    public void Opened_under_the_next_catalogue_it_is_what_the_same_edits_would_have_made_there(string type)
    {
        using var next = ContentFolder.Open(Path.Combine(Folder, ContentBuild.NextEdition));
        var saved = Edited(Storage, type);

        // The migration callback goes ahead at once, so the opening waits for no further answer.
        var opened = Host.Await<Context>((done, fail) => Context.CreateWithSerializedAsync(
            Restoration(next), new(next.AssetCatalog), new(next.AssetCatalog), saved, type,
            migration: (_, migrated, _) => migrated(), done, fail));

        // Guards the comparison below: if opening changed nothing, equal files would not show that
        // a migration took place.
        Assert.NotEqual(saved, opened.Serialize());
        Assert.Equal(Edited(next, type), opened.Serialize());
    }

    /// <summary>The file of a new character after the same random taps, removals, colours and slider moves each time.</summary>
    private byte[] Edited(IAssetStorage storage, string type)
    {
        // The seed is fixed and the generator is new in each call, so both storages get the same
        // choices. An added or reordered draw shifts all the later ones.
        var (catalog, random) = (storage.AssetCatalog, new Random(1));
        var model = Model.CreateWithSharedRecipeId(
            Restoration(storage), new ReproductiveRandomIdGenerator(Guid.Empty), DefaultCharacter.RecipeId(catalog, type));
        var context = new Context(Restoration(storage), new(catalog), model, type);
        // The choices come from the same items whichever storage is edited. Only the lookup by
        // name in the loop goes to that storage's own catalogue.
        var offered = Items.Where(item => item.ItemClass.Contains(type));
        context.BeginEditing();
        foreach (var id in DefaultCharacter.GroupIds(storage, type))
            Tap(id);

        for (var round = 0; round < 12; round++)
        {
            Tap(catalog.GetTransferableGroupByName(Any(offered).ItemId).id);
            context.SetFrontHairColor(AnyColor(), AnyColor(), AnyColor());
            context.SetBackHairColor(AnyColor(), AnyColor(), AnyColor());
        }

        Host.Await((done, fail) =>
            context.RemoveTransferablesWithType([TransferableType.Of(type, Any(RemovableKinds))], done, fail));
        // A colour uses three draws and any other parameter one, so the order of groups and
        // parameters also decides the values.
        foreach (var group in context.GetActiveTransferableGroups().Keys)
            foreach (var (key, parameter) in context.GetParametersForTransferableGroup(group))
            {
                if (parameter.Type == TransferableGroupEditableElementType.Color)
                    context.SetColorParameter(group, [new(key, AnyColor())]);
                else
                    context.SetBoneTransformParameter(group, [new(key, random.NextSingle())]);
            }

        context.CommitAndEndEditing();
        return context.Serialize();

        void Tap(string id) => Host.Await((done, fail) => context.LoadAndReplaceTransferableGroup(id, done, fail));
        T Any<T>(IEnumerable<T> choices) => choices.ElementAt(random.Next(choices.Count()));
        Color AnyColor() => new(random.NextSingle(), random.NextSingle(), random.NextSingle());
    }
}
