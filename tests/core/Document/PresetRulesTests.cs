/*
 * Guards the speed and the result of normalizing a very large ordered set of groups, in which
 * nearly all refer to a preset that does not exist.
 */
using System.Diagnostics;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;

namespace KelvoCore.Tests.Document;

public class PresetRulesTests
{
    [Fact]
    public void A_great_many_dangling_groups_are_dropped_at_once_and_the_others_keep_their_order()
    {
        var dangling = new TransferableGroupEntry();
        dangling.FromProtobuf(new() { TransferableId = "gone" });
        var groups = new OrderedDictionary<string, TransferableGroup>();
        // A group without entries needs nothing and stays. That holds for 7, 50007, 100007 and
        // 150007, which leaves 159,996 of the 160,000 to be removed.
        for (var i = 0; i < 160_000; i++)
            groups.Add($"{i}", new TransferableGroup { Entries = i % 50_000 == 7 ? [] : [dangling] });

        var clock = Stopwatch.StartNew();
        Model.NormalizeTransferableGroups(new Dictionary<string, Transferable>(), groups, out var removed);

        // Removing them one by one takes minutes.
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 15);
        Assert.Equal(["7", "50007", "100007", "150007"], groups.Keys);
        Assert.Equal(159_996, removed.Count);
    }
}
