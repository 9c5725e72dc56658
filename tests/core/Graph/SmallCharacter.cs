/*
 * Builds a complete character in memory, so that tests can run the real restoring and building
 * code on values small enough to check by hand. The constructor fills the storage with meshes,
 * textures, materials, part groups and a recipe, and then creates the model from that recipe. Only
 * the Body group is in the recipe; Tan and Shoes wait in storage until a preset brings them. The
 * Wear methods build such a preset into the same storage and put it on the model, and the next
 * update of the graph shows it.
 */
using Kelvo.Engine;
using Kelvo.Engine.Drawing;
using KelvoCore.AssetStorage;
using KelvoCore.Authoring;
using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.Types.Serializable;
using KelvoCore.Restorable;
using KelvoCore.Tests.Assets;
using static KelvoCore.Tests.Foundation.Geometry;
using Color = Kelvo.Engine.Color;
using TransformDifference = KelvoCore.Common.Types.TransformDifference;

namespace KelvoCore.Tests.Graphs;

/// <summary>
/// A character of one triangle on four bones, with a few things to wear. Its body reaches down to y = 0.02, its grey skin
/// texture has the merge key "Skin", and the weight "legs" lowers the foot by 0.1.
/// </summary>
internal sealed class SmallCharacter
{
    public static readonly Rect Whole = new(0, 0, 1, 1);

    public SmallCharacter()
    {
        AddSkeleton();
        // The meshes differ only in their lowest y, so the first vertex or the height of the hips
        // tells which one is shown. The shoes reach below the ground.
        foreach (var (id, lowest) in new[] { ("body", 0.02f), ("short", 0.1f), ("shorter", 0.2f), ("shoes", -0.03f) })
            Storage.AddAsset($"mesh:{id}", Triangle(lowest));

        // Of the three textures only this one has a merge key, under which a tint's layers reach
        // it.
        AddTexture("grey", new Color32(128, 128, 128), mergeKey: "Skin");
        AddTexture("red", new Color32(255, 0, 0));
        AddTexture("white", new Color32(255, 255, 255));
        AddMaterial("skin", "grey");
        AddMaterial("cloth", "red");
        Storage.AddAsset("springs", SampleAssets.Attachment);
        // The override key lets mesh rules for "feet" replace this part's mesh.
        AddPartGroup("Body", "body", "skin", mergeKey: "Body", part => part.MeshOverrideKey = "feet");
        // Shares the body's merge key, so when worn it lends its cloth material to the body and
        // does not appear as a part.
        AddPartGroup("Tan", "body", "cloth", mergeKey: "Body");
        // Without a merge key the shoes stay a part of their own, and they bring a bone and
        // springs along.
        AddPartGroup("Shoes", "shoes", "cloth", mergeKey: null, part =>
        {
            part.AdditionalSkeletonIds.Add("laces");
            part.AttachmentIds.Add("springs");
        });

        // Each material's Rim slot refers to "rim", while no material here refers to "unused".
        Pb.GlobalResourceTexture Matcap(string key) => new()
        {
            Key = key, MatcapTexture = new() { SourceTextureId = "white", BaseColor = Color.White.ToKelvo(), Strength = 0.5f },
        };
        Storage.AddAsset("globals",
            new Pb.GlobalResourceDefinition { AssetHeader = new(), Textures = { Matcap("rim"), Matcap("unused") } });
        Storage.AddAsset("recipe", new Pb.SharedRecipe
        {
            AssetHeader = new(), BaseModelDefinitionId = "base", GlobalResourceDefinitionId = "globals",
            PartGroupIds = { "Body" },
        });

        // The recipe names its base, globals and part group by id, so the storage has to hold them
        // before the model is made.
        Info = new RestorationInfo(Storage, new AsyncResourceRequestOption(timeoutMilliseconds: null));
        Model = Model.CreateWithSharedRecipeId(Info, new ReproductiveRandomIdGenerator(Guid.Empty), "recipe");
    }

    /// <summary>
    /// Initialised before the constructor's body runs, which lets the helper methods fill it there.
    /// Presets add to it later.
    /// </summary>
    public MemoryAssetStorage Storage { get; } = new();
    public RestorationInfo Info { get; }
    public Model Model { get; }

    /// <summary>
    /// With four equal pixels, reading any one of them, at any scale, gives the same colour.
    /// </summary>
    public static byte[] Png(Color32 color) => new Picture(2, 2, [color, color, color, color]).EncodePng();

    /// <summary>Puts on a new preset in the place of the one of that type, and returns the document's copy of it.</summary>
    public SpecificCollection Wear(string type, Action<PresetBuilder> make)
    {
        // The fresh id keeps a second preset of the same type apart from the first, whose assets
        // stay in storage.
        var preset = new PresetBuilder(Storage, type, $"{type} {Guid.NewGuid()}");
        make(preset);
        // The returned collection is the one the model holds, so edits to it take effect at the
        // next update.
        return (Model.Transferables[type] = preset.Build(type)).Collection;
    }

    public void TakeOff(string type) => Model.Transferables.Remove(type);

    public SpecificCollection WearShoes() => Wear("Shoes", preset => preset.AddPartGroup("Shoes"));

    /// <summary>A layer on the skin that multiplies it by a colour.</summary>
    public SpecificCollection WearTint(string type, Color color, int priority = 0, string? image = null) => Wear(type, preset =>
        preset.AddLayer(preset.AddTexture("Skin", image is null ? null : preset.AddImage(image)), priority,
            new ColorOverlayModifier
            {
                OverlayColorId = preset.AddColor(color), CompositionMode = Pb.Specifics.CompositionMode.CompositionMultiply,
                Area = Whole,
            }));

    /// <summary>Two strands that hang down a metre; a chain of three bones swings the first.</summary>
    public SpecificCollection WearHair() => Wear("Hair", preset =>
    {
        // The width is shared by all strands of the group and multiplied by each strand's own, and
        // the curve of 1 leaves it the same from root to tip.
        var group = preset.Hair.AddGroup(preset.AddMaterial("cloth"), new()
        {
            WidthScale = 0.1f, ThicknessScale = 0.04f, DivisionCount = 1,
            HairWidthCurveId = preset.Hair.AddWidthCurve([new(0, 1), new(1, 1)]),
        });
        var swinging = preset.Hair.AddStrand(group, HairMeshTests.Strand);
        // A width of 0.1 x 2 puts the edge of this strand at x = 0.1. It is left out of the chain
        // below and so hangs on the head.
        preset.Hair.AddStrand(group, HairMeshTests.Strand, new() { WidthScale = 2, CrossSection = CrossSection.Flat });
        // Four joints make three segments of different lengths, so a test can tell the bones apart
        // by position. The last three numbers are stiffness, gravity power and hit radius.
        preset.Hair.AddChain(
            "Lock", [new(0, 0, 0), new(0, -0.2f, 0), new(0, -0.6f, 0), new(0, -1, 0)], [swinging], 0.7f, 0.1f, 0.02f);
    });

    /// <summary>
    /// The first vertex is the lowest, which tests rely on. All three hang fully on the foot, which
    /// rests at 1 - 0.9 = 0.1, and the bind pose takes off that 0.1, so at rest the vertices stay
    /// where they are given and a lowered foot moves the whole triangle down.
    /// </summary>
    private static Pb.Mesh Triangle(float lowest) => new()
    {
        AssetHeader = new(),
        VertexAttributes = new()
        {
            Vertices = { new Vector3[] { new(0, lowest, 0), new(0, 1, 0), new(1, 1, 0) }.ToKelvo() },
            BoneWeights = { Enumerable.Repeat(new Pb.BoneWeight { Weight0 = 1 }, 3) },
        },
        Submeshes = { new Common.Types.Submesh { Indices = [0, 1, 2] }.ToProtobuf() },
        SkinningBones =
        {
            new Pb.SkinningBone { BoneName = "Foot", Bindpose = Matrix4x4.CreateTranslation(0, -0.1f, 0).ToKelvo() },
        },
        Bounds = new() { Center = new(), Size = new() },
    };

    private void AddSkeleton()
    {
        // Positions are relative to the parent, so the head is at y = 1.5. The initial pose below
        // repeats the foot's -0.9 and therefore changes nothing while no weight is set.
        var root = Tree("Root", Tree("J_Bip_C_Hips", At(0, 1), Tree("Foot", At(0, -0.9f)), Tree("J_Bip_C_Head", At(0, 0.5f))));
        // A difference counts once per unit of weight, so "legs" at 2 lowers the foot by 0.2.
        var longerLegs = new TransformDifference(new(0, -0.1f, 0), default, default).ToProtobuf();
        Storage.AddAsset("skeleton", new Pb.SkeletonAsset { AssetHeader = new(), Skeleton = root.AsSkeleton().ToProtobuf() })
            .AddAsset("laces", new Pb.SkeletonAsset { AssetHeader = new(), Skeleton = Tree("Lace").Under("Foot").ToProtobuf() })
            .AddAsset("avatar", new Pb.Avatar { AssetHeader = new() })
            .AddAsset("poses", new Pb.BoneTransformPoseSet
            {
                AssetHeader = new(),
                InitialPose = new() { BoneTransforms = { ["Foot"] = At(0, -0.9f).ToProtobuf() } },
                BoneTransformPoseDifferences = { ["legs"] = new() { BoneTransformDifferences = { ["Foot"] = longerLegs } } },
            })
            .AddAsset("base", new Pb.BaseModelDefinition
            {
                AssetHeader = new(), SkeletonId = "skeleton", AvatarId = "avatar", BoneTransformPoseSetId = "poses",
            });
    }

    /// <summary>
    /// The keys of the images are quality levels. The live graph's builder asks for 30 and has to
    /// settle for the image at 10, since the one at 50 names an asset that is not stored here.
    /// </summary>
    private void AddTexture(string id, Color32 color, string? mergeKey = null) => Storage
        .AddAsset($"png:{id}", Png(color))
        .AddAsset(id, new Pb.Texture
        {
            AssetHeader = new(), MergeKey = mergeKey, ImageIds = { [10] = $"png:{id}", [50] = "too fine" },
        });

    /// <summary>
    /// The three slots cover a texture of the material's own, one from the global resources and
    /// none at all. The default numbers differ from those the override test sets, so an override
    /// that gets lost is noticed.
    /// </summary>
    private void AddMaterial(string id, string texture)
    {
        Pb.MaterialTextureParameter Slot(string key) =>
            new() { Key = key, DefaultTextureOffset = new(), DefaultTextureScale = new() };
        var (main, rim) = (Slot("Main"), Slot("Rim"));
        main.DefaultTextureAssetId = texture;
        rim.DefaultGlobalResourceId = "rim";
        Storage.AddAsset(id, new Pb.Material
        {
            AssetHeader = new(),
            ObjectName = id,
            ShaderId = "Toon",
            ColorParameters = { new Pb.MaterialColorParameter { Key = "Color", DefaultValue = Color.White.ToKelvo() } },
            FloatParameters = { new Pb.MaterialFloatParameter { Key = "Cutoff", DefaultValue = 0.5f } },
            VectorParameters = { new Pb.MaterialVectorParameter { Key = "Wind", DefaultValue = new() } },
            MatrixParameters = { new Pb.MaterialMatrixParameter { Key = "Warp", DefaultValue = new() } },
            TextureParameters = { main, rim, Slot("Empty") },
        });
    }

    /// <summary>
    /// The merge key goes to both the part and its group. Each call stores "definition" again with
    /// the same content, which does no harm.
    /// </summary>
    private void AddPartGroup(string id, string mesh, string material, string? mergeKey, Action<Pb.Part>? adjust = null)
    {
        var part = new Pb.Part
        {
            AssetHeader = new(), ObjectName = id, MeshId = $"mesh:{mesh}", MergeKey = mergeKey,
            PartCategories = { "Landing" }, MaterialIds = { ["slot"] = material },
        };
        // Runs before the part is stored, so that the stored asset already has the changes.
        adjust?.Invoke(part);
        Storage.AddAsset($"part:{id}", part)
            .AddAsset("definition", new Pb.PartGroupDefinition { AssetHeader = new() })
            .AddAsset(id, new Pb.PartGroup
            {
                AssetHeader = new(), PartGroupDefinitionId = "definition", PartIds = { $"part:{id}" }, MergeKey = mergeKey,
            });
    }
}
