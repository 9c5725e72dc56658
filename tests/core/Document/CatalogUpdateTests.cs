/*
 * Checks how a character moves to a new catalogue in which groups and presets may have other ids.
 * Stocked makes the same wardrobe under a version mark, Edited puts on its set and changes some
 * values, and Update starts the asynchronous update, steps the host and returns the callbacks as
 * strings. Tests then compare these reports, what is worn, the document's bytes or the storage
 * reads.
 */
using Kelvo.Engine.Hosting;
using KelvoCore.Authoring;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using static KelvoCore.Tests.Document.Wardrobe;

namespace KelvoCore.Tests.Document;

public sealed class CatalogUpdateTests : IDisposable
{
    /// <summary>
    /// xUnit creates and disposes the class for each test case, so pending work and logged errors
    /// do not pass from one case to the next.
    /// </summary>
    private readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_saved_character_follows_groups_to_their_new_ids_and_keeps_its_values(bool answersLater)
    {
        var model = Open(Edited(Stocked("")).Bytes());
        var next = Stocked("'");
        // Built straight from the new catalogue and before AnswersLater is set, so it is made the
        // same way in both cases.
        var expected = Edited(next);
        next.Storage.AnswersLater = answersLater;

        var reports = Update(model, next);
        model.UpdateAssets(next.Update);

        Assert.Equal(["done"], reports);
        Assert.Equal("hair' nose' | set' Hair' Nose'", model.Worn());
        // Comparing whole documents also catches an old id or a lost value in places that Worn
        // does not print.
        Assert.Equal(expected.Bytes(), model.Bytes());
    }

    [Fact]
    public void A_group_that_changed_while_its_presets_did_not_is_worn_only_in_its_new_version()
    {
        var model = Edited(Stocked(""));
        var next = new Wardrobe("'");
        // Registered by hand under the plain id nose, so the preset keeps its old id while the
        // groups around it get new ones.
        var nose = new PresetBuilder(next.Storage, TypeOf("Nose"), "nose");
        nose.SetPose("size", 0);
        next.Storage.AddTransferable("nose", nose.ToProtobuf("nose"), "nose");
        next.Group("Nose", group => group.Bring("nose").EditPose("size", "nose").EditPose("length", "nose", "size"));
        // This version no longer brings hair and clears a type instead, yet hair is still expected
        // below: what is worn stays as it was.
        next.Group("Hair", group => group.Clear(TypeOf("HairFront")));
        next.Group("set", group => group.BringGroup("Hair'").BringGroup("Nose'"));

        Assert.Equal(["done"], Update(model, next));

        Assert.Equal("hair nose | set' Hair' Nose'", model.Worn());
        // Nobody set length. It reads 0.6 because the new group ties it to the size of nose, which
        // Edited had set to 0.6.
        Assert.Equal(0.6f, model.GetBoneTransformParameter(model.GetTransferableGroupIdOfType("Nose")!, "length"));
    }

    [Fact]
    public void An_unchanged_catalogue_loads_nothing()
    {
        var wardrobe = Stocked("");
        var model = Edited(wardrobe);
        // Building the character has already read from storage, so the list is emptied to leave
        // just the reads of the update.
        wardrobe.Storage.Reads.Clear();

        Assert.Equal(["done"], Update(model, wardrobe));
        Assert.Empty(wardrobe.Storage.Reads);
    }

    [Fact]
    public void A_withdrawn_group_is_thrown_before_any_reload_and_reported_after_one()
    {
        const string text = "ResourceName `old' not found";
        var (first, next) = (Stocked(""), Stocked("'"));
        first.Group("old", _ => { });
        next.Storage.AnswersLater = true;

        // With old worn first, the lookup fails before anything has been waited for, so the
        // exception reaches the caller. With set first, storage answers later and the same failure
        // can only arrive through the error callback. The exact list also proves that done is not
        // reported as well.
        Assert.Equal(text, Assert.Throws<KeyNotFoundException>(() => Update(first.Character("old", "set"), next)).Message);
        Assert.Equal([text], Update(first.Character("set", "old"), next));
        Assert.Empty(host.Errors);
    }

    /// <summary>
    /// References go through wardrobe.Id, so two versions have equal content under different ids. A
    /// literal id here would break the link for a marked version.
    /// </summary>
    private static Wardrobe Stocked(string version)
    {
        var wardrobe = new Wardrobe(version);
        wardrobe.Hair("hair", "AllHair", Red);
        wardrobe.Preset("nose", "Nose", preset => preset.SetPose("size", 0));
        wardrobe.Group("Hair", group => group.Bring(wardrobe.Id("hair")));
        wardrobe.Group("Nose", group => group.Bring(wardrobe.Id("nose")).EditPose("size", wardrobe.Id("nose")));
        wardrobe.Group("set", group => group.BringGroup(wardrobe.Id("Hair")).BringGroup(wardrobe.Id("Nose")));
        return wardrobe;
    }

    /// <summary>
    /// Size moves from the preset's 0 to 0.6 and the hair from Red to three colours, so a value
    /// that falls back to its default shows. Size is set through the group's id, which is the one
    /// that changes.
    /// </summary>
    private static Model Edited(Wardrobe wardrobe)
    {
        var model = wardrobe.Character("set");
        model.SetAllHairColor(Blue, Green, Red);
        model.SetBoneTransformParameter(wardrobe.Id("Nose"), "size", 0.6f);
        return model;
    }

    /// <summary>
    /// An exception thrown while the update starts passes straight to the caller. Later results
    /// need the host's steps, and the list keeps them in order, so a second callback would show
    /// too.
    /// </summary>
    private List<string> Update(Model model, Wardrobe catalog)
    {
        var reports = new List<string>();
        model.UpdateTransferablesAsync(
            catalog.Restoration, catalog.Update, new TransferableUpdateInfo(catalog.Storage.AssetCatalog),
            () => reports.Add("done"), error => reports.Add(error.Message));
        host.Step(20);
        return reports;
    }
}
