/*
 * Runs the view models behind the leg length sliders against a starter character inside a test
 * host. One is two-sided and spreads a single number over a shorter and a longer key, while the
 * other drives the longer key alone. Both are built on the same edit context, so a write through
 * one can be read through the other. xUnit makes a new instance for each case, so no value or undo
 * step carries over between tests.
 */
using System.Globalization;
using Kelvo.Engine.Hosting;
using Kelvo.Main.ModelEditor.Configuration;

namespace Kelvo.Tests;

public sealed class SliderTests : IDisposable
{
    private const string Legs = "TransferableGroupType.F00.Level1.Leg";

    private readonly TestHost host = new();
    private readonly StarterCharacter character;
    private readonly CombinedBoneTransformParameterViewModel length;
    private readonly BoneTransformParameterViewModel longer;

    public SliderTests()
    {
        character = new StarterCharacter(host);
        length = new(new Resources(), character.Context, Legs, "Level2Leg_LegShort", "Level2Leg_LegLong", "Length");
        longer = new(new Resources(), character.Context, Legs, "Level2Leg_LegLong", "Longer");
    }

    public void Dispose()
    {
        host.Dispose();
        character.Dispose();
    }

    [Fact]
    public void A_drag_across_the_middle_clears_the_other_side_and_is_one_undo_step()
    {
        var before = length.CombinedValue;
        // Writes seven values from -0.4 to 0.2, dividing whole steps so that the last is 0.2f with
        // no summed error. Crossing zero has to empty the negative key, and all seven writes have
        // to fold into one undo step.
        for (var step = -4; step <= 2; step++)
            length.CombinedValue = step / 10f;

        Assert.Equal((0, 0.2f, false), (length.NegativeValue, longer.Value, length.IsBothParameterSet));
        host.Await(character.Context.UndoAsync);
        Assert.Equal((before, false), (length.CombinedValue, character.Context.CanUndo));
    }

    [Theory]
    [InlineData(0.125f, "0.13", "0.13")]
    [InlineData(-0.125f, "-0.13", "0.00")]
    [InlineData(-0.001f, "0.00", "0.00")]
    [InlineData(0, "0.00", "0.00")]
    [InlineData(9, "1.00", "1.00")]
    [InlineData(float.NegativeInfinity, "-1.00", "0.00")]
    [InlineData(float.NaN, "0.50", "0.50")]
    public void A_typed_number_is_brought_into_range_and_shown_rounded(float typed, string twoSided, string oneSided)
    {
        // Starting from 0.5 shows what NaN does: the old value stays, where 9 is cut to 1.
        character.SetLegLength(0.5f);
        longer.RoundedValue = typed;
        Assert.Equal(oneSided, longer.RoundedValue.ToString("F2", CultureInfo.InvariantCulture));

        character.SetLegLength(0.5f);
        length.RoundedCombinedValue = typed;
        Assert.Equal(twoSided, length.RoundedCombinedValue.ToString("F2", CultureInfo.InvariantCulture));
    }

    [Fact]
    public void Reading_and_writing_back_what_is_shown_edits_nothing_even_out_of_range()
    {
        character.SetLegLength(1.234f);
        var requests = character.Context.UpdateRequestCount;
        var announced = new List<string?>();
        length.PropertyChanged += (_, e) => announced.Add(e.PropertyName);

        // The five names may appear once only, so the second refresh and both write-backs must
        // stay silent. Writing 1.23 over 1.234 must not pull the value back to 1.
        length.UpdateValue();
        length.UpdateValue();
        length.RoundedCombinedValue = 1.23f;
        length.CombinedValue = 1.234f;

        Assert.Equal(
            ["CombinedValue", "RoundedCombinedValue", "NegativeValue", "PositiveValue", "IsBothParameterSet"], announced);
        Assert.Equal(requests, character.Context.UpdateRequestCount);
    }

    [Fact]
    public void A_slider_without_its_group_or_key_warns_and_one_without_an_edit_writes_nothing()
    {
        var lost = new BoneTransformParameterViewModel(new Resources(), character.Context, "Tail", "Long", "");
        host.ClearLog();
        Assert.Equal(0, lost.Value);
        new BoneTransformParameterViewModel(new Resources(), character.Context, Legs, "Third", "").UpdateValue();
        Assert.Equal(
            ["TransferableGroup of Type Tail not found", "Parameter Third not found"], host.Entries.Select(entry => entry.Text));

        // With no edit open, the write must leave the value as it was.
        character.Context.DiscardAndEndEditing();
        length.CombinedValue = 0.77f;
        Assert.NotEqual(0.77f, length.CombinedValue);
    }
}
