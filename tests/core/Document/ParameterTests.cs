/*
 * Checks how a character's editable elements are read and written, which ids count as hair
 * materials, and how far a hair recolouring reaches. Two of the tests store presets and a group in
 * the wardrobe, let it build a character that wears the group, and then call the model. The one on
 * materials skips the character: it fills a protobuf message, reads a preset from it and collects
 * the ids.
 */
using Kelvo.Engine.Hosting;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using static KelvoCore.Tests.Document.Wardrobe;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Document;

public class ParameterTests
{
    private readonly Wardrobe wardrobe = new();

    [Fact]
    public void Sliders_and_pickers_reach_the_values_behind_them_and_missing_ones_read_as_zero()
    {
        // The complaints about missing parameters are read back from this host's entries further
        // down.
        using var host = new TestHost();
        var colorId = wardrobe.Preset("eyes", "Eyes", preset => preset.AddColor(Red)).Collection.Common.Colors.Keys.Single();
        // An element has a key of its own and the name of the value behind it: size leads to the
        // pose eyeSize. Without a name the key serves as one, so tilt looks for a pose called
        // tilt, which the preset lacks; lost points to a colour id x that is not there either.
        wardrobe.Group("G", group => group.Bring("eyes")
            .EditPose("size", "eyes", "eyeSize").EditColor("iris", "eyes", colorId).EditPose("tilt", "eyes")
            .EditColor("lost", "eyes", "x"));
        var model = wardrobe.Character("G");

        model.SetBoneTransformParameter("G", "size", 0.3f);
        model.SetColorParameter("G", "iris", Blue);
        var values = model.GetParametersForTransferableGroup("G");

        Assert.Equal((0.3f, Blue), (values["size"].BoneTransform.Value, values["iris"].Color.Color));
        Assert.Equal((0, Color.Clear), (values["tilt"].BoneTransform.Value, values["lost"].Color.Color));
        Assert.Equal(["Parameter does not exist: tilt", "Parameter does not exist: x"], host.Entries.Select(entry => entry.Text));
        // Reading a single element is stricter than reading the whole group: the same tilt that
        // came back as 0 above throws here.
        Assert.Throws<KeyNotFoundException>(() => model.GetBoneTransformParameter("G", "tilt"));
        Assert.Throws<InvalidOperationException>(() => model.SetColorParameter("G", "size", Red));
    }

    [Theory]
    [InlineData("HairFront", "brush left right generated single")]
    [InlineData("BaseHair", "brush left right generated single slot")]
    public void Hair_materials_are_those_of_groups_and_strands_and_for_base_hair_of_parts(string slot, string expected)
    {
        var message = FilledMessages.Model().Transferables[0];
        message.TypeId = TypeOf(slot);
        foreach (var inner in FilledMessages.Within(message))
        {
            switch (inner)
            {
                case Pb.Specifics.BrushHairGroupParameterSet group: group.MaterialId = "brush"; break;
                // An empty id stands for no material of its own, so this strand adds nothing to
                // the expected list.
                case Pb.Specifics.UnpairedBrushHairGrouplet single: single.Hair.ParameterSet.MaterialId = ""; break;
                case Pb.Specifics.PairedBrushHairGrouplet pair:
                    (pair.Hair0.ParameterSet.MaterialId, pair.Hair1.ParameterSet.MaterialId) = ("left", "right");
                    break;
                case Pb.Specifics.ProceduralHairGroupParameterSet group: group.MaterialId = "generated"; break;
                case Pb.Specifics.ProceduralHairParameterSet strand: strand.MaterialId = "single"; break;
                // Overrides that hold no id are left as they are. The id slot is expected for
                // BaseHair but not for HairFront, although both messages contain it.
                case Pb.Specifics.NonRemovableOverride { HasOverrideValueId: true } material:
                    material.OverrideValueId = "slot";
                    break;
            }
        }

        var preset = new Transferable();
        preset.FromProtobuf(message);

        Assert.Equal(expected.Split(' '), Model.CollectHairMaterials(preset));
    }

    [Fact]
    public void A_hair_colour_reaches_every_material_of_its_kind_and_no_other()
    {
        wardrobe.Hair("front", "HairFront", Red);
        wardrobe.Preset("bald", "HairBack");
        wardrobe.Preset("scalp", "BaseHair", preset =>
        {
            preset.AddPartGroup("G");
            preset.SetHairColors(preset.MaterialOf("A"), Red, Red, Red);
            preset.SetHairColors(preset.MaterialOf("B"), Green, Green, Green);
        });
        wardrobe.Group("G", group => group.Bring("front").Bring("bald").Bring("scalp"));
        var model = wardrobe.Character("G");

        model.SetBaseHairColor(Blue, Color.Black, Color.White);

        // Two materials with three colours each give six values; the green of B has to be gone as
        // well as the red of A.
        var colors = model.Transferables["scalp"].Collection.Common.Colors.Values.Select(color => color.Value);
        Assert.Equal([Blue, Color.Black, Color.White, Blue, Color.Black, Color.White], colors);
        Assert.Equal((true, Red), (model.GetRepresentativeFrontHairColor(out var front, out _, out _), front));
        // The back preset is worn but has no hair in it, so no colour is found and the out value
        // is clear.
        Assert.Equal((false, Color.Clear), (model.GetRepresentativeBackHairColor(out var back, out _, out _), back));
    }
}
