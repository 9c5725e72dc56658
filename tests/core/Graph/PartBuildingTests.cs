/*
 * Checks how the parts of the base character and of worn presets are chosen, merged and marked as
 * changed. Each test edits the document through SmallCharacter, runs one or more updates of the
 * live graph and reads parts, materials or pixels from the latest state. The expected numbers come
 * from the assets SmallCharacter stores, above all the lowest y of its meshes, the height of the
 * hips and its texture colours. Revision tests note the value after a first update, because only
 * the growth from there counts.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.ModelIR.Builder.Scene;
using KelvoCore.ModelIR.Builder.Scene.Utils;
using KelvoCore.Tests.Foundation;
using Color = Kelvo.Engine.Color;

namespace KelvoCore.Tests.Graphs;

public sealed class PartBuildingTests : GraphFixture
{
    /// <summary>
    /// The hips stand at y = 1 in the skeleton asset, and a build shifts them until the lowest
    /// vertex is at 0, so this equals 1 minus the lowest y of the shown meshes before the shift.
    /// </summary>
    private float HipsHeight => Live.State.GetSkeleton().RootBone.GetBone("J_Bip_C_Hips")!.Transform.Position.Y;

    [Fact]
    public void A_preset_brings_its_part_with_bones_and_springs_and_takes_them_away_again()
    {
        Character.WearShoes();
        Update();
        Assert.Equal(["Body", "Shoes"], Parts.Select(part => part.GetObjectNameOverride()));
        Assert.Equal("Root(J_Bip_C_Hips(Foot(Lace) J_Bip_C_Head))", Live.State.GetSkeleton().RootBone.Outline());
        Assert.Single(Parts[1].GetAttachmentDelegates());
        // The body and the shoes are built in the same pass, and the shoes' mesh may be read from
        // storage only once for it.
        Assert.Single(Character.Storage.Reads, "mesh:shoes");

        Character.TakeOff("Shoes");
        Update();
        Assert.Single(Parts);
        Assert.Equal("Root(J_Bip_C_Hips(Foot J_Bip_C_Head))", Live.State.GetSkeleton().RootBone.Outline());
    }

    /// <summary>
    /// The edits build on each other. Shoes reach down to -0.03, giving 1.03, and legs at 1 lowers
    /// that to -0.13, giving 1.13. With legs at 2 in a second preset the result is 1.23 and not
    /// 1.33, so the weights of the two presets are not added up.
    /// </summary>
    [Fact]
    public void The_body_stands_on_its_lowest_point_after_every_change_of_shape_or_shoes()
    {
        (Action Edit, float Hips)[] edits =
        [
            (() => { }, 0.98f),
            (() => Character.WearShoes(), 1.03f),
            (() => Character.Wear("Tall", preset => preset.SetPose("legs", 1)), 1.13f),
            (() => Character.Wear("Taller", preset => preset.SetPose("legs", 2)), 1.23f),
            (() => Character.TakeOff("Shoes"), 1.18f),
            (() => Character.Model.Transferables.Clear(), 0.98f),
        ];
        foreach (var (edit, hips) in edits)
        {
            edit();
            Update();
            Assert.Equal(hips, HipsHeight, 1e-5f);
        }
    }

    /// <summary>
    /// The base rule shows the mesh at 0.1 and the preset's rule the one at 0.2; 0.02 means that
    /// neither holds. Flags are matched by case. On equal priority the base rule comes first, a
    /// higher one lets the preset's win, and a forbidden flag rules it out whatever its priority.
    /// </summary>
    [Theory]
    [InlineData("", 0, 0.02f)]
    [InlineData("Shod", 0, 0.02f)]
    [InlineData("shod", 0, 0.1f)]
    [InlineData("shod boots", 0, 0.1f)]
    [InlineData("shod boots", 1, 0.2f)]
    [InlineData("boots", -1, 0.2f)]
    [InlineData("shod boots sandals", 1, 0.1f)]
    public void The_first_mesh_override_that_holds_wins_by_priority_and_then_by_order(
        string flags, int bootsPriority, float lowest)
    {
        MeshOverride Rule(string mesh, int priority, string needs, params string[] forbids) => new()
        {
            Key = "feet",
            Priority = priority,
            Entries = [new() { MeshId = mesh, Condition = new() { PositiveFlags = [needs], NegativeFlags = forbids } }],
        };
        Character.Model.BaseCollection.Base.MeshOverrides.Add("any", Rule("mesh:short", 0, "shod"));
        Character.Wear("Rules", preset => preset.AddMeshOverride(Rule("mesh:shorter", bootsPriority, "boots", "sandals")));
        Update();
        // Both rules are present by now, but no flag is raised, so this is the revision of the
        // body's own mesh.
        var revision = Body.Revision;

        // The flags come from a third preset, which shows that a condition looks at what is worn
        // together and not only at its own preset.
        Character.Wear("Flags", preset => preset.AddMeshOverride(new() { Key = "feet", Flags = flags.Split(' ') }));
        Update();

        Assert.Equal(lowest, Body.GetMeshState().GetMesh().Vertices[0].Y);
        // The revision must stay as it was when the flags lead to the same mesh again.
        Assert.Equal(lowest == 0.02f ? revision : revision + 1, Body.Revision);
        Assert.Equal(1 - lowest, HipsHeight, 1e-5f);
    }

    [Fact]
    public void A_merged_part_lends_its_parameters_and_weights_to_the_base_part_and_is_not_shown_itself()
    {
        var own = Character.Model.BaseCollection.Base;
        own.PartGroups.Values.Single().OverrideParts.Single().BlendShapeValues["own"] = 0.2f;
        // Set in the base collection itself, this override must leave no trace: "base" is missing
        // from the values expected below.
        own.BlendShapeOverrides["ignored"] =
            new() { PartGroupMergeKey = "Body", PartMergeKey = "Body", BlendShapeCompatKey = "base" };
        Character.Wear("Tan", preset =>
        {
            preset.AddPartGroup("Tan").OverrideParts.Single().BlendShapeValues["merged"] = 0.9f;
            // A preset's weight only fills a gap. "own" stays at the body's 0.2 and "merged" at
            // the merged part's 0.9, while "asked", which neither part sets, gets 0.5.
            foreach (var name in new[] { "own", "merged", "asked" })
                preset.SetBlendShape("Body", "Body", name, 0.5f);

            // Aims at a part key that no part has, so it must not turn up on the body.
            preset.SetBlendShape("Body", "Other", "elsewhere", 1);
            var material = preset.MaterialOf("cloth");
            preset.OverrideColor(material, "Color", preset.AddColor(Color.Black));
            preset.OverrideFloat(material, "Cutoff", 3);
            preset.OverrideVector(material, "Wind", Vector4.One);
            preset.OverrideMatrix(material, "Warp", Matrix4x4.Identity);
        });
        Update();

        Assert.Single(Parts);
        Assert.Equal(
            new Dictionary<string, float> { ["own"] = 0.2f, ["merged"] = 0.9f, ["asked"] = 0.5f }, Body.GetBlendShapeValues());
        // The material keeps the base part's name, yet its values and its red main texture come
        // from the merged cloth material. Both bring a texture for Main, which is logged as a
        // collision.
        Assert.Equal("skin", Skin.GetName());
        Assert.Equal([Color.Black], Skin.GetColorArrayParameters()["Color"]);
        Assert.Equal([3f], Skin.GetFloatArrayParameters()["Cutoff"]);
        Assert.Equal([Vector4.One], Skin.GetVectorArrayParameters()["Wind"]);
        Assert.Equal([Matrix4x4.Identity], Skin.GetMatrixArrayParameters()["Warp"]);
        Assert.Equal(new(255, 0, 0), SkinPixel);
        Assert.Null(Skin.GetTextureParameters()["Empty"].GetTexture());
        Assert.Contains(Host.Entries, entry => entry.Text == "Merge collision for key: Main");
    }

    [Fact]
    public void A_mesh_is_shown_without_the_channels_and_deltas_of_another_length_and_that_is_logged_once()
    {
        var mesh = Pb.Mesh.Parser.ParseFrom(Character.Storage.GetAssetBytes("mesh:shoes"));
        // The triangle has three vertices. One UV entry and one delta do not fit and are dropped,
        // while the three entries of the second channel are kept, which GetUv(1) shows.
        mesh.VertexAttributes.Uv.Add(new Pb.Vector2());
        mesh.VertexAttributes.Uv2.Add([new(), new(), new()]);
        mesh.BlendShapes.Add(new Pb.BlendShape
        {
            CompatKey = "flat", Frames = { new Pb.BlendShapeFrame { DeltaVertices = { new Pb.Vector3() } } },
        });
        Character.Storage.AddAsset("mesh:shoes", mesh);
        Character.WearShoes();
        using var built = new BuildCache();
        // The second pass builds the same mesh again and must not repeat the message.
        for (var pass = 0; pass < 2; pass++)
        {
            Update();
            var shown = MeshBuildUtil.Build(built, new AccessedCacheList(), Parts[1].GetMeshState());
            Assert.Equal((3, 0, 3), (shown.VertexCount, shown.Uv.Length, shown.GetUv(1).Length));
        }

        Assert.Single(Host.Entries, entry => entry.Text.Contains("mesh:shoes is used without UV, vertices of flat"));
        Assert.Empty(Host.Errors);
    }

    [Theory]
    [InlineData(0.6f, 1)]
    [InlineData(0.5000001f, 0)]
    public void A_part_is_marked_for_its_renderer_when_a_blend_shape_really_changes(float weight, int growth)
    {
        Character.Wear("Shape", preset => preset.SetBlendShape("Body", "Body", "slim", 0.5f));
        Update();
        var revision = Body.Revision;

        Character.Wear("Shape", preset => preset.SetBlendShape("Body", "Body", "slim", weight));
        Update();

        Assert.Equal(revision + growth, Body.Revision);
    }

    [Fact]
    public void Groups_without_a_merge_key_are_each_built_once_and_a_removed_part_not_at_all()
    {
        Character.Model.BaseCollection.Base.PartGroups.Values.Single().MergeKey = null;
        Character.Wear("Tan", preset => preset.AddPartGroup("Tan").MergeKey = null);
        Character.WearShoes().Base.PartGroups.Values.Single().PartOverrides.Values.Single().SetRemoved();
        Update();

        Assert.Equal(2, Live.Graph.ActivePartSet.PartInstanceIds.Count);
        Assert.Equal(["Body", "Tan"], Parts.Select(part => part.GetObjectNameOverride()));
        // Without a common key the red cloth stays on its own part, and the body keeps its grey
        // skin.
        Assert.Equal(new(128, 128, 128), SkinPixel);
    }

    [Fact]
    public void A_default_material_keeps_its_textures_alive_and_falls_back_when_a_merged_one_leaves()
    {
        BodySlot.SetDefault();
        var tan = Character.Wear("Tan", preset => preset.AddPartGroup("Tan"));
        // Every update ends by cleaning the builder's cache, so several passes show whether a
        // texture still in use survives that.
        for (var pass = 0; pass < 3; pass++)
            Update();
        Assert.Equal(new(255, 0, 0), SkinPixel);

        // Changes the worn preset's only texture in place, and the next update must draw the skin
        // from it again.
        tan.Common.Textures.Values.Single().Modifiers.Add(
            new TextureModifier("new", 0, new MatcapWarpModifier { BaseColor = Color.Black }));
        Update();
        Assert.Equal(new(0, 0, 0), SkinPixel);

        Character.TakeOff("Tan");
        for (var pass = 0; pass < 3; pass++)
            Update();
        Assert.Equal(new(128, 128, 128), SkinPixel);
    }

    [Fact]
    public void A_part_that_gets_another_material_is_marked_for_its_renderer()
    {
        Update();
        var revision = Body.Revision;

        // Neither the mesh nor a weight changes here, so the growth comes from the material alone.
        BodySlot.SetDefault();
        Update();

        Assert.Equal(revision + 1, Body.Revision);
    }

    /// <summary>
    /// "slot" is the material key that SmallCharacter gives to each part. Single holds because the
    /// base character has one group with one part.
    /// </summary>
    private MaterialOverride BodySlot =>
        Character.Model.BaseCollection.Base.PartGroups.Values.Single().OverrideParts.Single().MaterialOverrides["slot"];
}
