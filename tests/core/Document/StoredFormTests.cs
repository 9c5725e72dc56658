/*
 * Tests the stored protobuf form of a document: that reading and writing give back the same bytes,
 * that incomplete or damaged messages are refused, what a copy shares with its source, and how old
 * files are converted. Most tests start from a filled message, change one thing in it, and read it
 * as a model. The helpers at the end find messages of a given kind inside another and compare two
 * object trees by reference.
 */
using System.Collections;
using System.Reflection;
using Google.Protobuf;
using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using static KelvoCore.Common.MessageUtil;
using static KelvoCore.Tests.Document.FilledMessages;

namespace KelvoCore.Tests.Document;

public class StoredFormTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_document_and_its_copy_write_the_bytes_that_were_read(bool withZeros)
    {
        var bytes = FilledMessages.Model(withZeros).ToByteArray();

        var model = Wardrobe.Open(bytes);

        Assert.Equal(bytes, model.Bytes());
        Assert.Equal(bytes, model.CloneSpecificDeep().Bytes());
    }

    [Fact]
    public void What_a_document_does_not_carry_is_dropped_and_its_version_renewed()
    {
        var message = FilledMessages.Model();
        // Taken before the changes below, so each of them has to vanish again when the model is
        // written. The app state set to null must come out as it is in the filled message.
        var expected = message.ToByteArray();
        message.Header.SchemaVersion = message.Transferables[0].Header.SchemaVersion = 9;
        message.BaseCollection.Global.FacePartGroupId = "face";
        message.BaseCollection.Common.Materials[0].RenderModeOverride = new() { RenderMode = Pb.CommonRenderMode.Cutout };
        message.BaseCollection.Common.Images[0].NameOverride = new();
        message.AppState = null;

        Assert.Equal(expected, Read<Model, Pb.Specifics.Model>(message).Bytes());
    }

    [Fact]
    public void Every_missing_sub_message_is_reported_by_name_unless_it_is_optional()
    {
        var message = FilledMessages.Model();
        var optional = new List<string>();
        foreach (var owner in OneOfEachKind(message))
            foreach (var field in owner.Descriptor.Fields.InFieldNumberOrder().Where(field => field.ContainingOneof is null))
            {
                // Skips scalars, lists and sub-messages that are not set, none of which can be a
                // missing sub-message.
                if (field.Accessor.GetValue(owner) is not IMessage present)
                    continue;

                // One field is absent at a time; it is put back at the end of the round, or the
                // next failure would name the wrong field.
                field.Accessor.Clear(owner);
                // Either the read fails and names exactly this field, or the field counts as
                // optional. An optional field that is new has to be added to the list below.
                if (Record.Exception(() => Read<Model, Pb.Specifics.Model>(message)) is { } error)
                    Assert.Equal(NameOf(field), Assert.IsType<MissingMessageFieldException>(error).FieldName);
                else
                    optional.Add(NameOf(field));

                field.Accessor.SetValue(owner, present);
            }

        string[] expected =
        [
            "Color.name", "Curve.name", "Float.name", "HairBoneGroup.name", "Matrix.name", "Model.app_state",
            "Texture.name_override", "Vector.name",
        ];
        Assert.Equal(expected, optional.Order());
    }

    [Fact]
    public void A_union_without_a_case_cannot_be_read()
    {
        var message = FilledMessages.Model();
        foreach (var owner in OneOfEachKind(message))
            foreach (var oneof in owner.Descriptor.Oneofs.Where(oneof => !IsOptional(oneof)))
            {
                // The case that is set has to be looked up before clearing, as the union no longer
                // knows it afterwards and it could not be restored.
                var field = oneof.Accessor.GetCaseFieldDescriptor(owner).Accessor;
                var present = field.GetValue(owner);
                oneof.Accessor.Clear(owner);
                // Any exception will do except a null reference, which would mean that the read
                // stumbled over the gap instead of refusing it.
                Assert.IsNotType<NullReferenceException>(
                    Assert.ThrowsAny<Exception>(() => Read<Model, Pb.Specifics.Model>(message)));
                field.SetValue(owner, present);
            }
    }

    /// <summary>
    /// Maps a part of the expected error text to the damage that provokes it. The texts double as
    /// the theory's arguments, and First decides which message of a kind is hit.
    /// </summary>
    private static readonly Dictionary<string, Action<Pb.Specifics.Model>> Damages = new()
    {
        ["same key"] = m => m.Transferables[1].Header.Id = m.Transferables[0].Header.Id,
        ["Key: twice"] = m => First<Pb.Specifics.Common>(m).Materials.ToList().ForEach(material => material.Id = "twice"),
        ["Key: strand"] = m => First<Pb.Specifics.ProceduralHairGroup>(m).Children.ToList().ForEach(hair => hair.Id = "strand"),
        ["Key: slider"] = m => m.TransferableGroups[0].EditableElements.ToList().ForEach(element => element.Key = "slider"),
        ["Cannot convert DontCare state"] = m => First<Pb.Specifics.NonRemovableOverride>(m).DontCare = new(),
        ["DontCare state NonRemovableOverride"] = m => First<Pb.Specifics.TextureParameterOverride>(m).DontCare = new(),
        ["overrideValueId is an empty string"] = m => First<Pb.Specifics.NonRemovableOverride>(m).OverrideValueId = "",
        ["Unknown HairCrossSection: 7"] =
            m => First<Pb.Specifics.BrushHairGroupHairParameterSet>(m).CrossSection = (Pb.Specifics.HairCrossSection)7,
        ["Unknown HairCrossSection: { \"body\": 8 }"] =
            m => First<Pb.Specifics.OptionalHairCrossSection>(m).Body = (Pb.Specifics.HairCrossSection)8,
    };

    public static TheoryData<string> ErrorTexts => [.. Damages.Keys];

    [Theory]
    [MemberData(nameof(ErrorTexts))]
    public void A_damaged_document_is_refused_with_a_text_that_says_why(string text)
    {
        var message = FilledMessages.Model();
        Damages[text](message);

        Assert.Contains(text, Assert.ThrowsAny<Exception>(() => Read<Model, Pb.Specifics.Model>(message)).Message);
    }

    [Fact]
    public void A_copy_shares_only_what_is_never_edited()
    {
        var model = Read<Model, Pb.Specifics.Model>(FilledMessages.Model());
        // Ordinal order fixes the sequence in which the names are compared with the list below.
        var shared = new SortedSet<string>(StringComparer.Ordinal);

        FindShared(model, model.CloneSpecificDeep(), "Model", shared);

        // A member appears here when the copy holds the same object as its source. If a change to
        // the copying adds a name, edits to that member in one document would show in the other.
        string[] expected =
        [
            "AssetElement.SharedElementInfo", "AssetImage.SharedElementInfo", "Element.TransferElementInfo",
            "EmbeddedImage.BlobIds",
            "HairBoneGroup.Name", "Material.ShaderKeywordsOverride", "Part.NameOverride", "PartGroup.NameOverride",
            "SpecificCollection.TransferElementInfo", "Texture.NameOverride", "Transferable.Header", "TransferableGroup.Header",
        ];
        Assert.Equal(expected, shared);
    }

    [Fact]
    public void A_preset_is_written_under_its_key_which_its_header_then_keeps()
    {
        var model = Read<Model, Pb.Specifics.Model>(FilledMessages.Model());
        var copy = model.CloneSpecificDeep();
        // Puts the first preset under a new key without touching its header, which still has the
        // old id at this point.
        copy.Transferables = new() { ["other"] = copy.Transferables.GetAt(0).Value };

        Assert.Equal("other", copy.ToProtobuf().Transferables[0].Header.Id);
        // Writing the copy has put the new key into the header. Copies share that header with
        // their source, so the id changes in the first model too.
        Assert.Equal("other", model.Transferables.GetAt(0).Value.Header.Id);
    }

    /// <summary>
    /// The bits 0x3F4CCCCD are 0.8f, the value put in; 0x3EA3D70B is about 0.32, which is 0.4 times
    /// as much. Versions 0 and 1 are scaled and version 2 is not. The name must contain F00 in
    /// capitals, and a/M00/F00 qualifies although M00 is in it as well. Comparing bits leaves no
    /// room for a different rounding.
    /// </summary>
    [Theory]
    [InlineData(1, "a/M00/F00", 0x3EA3D70B)]
    [InlineData(0, "F00", 0x3EA3D70B)]
    [InlineData(2, "F00", 0x3F4CCCCD)]
    [InlineData(1, "M00", 0x3F4CCCCD)]
    [InlineData(1, "f00", 0x3F4CCCCD)]
    public void Only_old_female_files_have_their_face_line_scaled(int schemaVersion, string resourceName, int expectedBits)
    {
        var message = FilledMessages.Model();
        var preset = message.Transferables[0];
        message.Header.SchemaVersion = preset.Header.SchemaVersion = schemaVersion;
        message.Header.ResourceName = preset.Header.ResourceName = resourceName;
        message.BaseCollection.Global.BoneTransformParameter["facelineUp"] = 0.8f;
        preset.Collection.Global.BoneTransformParameter["facelineUp"] = 0.8f;

        // Saving and opening again must not scale it a second time.
        var model = Wardrobe.Open(Read<Model, Pb.Specifics.Model>(message).Bytes());

        Assert.All(
            [model.BaseCollection, model.Transferables[preset.Header.Id].Collection],
            collection => Assert.Equal(
                expectedBits, BitConverter.SingleToInt32Bits(collection.Global.BoneTransformParameters["facelineUp"])));
    }

    private static T First<T>(IMessage message) => Within(message).OfType<T>().First();

    /// <summary>
    /// Keeps the first message of each kind, so the loops that use it try a kind once and not at
    /// each place where it occurs.
    /// </summary>
    private static List<IMessage> OneOfEachKind(IMessage message) =>
        [.. Within(message).Where(inner => inner.Descriptor.File.Package != "kelvo_core").DistinctBy(inner => inner.Descriptor)];

    /// <summary>Walks two objects of the same shape and names the members in which both hold the same object.</summary>
    private static void FindShared(object? left, object? right, string member, ISet<string> shared)
    {
        // Strings and value types are passed over, as sharing them cannot let an edit in one tree
        // reach the other.
        if (left is null or string || left.GetType().IsValueType)
            return;

        if (ReferenceEquals(left, right))
        {
            // The search stops at a shared object, so what lies beneath it is not listed
            // separately.
            shared.Add(member);
        }
        else if (left is IEnumerable)
        {
            // Items are reported under the name of the member that holds the collection.
            foreach (var (one, other) in Items(left).Zip(Items(right!)))
                FindShared(one, other, member, shared);
        }
        else if (left is not IMessage)
        {
            var own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            // Goes up through the base types one by one, because reflection on a derived type does
            // not return the private fields of its bases. For an auto-property, the field name is
            // cut down to the property name between its angle brackets.
            for (var type = left.GetType(); type is not null; type = type.BaseType)
                foreach (var field in type.GetFields(own))
                    FindShared(
                        field.GetValue(left), field.GetValue(right),
                        $"{type.Name}.{field.Name.TrimStart('<').Split('>')[0]}", shared);
        }

        // Of a dictionary only the values are walked, not the keys.
        static IEnumerable<object> Items(object items) =>
            (items is IDictionary map ? map.Values : (IEnumerable)items).Cast<object>();
    }
}
