/*
 * Tests loading groups of presets onto a character, removing presets, and undoing both. The
 * constructor fills the wardrobe with presets and groups and dresses one model, so each test
 * starts from the state in AtFirst. A load names a group; the presets it brings replace those of
 * the same type, groups that lost a preset they need are dropped, and values and hair colours are
 * carried over. The tests compare the worn ids, or the model's serialized bytes where a state has
 * to come back exactly.
 */
using Kelvo.Engine.Hosting;
using KelvoCore.Common.SpecificTypes;
using static KelvoCore.Tests.Document.Wardrobe;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Document;

public sealed class PresetLoadTests : IDisposable
{
    /// <summary>
    /// The form that Worn returns: preset ids, a bar, then group ids. SET is followed by GF and GB,
    /// the groups it includes.
    /// </summary>
    private const string AtFirst = "f1 b1 h1 s1 | SET GF GB GH GS";

    private readonly TestHost host = new();
    private readonly Wardrobe wardrobe = new();
    private readonly Model model;

    /// <summary>Red front hair with a slider and blue back hair as a set, green base hair, and shoes.</summary>
    public PresetLoadTests()
    {
        wardrobe.Hair("f1", "HairFront", Red, preset => preset.SetPose("len", 0.7f));
        wardrobe.Hair("f2", "HairFront", Color.White, preset =>
        {
            preset.SetPose("len", 0.2f);
            preset.SetPose("curl", 0.5f);
        });
        wardrobe.Hair("b1", "HairBack", Blue);
        wardrobe.Hair("h1", "BaseHair", Green);
        wardrobe.Hair("a1", "AllHair", Color.Black);
        wardrobe.Preset("s1", "Shoes");
        wardrobe.Preset("s2", "Shoes");
        wardrobe.Preset("t1", "Tops", preset => preset.AddPartGroup("skirt"));
        wardrobe.Group("GF", group => group.Bring("f1").EditPose("len", "f1"), "Front");
        // Shares the type Front and the element key len with GF, so it takes the place of GF and
        // inherits its value; curl has no counterpart there.
        wardrobe.Group("GF2", group => group.Bring("f2").EditPose("len", "f2").EditPose("curl", "f2"), "Front");
        wardrobe.Group("GB", group => group.Bring("b1"));
        wardrobe.Group("SET", group => group.BringGroup("GF").BringGroup("GB"));
        wardrobe.Group("GH", group => group.Bring("h1"));
        wardrobe.Group("GS", group => group.Bring("s1"), "Shoes");
        wardrobe.Group("GS2", group => group.Bring("s2"), "Shoes");
        wardrobe.Group("GT", group => group.Bring("t1"));
        // Clears one preset by type and one by name, so both halves of the two-part hair make way
        // for a1.
        wardrobe.Group("ALL", group => group.Clear(TypeOf("HairFront")).ClearByResourceName("b1").Bring("a1"));
        wardrobe.Group("TWICE", group => group.BringGroup("GS2").BringGroup("GT").BringGroup("GS2"));
        // Brings two pairs of shoes. The later one wins, which leaves the group itself without s1,
        // so it cannot stay on.
        wardrobe.Group("FICKLE", group => group.Bring("s2").Bring("s1").Bring("s2"));
        // X recommends Y while Y includes X. This circle is allowed, since one of its links is
        // only a recommendation; a circle of inclusions is an error.
        wardrobe.Group("X", group => group.Bring("s2").Recommend("Y").Recommend("GF"));
        wardrobe.Group("Y", group => group.BringGroup("X").Bring("t1"));
        model = wardrobe.Character("SET", "GH", "GS");
        model.SetBaseHairColor(Green, Green with { A = 0.5f }, Green with { A = 0 });
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_group_replaces_its_predecessor_and_takes_over_its_values_and_the_hair_colours()
    {
        var result = wardrobe.Tap(model, "GF2");

        // The 0.7 comes from f1 by way of GF and replaces the 0.2 that f2 was stored with. Nothing
        // worn before had a curl, so f2 keeps its own 0.5.
        Assert.Equal(
            (0.7f, 0.5f),
            (model.GetBoneTransformParameter("GF2", "len"), model.GetBoneTransformParameter("GF2", "curl")));
        Assert.Equal(["f2"], result.addedTransferableIds);
        Assert.Equal(["f1"], result.removedTransferables.Select(preset => preset.Header.Id));
        // SET goes because it includes GF; GB, its other part, stays on by itself.
        Assert.Equal(["GF", "SET"], result.removedTransferableGroups.Select(group => group.Header.Id));
        // The new front hair takes the old one's red, and the base hair, green until now, takes
        // the blue of the back hair.
        Assert.Equal((Red, Blue, Blue), (model.HairColor("f2"), model.HairColor("b1"), model.HairColor("h1")));
        Assert.NotNull(model.Transferables["f2"].Collection.Common.Materials.Values.Single().Asset);
    }

    /// <summary>
    /// The columns are the group, the types to remove, the fallbacks as type:group, the expected
    /// state, and whether the avatar needs an update. Removing a type that is not worn, such as
    /// Socks, has no effect. With HairFront removed and the fallbacks Shoes:GS, Front:GF2 and
    /// Front:GF, GS2 already supplies shoes, so GS is passed over, and GF2 wins as the first for
    /// Front. When ALL is loaded with the fallback Front:GF2, f2 comes back on, which contradicts
    /// the clearing in ALL, so ALL is not kept as a group.
    /// </summary>
    [Theory]
    [InlineData("GF2", "", "", "f2 b1 h1 s1 | GB GH GS GF2", true)]
    [InlineData("GF", "", "", AtFirst, true)]
    [InlineData("GS2", "", "", "f1 b1 h1 s2 | SET GF GB GH GS2", false)]
    [InlineData("GT", "", "", "f1 b1 h1 s1 t1 | SET GF GB GH GS GT", true)]
    [InlineData("ALL", "", "", "h1 s1 a1 | GH GS ALL", true)]
    [InlineData("TWICE", "", "", "f1 b1 h1 s2 t1 | SET GF GB GH TWICE GS2 GT", true)]
    [InlineData("FICKLE", "", "", "f1 b1 h1 s2 | SET GF GB GH", false)]
    [InlineData("X", "", "", "f1 b1 h1 s2 t1 | SET GF GB GH X Y", true)]
    [InlineData("GS2", "Socks HairFront", "", "b1 h1 s2 | GB GH GS2", true)]
    [InlineData("GS2", "HairFront", "Shoes:GS Front:GF2 Front:GF", "b1 h1 s2 f2 | GB GH GS2 GF2", true)]
    [InlineData("ALL", "", "Front:GF2", "h1 s1 a1 f2 | GH GS GF2", true)]
    public void A_load_changes_what_is_worn_and_is_undone_exactly(
        string group, string removing, string fallbacks, string worn, bool rebuilds)
    {
        var before = model.Bytes();
        var pairs = Words(fallbacks).Select(pair => (pair.Split(':')[0], pair.Split(':')[1])).ToArray();

        var result = wardrobe.Tap(model, group, Words(removing), pairs);
        Assert.Equal((worn, rebuilds), (model.Worn(), result.needsUpdateAvatar));

        // As in the editor: each step works on a new copy, and a redo keeps the first record.
        var after = model.Bytes();
        var current = model;
        // The second round uses the same undo record again, so neither undoing nor loading may
        // alter it.
        for (var round = 0; round < 2; round++)
        {
            current = current.CloneSpecificDeep();
            current.Undo(result.undo);
            Assert.Equal(before, current.Bytes());

            var undone = current;
            current = current.CloneSpecificDeep();
            // Spoils the copy that is no longer current. If the new copy or the undo record shared
            // this value, the 9 would turn up in one of the byte comparisons that follow.
            undone.SetBoneTransformParameter("GF", "len", 9);
            wardrobe.Tap(current, group, Words(removing), pairs);
            Assert.Equal(after, current.Bytes());
        }

        static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Poses_and_colours_are_carried_over_each_on_request(bool poses, bool colors)
    {
        foreach (var (name, weight, color) in new[] { ("old", 1f, Red), ("new", 2f, Blue) })
        {
            // The poses are called old size and new size, yet both groups offer them under the key
            // size. Values are matched by that key, so with poses on, the 1 of the old preset
            // replaces the 2 of the new one.
            var eyes = wardrobe.Preset(name, "Eyes", preset =>
            {
                preset.SetPose($"{name} size", weight);
                preset.AddColor(color);
            });
            var colorId = eyes.Collection.Common.Colors.Keys.Single();
            wardrobe.Group(
                name, group => group.Bring(name).EditPose("size", name, $"{name} size").EditColor("iris", name, colorId), "Eyes");
        }

        wardrobe.Tap(model, "old");
        wardrobe.Tap(model, "new", poses: poses, colors: colors);

        Assert.Equal(poses ? 1 : 2, model.GetBoneTransformParameter("new", "size"));
        Assert.Equal(colors ? Red : Blue, model.GetColorParameter("new", "iris"));
    }

    [Fact]
    public void A_value_carried_into_a_preset_that_stays_on_is_undone_too()
    {
        // The group brings f2, but its len element leads to the pose heel in s1, which is already
        // worn and stays on. The load therefore writes into a preset it did not add, and the undo
        // has to restore that one too.
        wardrobe.Group("odd", group => group.Bring("f2").EditPose("len", "s1", "heel"), "Front");
        var before = model.Bytes();

        var result = wardrobe.Tap(model, "odd");
        Assert.Equal(0.7f, model.GetBoneTransformParameter("odd", "len"));
        model.Undo(result.undo);

        Assert.Equal(before, model.Bytes());
    }

    [Fact]
    public void All_hair_and_two_part_hair_hand_their_colours_to_each_other()
    {
        wardrobe.Tap(model, "ALL");
        // Of the red front and the blue back hair, the single all-round hair takes the colour of
        // the back.
        Assert.Equal(Blue, model.HairColor("a1"));

        model.SetAllHairColor(Green, Green with { A = 0.5f }, Green with { A = 0 });
        wardrobe.Tap(model, "SET", removing: ["AllHair"]);

        Assert.Equal((Green, Green, Green), (model.HairColor("f1"), model.HairColor("b1"), model.HairColor("h1")));
    }

    /// <summary>
    /// Each text is combined with both ways of answering, which makes fourteen cases. The text
    /// picks the set-up in the test and is also what the reported message must contain.
    /// </summary>
    public static MatrixTheoryData<string, bool> Failures => new(
        [
            "Unknown asset id: nothing", "Unknown asset id: gone", "disk", "RING includes itself", "Key $s1 not found", "'len'",
            "OverrideValueId",
        ],
        [false, true]);

    [Theory]
    [MemberData(nameof(Failures))]
    public void A_failed_load_is_reported_once_and_changes_nothing(string text, bool answersLater)
    {
        var (group, removing) = ("BAD", Array.Empty<string>());
        switch (text)
        {
            case "Unknown asset id: nothing":
                group = "nothing";
                break;
            case "Unknown asset id: gone":
                // The valid s2 comes first, so a load that put presets on as it found them would
                // already have changed the shoes.
                wardrobe.Group(group, bad => bad.Bring("s2").Bring("gone"));
                break;
            case "disk":
                wardrobe.Group(group, bad => bad.Bring("s2").Bring("f2"));
                wardrobe.Storage.Failures["f2"] = new IOException("disk");
                break;
            case "RING includes itself":
                wardrobe.Group(group, bad => bad.BringGroup("RING"));
                wardrobe.Group("RING", ring => ring.Bring("s2").BringGroup("RING"));
                break;
            // Naming Shoes twice asks for s1 to be taken off twice, and the second time it is
            // gone.
            case "Key $s1 not found":
                (group, removing) = ("GT", ["Shoes", "Shoes"]);
                break;
            case "'len'":
                group = "GF2";
                // GF still offers len, but the pose behind it is missing, so carrying the value
                // over to GF2 fails. The baseline bytes are taken later and include this change.
                model.Transferables["f1"].Collection.Global.BoneTransformParameters.Clear();
                break;
            default:
                // The last step fails on this hair, after it has already recoloured the base hair.
                wardrobe.Hair("dull", "AllHair", Red, preset =>
                    preset.Hair.AddGroup(preset.AddMaterial("B"), new() { HairWidthCurveId = "" }));
                wardrobe.Group(group, bad => bad.Bring("dull"));
                wardrobe.Tap(model, "ALL");
                // Gives the base hair a colour other than the blue of a1, so that a recolouring
                // which outlived the failed load would show in the bytes.
                model.SetBaseHairColor(Green, Green, Green);
                break;
        }

        var (before, presets, groups) = (model.Bytes(), model.Transferables, model.TransferableGroups);
        // Set after the preparations, because the default case has already loaded a group by then.
        wardrobe.Storage.AnswersLater = answersLater;

        var reports = wardrobe.Start(model, group, removing);
        host.Step(10);

        Assert.Contains(text, Assert.IsAssignableFrom<Exception>(Assert.Single(reports)).Message);
        Assert.Equal(before, model.Bytes());
        // Equal content is not enough here: a failed load must leave the very same collection
        // objects in place.
        Assert.True(model.Transferables == presets && model.TransferableGroups == groups);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_document_changes_only_at_the_end_and_a_throwing_listener_is_only_logged()
    {
        wardrobe.Storage.AnswersLater = true;
        var errors = new List<Exception>();

        model.LoadAndReplaceTransferableGroupAsync(
            wardrobe.Restoration, wardrobe.Update, "ALL", [], [], true, true, _ => throw new IOException("listener"), errors.Add);
        // Steps until something is reported either way. Up to then the old state must be intact,
        // however many steps the storage takes to answer.
        while (host.Errors.Count == 0 && errors.Count == 0)
        {
            Assert.Equal(AtFirst, model.Worn());
            host.Step();
        }

        // An exception from the success listener goes to the log and not to the error callback,
        // and the finished load stays in force.
        Assert.Empty(errors);
        Assert.Equal("listener", Assert.Single(host.Errors).Text);
        Assert.Equal("h1 s1 a1 | GH GS ALL", model.Worn());
        host.ClearLog();
    }

    [Fact]
    public void A_removal_drops_the_groups_that_needed_the_preset_and_is_undone_exactly()
    {
        wardrobe.Tap(model, "GT");
        var before = model.Bytes();

        var bones = model.RemoveTransferables(wardrobe.Restoration, ["t1"], out var afterBones, out _, out _);
        var hair =
            model.RemoveTransferables(wardrobe.Restoration, ["f1", "h1"], out var afterPoses, out var presets, out var groups);

        Assert.Equal(("b1 s1 | GB GS", false, true), (model.Worn(), afterBones, afterPoses));
        Assert.Equal(["f1", "h1"], presets.Select(preset => preset.Header.Id));
        // SET needs GF, which needs f1, so the loss spreads upwards through the inclusions; GB and
        // GS still have their presets.
        Assert.Equal(["GF", "SET", "GH"], groups.Select(group => group.Header.Id));
        // Undone in reverse order, since the record for the hair was made when t1 was already off.
        model.Undo(hair);
        model.Undo(bones);
        Assert.Equal(before, model.Bytes());
    }

    [Fact]
    public void Removing_a_preset_that_is_not_worn_changes_nothing()
    {
        // The first s1 is worn and could be removed; the second mention fails. AtFirst still lists
        // s1 afterwards, so the first removal is not kept either.
        var error =
            Assert.Throws<Exception>(() => model.RemoveTransferables(wardrobe.Restoration, ["s1", "s1"], out _, out _, out _));

        // The dollar signs inside the string are part of the expected text: one stands before s1
        // and one before each inserted value.
        Assert.Equal($"Key $s1 not found in ${model.Header.ResourceName}(${model.Header.Id})", error.Message);
        Assert.IsType<KeyNotFoundException>(error.InnerException);
        Assert.Equal(AtFirst, model.Worn());
    }

    [Fact]
    public void The_unchecked_steps_take_a_simple_load_back()
    {
        var result = wardrobe.Tap(model, "GS2");

        model.UnsafeManuallyRemoveTransferables(result.addedTransferableIds);
        model.UnsafeManuallyReplaceTransferables(result.removedTransferables);
        model.UnsafeManuallyAddTransferableGroups(result.removedTransferableGroups);
        // Nothing above takes GS2 off. It is dropped here, because its preset s2 was removed in
        // the first step.
        model.UnsafeManuallyNormalizeTransferableGroup();

        Assert.Equal(AtFirst, model.Worn());
    }

    [Fact]
    public void Stored_groups_that_include_each_other_are_dropped()
    {
        // P and Q include each other, and over leads into that circle without being part of it. GS
        // is worn, so the circle alone is the reason that these three are dropped.
        model.UnsafeManuallyAddTransferableGroups(
            new[] { ("over", "P"), ("P", "Q"), ("Q", "P") }.Select(
                link => wardrobe.Group(link.Item1, group => group.BringGroup("GS").BringGroup(link.Item2)).Build(link.Item1)));

        model.UnsafeManuallyNormalizeTransferableGroup();

        Assert.Equal(AtFirst, model.Worn());
    }

    [Fact]
    public void The_editor_finds_groups_by_type_and_tells_leaves_from_sets()
    {
        wardrobe.Tap(model, "X");

        // SET and Y include other groups and are left out. X counts as a leaf, since recommending
        // a group is not including it.
        Assert.Equal(["GF", "GB", "GH", "X"], model.GetActiveLeafTransferableGroups().Keys);
        Assert.Equal(new("GF", "Front", "GF"), model.GetActiveTransferableGroups()["GF"]);
        // GS, the group of type Shoes, left together with s1. X brought s2 but was stored without
        // that type, so the preset is found by type and a group is not.
        Assert.Equal(("GF", null), (model.GetTransferableGroupIdOfType("Front"), model.GetTransferableGroupIdOfType("Shoes")));
        Assert.Equal("s2", model.GetTransferableIdOfType(TypeOf("Shoes")));
    }
}
