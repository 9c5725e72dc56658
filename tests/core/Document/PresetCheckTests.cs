/*
 * Gives a preset checker a small set of presets and groups that is correct, and then the same set
 * with one mistake at a time. xUnit makes a new instance for each case, so the builders in the
 * fields start out correct. A mistake alters them, adds to the checker directly, or sets the
 * damage hook or the twin's slot; Check then writes the messages, hands them over and lets the
 * checker throw. Mistakes therefore have to be made before Check runs.
 */
using KelvoCore.Authoring;
using KelvoCore.Common.SpecificTypes;
using static KelvoCore.Common.TransferableTypes.TransferableGroupType;
using static KelvoCore.Tests.Document.Wardrobe;

namespace KelvoCore.Tests.Document;

public class PresetCheckTests
{
    /// <summary>
    /// Maps the start of the expected complaint to the mistake that causes it. The text is the
    /// theory's argument and the lookup key too, so it must be unique: with this form of
    /// initialiser a repeated text would silently replace the earlier mistake.
    /// </summary>
    private static readonly Dictionary<string, Action<PresetCheckTests>> Mistakes = new()
    {
        ["front: its schema version is 1"] = test => test.damage = front => front.Header.SchemaVersion = 1,
        ["front: its header has the id other"] = test => test.damage = front => front.Header.Id = "other",
        ["front: cannot be read: The required field SpecificCollection.blob"] =
            test => test.damage = front => front.Collection.Blob = null,
        ["front: the hair material A does not override ShadeColor"] =
            test => test.front.MaterialOf("A").ColorOverrideParameters["ShadeColor"].SetDefault(),
        ["front: lacks the colour \"x\""] = test => test.front.OverrideColor(test.front.MaterialOf("A"), "Color", "x"),
        ["front: lacks the width curve \"\""] = test => test.Strand.ParameterSet.HairParameterSet.HairWidthCurveId = "",
        ["front: lacks the material \"x\""] = test => test.Strand.ParameterSet.MaterialId = "x",
        ["front: lacks the strand"] = test => test.Strand.Id = "x",
        ["front: lacks the skeleton"] = test => test.front.Collection.Addition.Skeleton.Skeletons.Clear(),
        ["front: the anchor points"] =
            test => test.front.Collection.Addition.Hair.HairBoneGroups.GetAt(0).Value.WeightAnchorPoints[2] *= 2,
        ["front: lacks the image \"x\""] =
            test => test.front.AddLayer(test.front.AddTexture("T1"), 0, new AlphaMaskModifier { AlphaMaskImageId = "x" }),
        ["front: lacks the blob"] = test => test.front.Collection.Blob.Blobs.Clear(),
        ["twin: shares the element id"] = test => test.twinSlot = "HairBack",
        ["Front: includes itself"] = test => test.frontGroup.BringGroup("Set"),
        ["Front: names gone"] = test => test.frontGroup.Bring("gone"),
        ["Front: cannot stay on, as it needs two presets"] =
            test => { test.twinSlot = "HairFront"; test.frontGroup.Bring("twin"); },
        ["Set: cannot stay on, as it needs front both worn and cleared"] = test => test.set.Clear(TypeOf("HairFront")),
        ["All: cannot stay on together with Front"] = test => test.check.AddFallback(F00Level1AllHair, "Front"),
        ["Front: cannot stay on together with All"] = test => test.frontGroup.Recommend("All"),
        ["Front: the editable element curl names no value"] = test => test.frontGroup.EditPose("curl", "front"),
        ["Set: the editable element len means something else in Front"] = test => test.set.EditColor("len", "front", "x"),
        ["odd: has no edit type"] = test => test.check.Add("odd", new PresetGroupBuilder(F00All, "", "odd").ToProtobuf("odd")),
        ["odd: Hat is not a group type"] =
            test => test.check.Add("odd", new PresetGroupBuilder("Hat", "Hat", "odd").ToProtobuf("odd")),
    };

    private readonly PresetCheck check = new();
    private readonly PresetBuilder front = new Wardrobe().Hair("front", "HairFront", Red, preset =>
    {
        preset.SetPose("len", 0);
        preset.AddTexture("T2", preset.AddEmbeddedImage((30, [1])));
    });

    private readonly PresetGroupBuilder frontGroup =
        new PresetGroupBuilder(F00Level1HairFront, "hair", "Front").Bring("front").EditPose("len", "front");
    private readonly PresetGroupBuilder set = new PresetGroupBuilder(F00Level0HairSet, "hair", "Set").BringGroup("Front");
    /// <summary>
    /// Runs on the finished message of the front hair, after the builder has written it; by default
    /// it does nothing.
    /// </summary>
    private Action<Pb.Transferables.Transferable> damage = _ => { };

    /// <summary>The slot of a second preset with the front hair's element ids, if there is one.</summary>
    private string? twinSlot;

    public static TheoryData<string> Problems => [.. Mistakes.Keys];

    /// <summary>
    /// Takes the first strand of the first group and expects it to be unpaired, so the mistakes
    /// that use it depend on the wardrobe building hair of that shape.
    /// </summary>
    private BrushHair Strand =>
        front.Collection.Addition.Hair.BrushHairGroups.GetAt(0).Value.Children.GetAt(0).Value.UnpairedGrouplet.Hair;

    [Fact]
    public void What_the_builders_make_passes()
    {
        // Neither is a fault: two presets of one type are never worn together, and this fallback is never loaded.
        twinSlot = "HairFront";
        check.AddFallback(F00Level0HairSet, "Front");

        Check();
    }

    [Theory]
    [MemberData(nameof(Problems))]
    public void A_mistake_fails_the_check_and_is_named(string problem)
    {
        Mistakes[problem](this);

        // The leading line break demands that the problem begins a line of the message, so a match
        // inside another complaint does not count.
        Assert.Contains($"\n{problem}", Assert.Throws<InvalidDataException>(Check).Message);
    }

    private void Check()
    {
        var message = front.ToProtobuf("front");
        damage(message);
        check.Add("front", message);
        if (twinSlot is not null)
        {
            // Written anew from the same builder, so the twin has the front hair's element ids but
            // not the damage, which was done to the other message. As HairFront it may share those
            // ids; as HairBack it could be worn beside the front hair, and sharing them is a
            // problem.
            var twin = front.ToProtobuf("twin");
            twin.TypeId = TypeOf(twinSlot);
            twin.Header.ResourceName = "twin";
            check.Add("twin", twin);
        }

        // Clears the front hair that Front brings, so the two groups exclude each other. The
        // mistakes that tie them together, by a fallback or by a recommendation, rest on this.
        var all = new PresetGroupBuilder(F00Level1AllHair, "all", "All").Clear(TypeOf("HairFront"));
        foreach (var group in new[] { frontGroup, set, all })
            check.Add(group.ResourceName, group.ToProtobuf(group.ResourceName));

        check.ThrowIfBroken();
    }
}
