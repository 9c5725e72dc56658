/*
 * Checks how the asset classes read their protobuf messages, and that the values inside them write
 * back the same. Most tests take a message from SampleAssets, load it with Load and compare the
 * result with the message itself. Some then alter that message and load it again to see the
 * failure, so what is compared with the intact message comes first. The last two tests build a
 * Texture directly and need no message.
 */
using Google.Protobuf;
using Kelvo.Engine;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.ModelIR.Attachment.Scene;
using KelvoCore.Tests.Foundation;
using static KelvoCore.Tests.Assets.SampleAssets;
using EngineFormat = Kelvo.Engine.Drawing.TextureFormat;

namespace KelvoCore.Tests.Assets;

public sealed class AssetClassTests
{
    [Fact]
    public void No_asset_loads_without_its_header() => Assert.All(All(), kind =>
    {
        kind.Read(kind.Message.ToByteArray());
        // Fields are looked up by their number, and number 1 is the header in each kind. The read
        // before this succeeds, so the failure after it can only come from the missing header.
        kind.Message.Descriptor.Fields[1].Accessor.Clear(kind.Message);

        var error = Assert.Throws<MissingMessageFieldException>(() => kind.Read(kind.Message.ToByteArray()));
        Assert.Equal($"{kind.Message.Descriptor.Name}.asset_header", error.FieldName);
    });

    [Theory]
    [InlineData(-1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(7, true)]
    public void A_mesh_is_read_from_the_form_that_its_version_selects_and_from_no_other(int version, bool isPacked)
    {
        var message = SampleAssets.Mesh(version);

        var mesh = Load<MeshAsset, Pb.Mesh>(message).Mesh;

        Assert.Equal((new Vector3(1, 2, 3), new Vector2(4, 5), 0), (mesh.Vertices.Single(), mesh.UV8.Single(), mesh.UV.Length));
        Assert.Equal([new BoneWeight(0.75f, 0, 0, 0.25f, 3, 0, 0, 1)], mesh.BoneWeights);
        Assert.Equal(message.BlendShapes, mesh.BlendShapes.Select(shape => shape.ToProtobuf()));
        Assert.Equal(message.Submeshes, mesh.Submeshes.Select(submesh => submesh.ToProtobuf()));
        Assert.Equal(("hips", -Vector3.UnitY), (mesh.BoneNames.Single(), mesh.Bindposes.Single().Translation));
        Assert.Equal((Vector3.Zero, new Vector3(2, 4, 6)), (mesh.Bounds.Min, mesh.Bounds.Max));

        // Versions up to 2 read vertex_attributes, and from 3 on it is raw_vertex_attributes. Once
        // the selected one is cleared, loading has to fail and name a missing field, not give an
        // empty mesh.
        Pb.Mesh.Descriptor.Fields[isPacked ? "raw_vertex_attributes" : "vertex_attributes"].Accessor.Clear(message);
        Assert.Throws<MissingMessageFieldException>(() => Load<MeshAsset, Pb.Mesh>(message));
    }

    [Fact]
    public void Material_parameters_keep_their_order_and_their_defaults()
    {
        var message = SampleAssets.Material;

        var material = Load<Material, Pb.Material>(message);

        // The keys are out of alphabetical order on purpose: a sorted collection would give a, b,
        // c.
        Assert.Equal(["c", "a", "b"], material.ColorParameters.Keys);
        Assert.Equal(message.ColorParameters, material.ColorParameters.Values.Select(parameter => parameter.ToProtobuf()));
        Assert.Equal(message.FloatParameters, [material.FloatParameters["a"].ToProtobuf()]);
        Assert.Equal(message.MatrixParameters, [material.MatrixParameters["a"].ToProtobuf()]);
        Assert.Equal(message.VectorParameters, [material.VectorParameters["a"].ToProtobuf()]);
        var textures = material.TextureParameters;
        Assert.Equal(message.TextureParameters, textures.Values.Select(parameter => parameter.ToProtobuf()));
        // The texture without a default of its own gives an empty id, whereas asking the one with
        // a global resource for an asset id throws.
        Assert.Equal(("", "g"), (textures["own"].DefaultTextureAssetId, textures["global"].DefaultGlobalResourceId));
        Assert.Throws<InvalidOperationException>(() => textures["global"].DefaultTextureAssetId);

        // A repeated parameter has to stop the load; it must not silently replace the first.
        message.FloatParameters.Add(message.FloatParameters[0]);
        Assert.Throws<ArgumentException>(() => Load<Material, Pb.Material>(message));
    }

    [Fact]
    public void A_part_keeps_its_slots_in_order_and_empty_keys_apart_from_absent_ones()
    {
        var part = Load<Part, Pb.Part>(
            new() { AssetHeader = Header, MaterialIds = { ["skin"] = "a", ["cloth"] = "b" }, MergeKey = "" });

        Assert.Equal(["skin", "cloth"], part.MaterialIds.Keys);
        // A key that was set to the empty string stays empty, and one that was never set is null.
        Assert.Equal(("", null), (part.MergeKey, part.MeshOverrideKey));
    }

    [Fact]
    public void The_values_inside_assets_write_back_what_they_read()
    {
        var meshOverride = Load<PartGroup, Pb.PartGroup>(SampleAssets.PartGroup).MeshOverrides.Single();
        var clone = meshOverride.CloneDeep();
        // Changes the source after it was cloned, both in its own list and deep inside an entry.
        // The clone must still equal the sample below, which it would not if it shared either
        // list.
        meshOverride.Flags[0] = meshOverride.Entries[0].Condition.PositiveFlags[0] = "changed";
        var globals = Load<GlobalResourceDefinition, Pb.GlobalResourceDefinition>(Globals).Textures;
        var poses = Load<BoneTransformPoseSet, Pb.BoneTransformPoseSet>(PoseSet);
        var spring = Load<SerializableAttachment, Pb.Attachment>(Attachment).VrmSpringBoneAttachment!;

        Assert.Equal(SampleAssets.PartGroup.MeshOverrides, [clone.ToProtobuf()]);
        Assert.Equal(Globals.Textures, globals.Select(texture => texture.ToProtobuf()));
        Assert.Throws<InvalidOperationException>(() => globals[1].StaticTexture);
        Assert.Equal(PoseSet.InitialPose.ToByteArray(), poses.InitialPose.ToProtobuf().ToByteArray());
        Assert.Equal(PoseSet.BoneTransformPoseDifferences["tall"], poses.BoneTransformPoseDifferences["tall"].ToProtobuf());
        Assert.Equal(Attachment.VrmSpringBoneAttachment, spring.ToProtobuf());
    }

    [Fact]
    public void Current_ids_are_found_by_the_names_of_assets_only()
    {
        // Both names are in the storage, but "Preset" belongs to a transferable, so looking it up
        // must fail as if it were absent.
        using var storage = new MemoryAssetStorage()
            .AddAsset("new id", Header, "Body")
            .AddTransferable("other", Header, "Preset");
        var update = new AssetUpdateInfo(storage.AssetCatalog);

        Assert.Equal("new id", update.GetUpdatedId("Body"));
        var error = Assert.Throws<KeyNotFoundException>(() => update.GetUpdatedId("Preset"));
        Assert.Equal("ResourceName `Preset' not found", error.Message);
    }

    [Fact]
    public void Texture_usages_convert_by_name_not_by_number()
    {
        // Comparing the names catches a plain cast between the two enums wherever their numbers
        // differ. The number 9 has no name and must throw.
        Assert.All(Enum.GetValues<Pb.TextureUsage>(), usage => Assert.Equal(usage.ToString(), With(usage).Usage.ToString()));
        Assert.Equal("Unknown TextureUsage: 9", Assert.Throws<InvalidOperationException>(() => With((Pb.TextureUsage)9)).Message);

        static Texture With(Pb.TextureUsage usage) => Load<Texture, Pb.Texture>(new() { AssetHeader = Header, Usage = usage });
    }

    /// <summary>
    /// The images are for 10 and 30. A quality of 29 gets the one for 10, 30 already gets its own,
    /// and 5 lies below both and falls back to the lowest. The higher is listed first, so taking
    /// simply the first entry would fail.
    /// </summary>
    [Theory]
    [InlineData(5, "low")]
    [InlineData(29, "low")]
    [InlineData(30, "high")]
    [InlineData(1000, "high")]
    public void A_texture_offers_its_best_image_at_or_below_the_quality_or_else_its_lowest(int quality, string expected) =>
        Assert.Equal(expected, new Texture { ImageIds = { [30] = "high", [10] = "low" } }.GetImageId(quality));

    [Theory]
    [InlineData(TextureFormat.RGB8, EngineFormat.Rgb24, 255)]
    [InlineData(TextureFormat.RGBA8, EngineFormat.Argb32, 4)]
    public void A_texture_comes_out_named_and_readable_in_its_format_without_mipmaps(
        TextureFormat format, EngineFormat expected, byte alpha)
    {
        // Mipmap is set here, and the texture still has to come out without mipmaps.
        var asset = new Texture { ObjectName = "Skin", Format = format, Mipmap = true, ColorSpace = TextureColorSpace.Linear };

        // One pixel wide and two high; each row starts with its filter byte 00. The upper pixel is
        // all zero and the lower is 1, 2, 3, 4.
        var texture = asset.ToEngine(TinyPng.Of(1, 2, TinyPng.Rgba, 8, "00 00000000  00 01020304"));

        Assert.Equal(("Skin", expected, false, true), (texture.Name, texture.Format, texture.HasMipmaps, texture.IsLinear));
        // Pixels count from the bottom row, so the first is the lower one of the image. RGB8 drops
        // its alpha of 4, which then reads as 255.
        Assert.Equal(new Color32(1, 2, 3, alpha), texture.GetPixels()[0]);
    }
}
