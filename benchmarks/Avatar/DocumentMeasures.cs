/*
 * Measures the program's own reading, writing and deep copying of a generated character. Character
 * assembles it as a protobuf message, and its bytes feed both the model and the bare message, so
 * the two sides handle the same content. Reading and writing are compared with the protobuf
 * library's parsing and serialising, while the deep copy is compared with a full read. AddHair
 * supplies the strands, and fixed counts and a fixed seed keep the input alike between runs.
 */
using Google.Protobuf;
using KelvoCore.Authoring;
using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using Stored = KelvoCore.Protobuf.Specifics;

namespace Kelvo.Bench.Avatar;

/// <summary>Opening, saving and copying a character with 300 strands of hair, against the message library alone.</summary>
internal static class DocumentMeasures
{
    private const int StrandCount = 300;
    private const int PointsPerStrand = 12;
    private const int PresetCount = 30;
    private const int ParametersPerMaterial = 30;

    [Measure("document")]
    private static void Run(Report report)
    {
        var bytes = Character().ToByteArray();
        var model = Open();
        var message = Stored.Model.Parser.ParseFrom(bytes);
        // Whole kibibytes: the integer division drops the remainder.
        report.Note("size", $"{bytes.Length / 1024,9} KiB");
        report.Ratio("read, 300 strands", 2.5, () => Open(), () => Stored.Model.Parser.ParseFrom(bytes), rounds: 101);
        report.Ratio("write, 300 strands", 2.5, () => model.ToProtobuf().ToByteArray(), () => message.ToByteArray(), rounds: 101);
        // The base here is the program's own Open, not the library, so a faster read raises this
        // ratio even if copying costs the same.
        report.Ratio("deep copy / read", 0.25, () => model.CloneSpecificDeep(), () => Open(), rounds: 101);

        Model Open() => BinarySerializationUtil.ConvertBytesToObject<Model, Stored.Model>(bytes);
    }

    /// <summary>Thirty presets with a material, a layer and sliders each; the first carries the hair.</summary>
    private static Stored.Model Character()
    {
        var character = new Stored.Model
        {
            Header = new(),
            Recipe = new SpecificRecipe().ToProtobuf(),
            BaseCollection = SpecificCollection.CreateEmpty().ToProtobuf(),
        };
        for (var i = 0; i < PresetCount; i++)
        {
            // Nothing here is made from an asset, so no storage is asked.
            var preset = new PresetBuilder(storage: null!, $"type {i}", $"preset {i}");
            var group = new PresetGroupBuilder($"type {i}", $"type {i}", $"group {i}").Bring(preset.ResourceName);
            var material = new Material { Id = $"material {i}" };
            var colorId = preset.AddColor(Engine.Color.White);
            preset.AddLayer(preset.AddTexture("skin"), 0, new ColorOverlayModifier { OverlayColorId = colorId });
            foreach (var key in new[] { "width", "height", "depth" })
            {
                preset.SetPose(key, 0.5f);
                group.EditPose(key, preset.ResourceName);
            }

            // The hair must be in the builder before ToProtobuf turns the preset into a message
            // below.
            if (i == 0)
                AddHair(preset.Hair, material);

            var stored = preset.ToProtobuf(preset.ResourceName);
            var storedMaterial = material.ToProtobuf();
            // The number keeps the keys distinct, as a protobuf map throws when Add meets a key
            // twice. Thirty for each of 30 presets makes 900 entries.
            for (var parameter = 0; parameter < ParametersPerMaterial; parameter++)
                storedMaterial.FloatOverrideParameters.Add($"Parameter{parameter}", new());

            stored.Collection.Common.Materials.Add(storedMaterial);
            character.Transferables.Add(stored);
            character.TransferableGroups.Add(group.ToProtobuf(group.ResourceName));
        }

        return character;
    }

    private static void AddHair(HairBuilder hair, Material material)
    {
        var random = new Random(1);
        var curveId = hair.AddWidthCurve([Vector2.UnitY, Vector2.UnitX]);
        // Chunks of 20 turn 300 strands into 15 groups, each with one chain; at 12 points a strand
        // that is 3,600 control points.
        foreach (var chunk in Enumerable.Range(0, StrandCount).Chunk(20))
        {
            var group = hair.AddGroup(material, new() { HairWidthCurveId = curveId });
            // ConvertAll runs at once and adds each strand a single time. A lazy query could add
            // them again whenever it was enumerated.
            var strands = Array.ConvertAll(
                chunk, _ => hair.AddStrand(group, Points(), new() { WidthScale = random.NextSingle() }));
            hair.AddChain("lock", [Place(), Place(), Place(), Place()], strands, stiffness: 1, gravity: 0, radius: 0.01f);
        }

        Vector3 Place() => new(random.NextSingle(), random.NextSingle(), random.NextSingle());

        // Lazy: the points are drawn from the generator when the sequence is enumerated, after the
        // strand's WidthScale, and a second enumeration would give other points. Each takes seven
        // numbers, three for either place and one for the last argument.
        IEnumerable<ControlPoint> Points() =>
            Enumerable.Range(0, PointsPerStrand).Select(_ => new ControlPoint(Place(), Place(), new(random.NextSingle())));
    }
}
