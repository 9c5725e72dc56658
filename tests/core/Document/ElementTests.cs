/*
 * Checks small document elements one at a time: the choice of an image level, the order and typed
 * bodies of texture layers, the equality of control points, and how a hair strand combines with
 * its group. Most tests build the element directly and need no catalogue. The strand test takes a
 * preset from a Wardrobe, because strands and groups are added through its Hair.
 */
using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Tests.Document;

public class ElementTests
{
    [Theory]
    [InlineData(0, "x")]
    [InlineData(2, "x")]
    [InlineData(3, "y")]
    [InlineData(9, "y")]
    public void An_embedded_image_takes_the_best_level_up_to_the_quality_or_else_its_smallest(int quality, string expected)
    {
        // Levels 1 and 3 exist. Quality 2 takes level 1, quality 9 takes level 3, and quality 0
        // has nothing at or below it, so it falls back to the smallest, 1. Level 3 is added first,
        // so taking the first entry would fail for 0.
        Assert.Equal(expected, new EmbeddedImage { BlobIds = { [3] = "y", [1] = "x" } }.GetBlobId(quality));
        // With no levels there is no smallest either, and the result is null, not an exception.
        Assert.Null(new EmbeddedImage().GetBlobId(quality));
    }

    [Fact]
    public void Layers_apply_by_priority_and_then_by_id()
    {
        (int, string)[] stored = [(5, "a"), (1, "b"), (1, "a"), (-1, "z")];

        // The constructor takes the id before the priority, the reverse of the tuples. Of the two
        // layers with priority 1, b is stored first, so a stable sort by priority alone would
        // leave them in the wrong order.
        var layers = stored.Select(layer => new TextureModifier(layer.Item2, layer.Item1, new MatcapWarpModifier())).Order();

        Assert.Equal([(-1, "z"), (1, "a"), (1, "b"), (5, "a")], layers.Select(layer => (layer.Priority, layer.Id)));
    }

    [Fact]
    public void A_layer_gives_only_the_body_of_its_type()
    {
        var layer = new TextureModifier("a", 0, new MatcapWarpModifier());
        Assert.Throws<InvalidOperationException>(() => layer.AlphaMaskModifier);

        // No body belongs to this type. Code that must pick a body throws, while CloneDeep still
        // works and keeps the type.
        layer.Type = (TextureModifierType)9;

        Assert.Throws<InvalidOperationException>(layer.ToProtobuf);
        Assert.Throws<InvalidOperationException>(layer.CloneSpecificDeep);
        Assert.Equal(layer.Type, layer.CloneDeep().Type);
    }

    /// <summary>
    /// 1e-30 squared is 1e-60, which is below the smallest float and becomes 0, while 0.001 squared
    /// is about 1e-6 and remains. The three points differ in one constructor argument each, so
    /// leaving any of them out of Equals fails the second case.
    /// </summary>
    [Theory]
    [InlineData(1e-30f, true)]
    [InlineData(0.001f, false)]
    public void Control_points_are_equal_while_their_squared_differences_vanish(float difference, bool areEqual) => Assert.All(
        [new(new(difference), default, default), new(default, new(difference), default), new(default, default, new(difference))],
        (ControlPoint point) => Assert.Equal(areEqual, point.Equals(default)));

    [Fact]
    public void A_strand_takes_from_its_group_what_it_leaves_unset()
    {
        var preset = new Wardrobe().Preset("hair", "AllHair");
        var shape = new BrushHairGroupHairParameterSet
        {
            WidthScale = 1.5f, ThicknessScale = 2, TwistAmplitude = 3, TwistDistortion = 4, DivisionCount = 5,
            CrossSection = CrossSection.Flat, HairWidthCurveId = "curve",
        };
        var group = preset.Hair.AddGroup(
            preset.AddMaterial("A"), shape, new() { TextureWidthScale = 6, TextureHeightDistortion = 7, TextureOffsetX = 8 });
        var plain = preset.Hair.AddStrand(group, []);
        // Zeros and negative numbers count as set: DivisionCount 0 stays 0 and does not turn into
        // the group's 5.
        var own = preset.Hair.AddStrand(
            group,
            [],
            new()
            {
                WidthScale = 0, ThicknessScale = -2, TwistAmplitude = -3, TwistDistortion = -4, DivisionCount = 0,
                CrossSection = CrossSection.Diamond, HairWidthCurveId = "",
            },
            new() { TextureWidthScale = -6, TextureHeightDistortion = 0, TextureOffsetX = -8 });
        plain.ParameterSet.MaterialId = "";
        own.ParameterSet.MaterialId = "own";

        // Width and thickness keep the strand's and the group's scale side by side, with 1 for a
        // strand that sets none: plain has 1 and 1.5, own has 0 and 1.5. The other values are
        // replaced, not paired, so TwistAmplitude is 3 for plain and -3 for own.
        ResolvedStrand[] expected =
        [
            new(plain.Id, plain.ControlPoints, group.MaterialId, "curve", 1, 1.5f, 1, 2, 3, 4, 5, CrossSection.Flat, 6, 7, 8),
            new(own.Id, own.ControlPoints, "own", "", 0, 1.5f, -2, 2, -3, -4, 0, CrossSection.Diamond, -6, 0, -8),
        ];
        Assert.Equal(expected, group.ResolveStrands());
    }
}
