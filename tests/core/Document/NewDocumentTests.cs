/*
 * Checks what a newly built document contains: the order in which its ids are drawn, how far
 * materials and textures are shared, and how it finds its assets again after saving. The tests
 * build on a Wardrobe, which supplies characters, presets and the means to update and restore
 * assets. The fixed order of ids matters beyond the first test, because the last one compares a
 * reopened document with a new one byte by byte.
 */
using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;

namespace KelvoCore.Tests.Document;

public class NewDocumentTests
{
    private readonly Wardrobe wardrobe = new();

    [Fact]
    public void Ids_are_drawn_in_a_fixed_order()
    {
        var model = wardrobe.Character();

        var (common, global) = (model.BaseCollection.Common, model.BaseCollection.Global);
        var group = Assert.Single(model.BaseCollection.Base.PartGroups).Value;
        var parts = group.OverrideParts.ToList();
        // Global textures come after the common ones, and the indexes below rely on this order.
        var (materials, textures) =
            (common.Materials.Values.ToList(), common.Textures.Values.Concat(global.Textures.Values).ToList());
        var matcap = Assert.Single(textures[3].Modifiers);
        // Lists the ids in the order they must be drawn, not in document order. A texture's image
        // id comes before its own id, and a material comes before the texture first made for it.
        string?[] drawn =
        [
            model.Header.Id, model.Header.ResourceName, group.Id, parts[0].Id,
            materials[0].Id, textures[0].ImageIdOverride, textures[0].Id,
            materials[1].Id, textures[1].ImageIdOverride, textures[1].Id,
            parts[1].Id, textures[2].ImageIdOverride, textures[2].Id, textures[3].ImageIdOverride, textures[3].Id, matcap.Id,
        ];
        // Replays the sequence for the 16 entries above. One extra draw anywhere shifts all ids
        // after it, so a change in drawing order changes the bytes of new documents.
        var generator = new ReproductiveRandomIdGenerator(Guid.Empty);
        Assert.Equal(Enumerable.Range(0, 16).Select(_ => generator.GetNext()), drawn);
        Assert.Equal(["T1", "T2", "T3", "T4"], textures.Select(texture => texture.MergeKey));
        Assert.Equal(textures.Select(texture => texture.ImageIdOverride), common.Images.Keys);
        Assert.Equal((3, "body"), (model.Header.SpecificFormatVersion, group.MergeKey));

        var warp = matcap.MatcapWarpModifier;
        Assert.Equal(1000, matcap.Priority);
        Assert.Equal((1, 1, 2, 3, true), (warp.BaseColor.G, warp.Strength, warp.Compression, warp.Rotation, warp.Flip));
    }

    [Fact]
    public void Materials_and_textures_are_shared_within_a_part_group_only()
    {
        // The same part group is added twice, so any sharing between the two copies would show in
        // the indexes below.
        var collection =
            wardrobe.Preset("twice", "Tops", preset => Array.ForEach(["G", "G"], id => preset.AddPartGroup(id))).Collection;

        var materials = collection.Common.Materials.Values.ToList();
        var slots = collection.Base.PartGroups.Values.SelectMany(group => group.OverrideParts)
            .SelectMany(part => part.OverrideMaterialIds);
        // Each group has three slots. The third reuses the first material of its own group (0, 1,
        // 0), and the second group repeats the pattern with new ones (2, 3, 2). An id without a
        // material would give -1.
        Assert.Equal([0, 1, 0, 2, 3, 2], slots.Select(id => materials.FindIndex(material => material.Id == id)));
        var textures = collection.Common.Textures.Keys.ToList();
        var mainTextures = materials.Select(material => material.TextureOverrideParameters["main"].SpecificOverrideId);
        // Both materials of a group point to one main texture: index 0 for the first group and 2
        // for the second.
        Assert.Equal([0, 0, 2, 2], mainTextures.Select(id => textures.IndexOf(id)));
        Assert.Equal("g", materials[0].TextureOverrideParameters["rim"].GlobalResourceOverrideId);
        Assert.Equal(NonRemovableOverrideStatus.UseDefault, materials[0].ColorOverrideParameters["Color"].Status);
    }

    [Fact]
    public void A_saved_document_finds_its_assets_in_a_catalogue_with_other_ids()
    {
        var next = new Wardrobe("'");
        var model = Wardrobe.Open(wardrobe.Character().Bytes());

        // Updating must come before restoring, since the saved ids belong to the old catalogue and
        // next.Restoration works with the new one.
        model.UpdateAssets(next.Update);
        model.RestoreAssets(next.Restoration);

        // A new character draws the same ids in the same order, so the bytes match once the asset
        // ids have been replaced.
        Assert.Equal(next.Character().Bytes(), model.Bytes());
        Assert.Equal("Root", model.Recipe.BaseSkeleton.RootBone.Id);
        Assert.Equal(("avatar", "poses"), (model.Recipe.Avatar.ResourceName, model.Recipe.BoneTransformPoseSet.ResourceName));
        var group = model.BaseCollection.Base.PartGroups.Values.Single();
        // The group holds two separate assets, the part group and its definition, and both must be
        // restored.
        Assert.Equal(("G", "plain"), (group.Asset.ResourceName, group.PartGroupDefinitionAsset.ResourceName));
        Assert.Equal(["P1", "P2"], group.OverrideParts.Select(part => part.Asset.ResourceName));
        Assert.Equal(["A", "B"], model.BaseCollection.Common.Materials.Values.Select(material => material.Asset.ResourceName));
    }
}
