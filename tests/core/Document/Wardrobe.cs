/*
 * Builds an in-memory asset catalogue for tests and opens characters from it. The constructor
 * stores the shared recipe and the skeleton, part groups, materials and textures it leads to; a
 * test then adds its own presets and groups with Preset, Hair and Group. These write to the same
 * Storage that Character, Start and Tap load from, so a group has to be added before it is tapped.
 * Character goes through Tap, and Tap through Start, which hands back the raw reports. ModelViews
 * condenses the resulting model into bytes, a short text or a colour that a test can compare.
 */
using Google.Protobuf;
using KelvoCore.AssetStorage;
using KelvoCore.Authoring;
using KelvoCore.Common;
using KelvoCore.Common.AssetTypes;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using KelvoCore.Tests.Assets;
using Color = Kelvo.Engine.Color;
using Result = KelvoCore.Common.SpecificTypes.Model.LoadAndReplaceTransferableGroupResult;

namespace KelvoCore.Tests.Document;

/// <summary>
/// A small catalogue to which a test adds presets. Each id is its resource name followed by <see cref="Version"/>.
/// </summary>
internal sealed class Wardrobe
{
    public static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    public MemoryAssetStorage Storage { get; } = new();
    /// <summary>
    /// The suffix goes on ids but not on resource names, so two wardrobes with different versions
    /// hold assets of the same names under different ids.
    /// </summary>
    public string Version { get; }
    public RestorationInfo Restoration => new(Storage, new AsyncResourceRequestOption(null));
    public AssetUpdateInfo Update => new(Storage.AssetCatalog);

    public Wardrobe(string version = "")
    {
        // Set before the first Add, because each Id call below appends it: with "-v2", Id("base")
        // gives "base-v2".
        Version = version;
        // The recipe may name assets that are added further down, since Id only joins strings and
        // looks nothing up.
        Add("recipe", new Pb.SharedRecipe
        {
            BaseModelDefinitionId = Id("base"), PartGroupIds = { Id("G") }, GlobalResourceDefinitionId = Id("globals"),
        });
        Add("base", new Pb.BaseModelDefinition
        {
            SkeletonId = Id("skeleton"), AvatarId = Id("avatar"), BoneTransformPoseSetId = Id("poses"),
        });
        Add("skeleton", new Pb.SkeletonAsset { Skeleton = new() { RootBone = Foundation.Geometry.Tree("Root").ToProtobuf() } });
        Add("avatar", new Pb.Avatar());
        Add("poses", SampleAssets.PoseSet);
        Add("plain", new Pb.PartGroupDefinition());
        Add("boned", new Pb.PartGroupDefinition { AdditionalSkeletonIds = { Id("skeleton") } });
        // G and skirt share part P2 but differ in their definition: the one behind skirt brings an
        // additional skeleton.
        Add("G", new Pb.PartGroup { PartGroupDefinitionId = Id("plain"), PartIds = { Id("P1"), Id("P2") }, MergeKey = "body" });
        Add("skirt", new Pb.PartGroup { PartGroupDefinitionId = Id("boned"), PartIds = { Id("P2") } });
        Add("P1", new Pb.Part { MaterialIds = { ["m0"] = Id("A"), ["m1"] = Id("B") } });
        Add("P2", new Pb.Part { MaterialIds = { ["m0"] = Id("A") } });
        // A and B differ in what stands in for a missing rim texture: A names a global resource, B
        // the texture T2.
        Add("A", Material(rim: new() { Key = "rim", DefaultGlobalResourceId = "g" }));
        Add("B", Material(rim: new() { Key = "rim", DefaultTextureAssetId = Id("T2") }));
        foreach (var name in new[] { "T1", "T2", "T3", "T4" })
            Add(name, new Pb.Texture { MergeKey = name });

        // The first entry has to be a static texture and the second a matcap one; otherwise the
        // property read here is null and the constructor throws.
        var globals = SampleAssets.Globals;
        (globals.Textures[0].StaticTexture.SourceTextureId, globals.Textures[1].MatcapTexture.SourceTextureId) =
            (Id("T3"), Id("T4"));
        Add("globals", globals);
    }

    /// <summary>
    /// Reads a saved character back without a catalogue, so a test can inspect stored bytes on
    /// their own.
    /// </summary>
    public static Model Open(byte[] bytes) => BinarySerializationUtil.ConvertBytesToObject<Model, Pb.Specifics.Model>(bytes);

    /// <summary>
    /// Preset and Start build their types here, so callers pass a bare slot such as "Nose" to both
    /// and the two agree.
    /// </summary>
    public static string TypeOf(string slot) => TransferableType.Of("F00", slot);

    public string Id(string name) => name + Version;

    /// <summary>A new character after tapping these groups.</summary>
    public Model Character(params string[] groups)
    {
        // The generator starts from the same key each time, so characters made by the same taps
        // can be compared byte by byte.
        var model = Model.CreateWithSharedRecipeId(Restoration, new ReproductiveRandomIdGenerator(Guid.Empty), Id("recipe"));
        foreach (var group in groups)
            Tap(model, group);

        return model;
    }

    public PresetBuilder Preset(string name, string slot, Action<PresetBuilder>? fill = null)
    {
        // The builder is turned into a message only after fill has run, so what fill adds is part
        // of the stored preset.
        var preset = new PresetBuilder(Storage, TypeOf(slot), name);
        fill?.Invoke(preset);
        Storage.AddTransferable(Id(name), preset.ToProtobuf(Id(name)), name);
        return preset;
    }

    /// <summary>One strand whose shade is its main colour at half the alpha, and whose highlight at none.</summary>
    public PresetBuilder Hair(string name, string slot, Color color, Action<PresetBuilder>? fill = null) =>
        Preset(name, slot, preset =>
        {
            var material = preset.AddMaterial(Id("A"));
            // HairColor in ModelViews expects exactly these alphas, 0.5 for the shade and 0 for
            // the highlight; change both places together.
            preset.SetHairColors(material, color, color with { A = 0.5f }, color with { A = 0 });
            // The width curve is added while the argument is evaluated, because the group refers
            // to it by the id that AddWidthCurve returns.
            var group = preset.Hair.AddGroup(
                material, new() { HairWidthCurveId = preset.Hair.AddWidthCurve([Vector2.UnitY, Vector2.UnitX]) });
            var strand = preset.Hair.AddStrand(
                group, [new(Vector3.Zero, Vector3.UnitZ, default), new(-Vector3.UnitY, Vector3.UnitZ, default)]);
            preset.Hair.AddChain("lock", [new(0, 1, 0), new(0, 0.5f, 1), new(1, -1, 2)], [strand], 1, 0, 0.01f);
            // Runs last, so a caller can build on the finished strand or replace the colours set
            // above.
            fill?.Invoke(preset);
        });

    /// <summary>Its type and edit type are its name, unless others are given.</summary>
    public PresetGroupBuilder Group(string name, Action<PresetGroupBuilder> fill, string? type = null, string? editType = null)
    {
        // The edit type falls back to the type and then to the name: a name "a" with type "T"
        // gives "T" for both, and a name alone gives "a" for both.
        var group = new PresetGroupBuilder(type ?? name, editType ?? type ?? name, name);
        fill(group);
        Storage.AddTransferableGroup(Id(name), group.ToProtobuf(Id(name)), name);
        return group;
    }

    /// <summary>Starts a load; the list receives its result or its error each time that one is reported.</summary>
    public List<object> Start(
        Model model, string group, string[]? removing = null, (string, string)[]? fallbacks = null,
        bool poses = true, bool colors = true)
    {
        var reports = new List<object>();
        // Both callbacks add to one list, so a result and an exception are told apart by their
        // class. The list can still be empty on return if the storage answers later.
        model.LoadAndReplaceTransferableGroupAsync(
            Restoration, Update, Id(group), (removing ?? []).Select(TypeOf), fallbacks ?? [], poses, colors,
            reports.Add, reports.Add);
        return reports;
    }

    /// <summary>
    /// Loads a group and returns its result at once. It needs a storage that answers immediately,
    /// since it expects exactly one report by the time Start returns.
    /// </summary>
    public Result Tap(
        Model model, string group, string[]? removing = null, (string, string)[]? fallbacks = null,
        bool poses = true, bool colors = true)
    {
        var report = Assert.Single(Start(model, group, removing, fallbacks, poses, colors));
        // A report that is not a Result is the error, which is kept as the inner exception so that
        // a failing test shows its cause.
        return report as Result ?? throw new InvalidOperationException($"{group} was not put on.", (Exception)report);
    }

    private Pb.Material Material(Pb.MaterialTextureParameter rim)
    {
        Pb.MaterialTextureParameter[] textures = [new() { Key = "main", DefaultTextureAssetId = Id("T1") }, rim];
        var material = new Pb.Material { TextureParameters = { textures } };
        foreach (var key in new[] { "Color", "ShadeColor", "EmissionColor" })
            material.ColorParameters.Add(new Pb.MaterialColorParameter { Key = key, DefaultValue = new() });
        // The message holds references to these same parameter objects, so filling them in after
        // they were added still reaches the material.
        foreach (var texture in textures)
        {
            texture.DefaultTextureOffset = new();
            texture.DefaultTextureScale = new();
        }

        return material;
    }

    private void Add(string name, IMessage asset)
    {
        // IMessage has no header property, so the header is set through the descriptor. The
        // asset's message type must have a field named asset_header, or the lookup yields null and
        // this line throws.
        asset.Descriptor.FindFieldByName("asset_header").Accessor.SetValue(asset, new Pb.AssetHeader { ResourceName = name });
        Storage.AddAsset(Id(name), asset, name);
    }
}

/// <summary>Short ways to look at a document.</summary>
internal static class ModelViews
{
    public static byte[] Bytes(this Model model) => model.ToProtobuf().ToByteArray();

    /// <summary>The ids of the presets, a bar, and the ids of the groups.</summary>
    public static string Worn(this Model model) =>
        string.Join(' ', [.. model.Transferables.Keys, "|", .. model.TransferableGroups.Keys]);

    /// <summary>The main colour of a hair preset, after checking that shade and highlight go with it.</summary>
    public static Color HairColor(this Model model, string id)
    {
        // The id is that of a preset, not of a group; an unknown one fails at the lookup.
        Assert.True(Model.GetRepresentativeHairColor(model.Transferables[id], out var main, out var shade, out var highlight));
        // For a main colour of red this demands red at alpha 0.5 as shade and red at alpha 0 as
        // highlight.
        Assert.Equal((main with { A = 0.5f }, main with { A = 0 }), (shade, highlight));
        return main;
    }
}
