using Kelvo.Content.Packing;
using Kelvo.Content.Sources;
using Kelvo.Engine.Gltf;

namespace Kelvo.Content.Assets;

/// <summary>One base body: its art, and the assets from its recipe down to the pictures of its face.</summary>
internal sealed class BaseModel
{
    /// <summary>The merge key of the body's skin. Those of the face's textures are the names of their slots.</summary>
    public const string BodySkin = "BodySkin";

    public const string FaceSkin = "FaceSkin";

    private static readonly Color SkinOutline = new(0.47f, 0.42f, 0.43f);

    private readonly Pack pack;
    private readonly Dictionary<string, ToonArt> surfaces;
    private readonly PictureArt[] pictures;

    public BaseModel(string type, Pack pack, ArtFolder art, TextureAssets textures)
    {
        Type = type;
        this.pack = pack;
        Art = art;
        Textures = textures;
        Parts = new PartAssets(pack, type);
        Skeleton = art.Read<SkeletonArt>($"base/{type}/skeleton.json");
        Sliders = art.Read<SlidersArt>($"base/{type}/sliders.json");
        Body = art.Model($"base/{type}/Body.glb");
        Faces = art.Read<FacesArt>($"base/{type}/faces.json").Faces;
        surfaces = art.Read<Dictionary<string, ToonArt>>("base/materials.json");
        pictures = Array.FindAll(art.Read<PictureArt[]>("base/textures/index.json"), picture => picture.Models.Contains(type));
    }

    /// <summary>"F00" or "M00".</summary>
    public string Type { get; }

    public ArtFolder Art { get; }
    public TextureAssets Textures { get; }
    public PartAssets Parts { get; }
    public SkeletonArt Skeleton { get; }
    public SlidersArt Sliders { get; }

    /// <summary>The skin below the head, with a submesh for each region.</summary>
    public GltfModel Body { get; }

    /// <summary>The first is the face of a new character.</summary>
    public FaceArt[] Faces { get; }

    public IEnumerable<PictureArt> PicturesOf(string kind) => pictures.Where(picture => picture.Kind == kind);

    /// <summary>The id of a picture's texture, which merges with the texture of its slot.</summary>
    public string TextureOf(PictureArt picture) =>
        Textures.Of($"base/textures/{picture.File}", picture.Slot == "Skin_*" ? BodySkin : picture.Slot);

    public void AddRecipe(string globalResourcesId)
    {
        var bones = new SkeletonMessages(Skeleton.Bones);
        var definition = new Pb.BaseModelDefinition
        {
            SkeletonId = Parts.Add("Skeletons", "Base", "skeleton", bones.Tree("Root")),
            AvatarId = Parts.Add("Skeletons", "Base", "avatar", bones.Avatar(Skeleton, Sliders)),
            BoneTransformPoseSetId = Parts.Add("Skeletons", "Base", "poseset", bones.PoseSet(Sliders)),
        };
        pack.AddAsset($"Recipes/{Type}_000.sharedrecipe", new Pb.SharedRecipe
        {
            BaseModelDefinitionId = pack.AddAsset($"Recipes/{Type}_000.basemodeldefinition", definition),
            GlobalResourceDefinitionId = globalResourcesId,
            PartGroupIds = { AddBody(), AddFace() },
        });
    }

    /// <summary>Each region is a part of its own, so that a garment can hide it by overriding its mesh.</summary>
    private string AddBody()
    {
        var regions = Body.Meshes[0].Submeshes;
        var skin = AddMaterial(BodySkin, surfaces[regions[0].MaterialName], "Skin_*");
        var parts = Array.ConvertAll(regions, region =>
        {
            var part = Parts.NewPart(region.MaterialName, MeshMessages.Of(Body, [region]), _ => skin);
            part.MeshOverrideKey = part.MergeKey = region.MaterialName;
            if (region.MaterialName == "Skin_Foot")
                part.PartCategories.Add(PartAssets.Landing);

            return part;
        });
        return Parts.AddGroup("Body", new Pb.PartGroup { MergeKey = "Body", PartSubCategory = Pb.PartSubCategory.Body }, parts);
    }

    // The export looks expressions up by these exact physical keys, which say F00 on both models.
    private string AddFace() => Parts.AddGroup(
        "Face",
        new Pb.PartGroup { MergeKey = "Face", PartSubCategory = Pb.PartSubCategory.Face },
        NewFacePart("Face"),
        NewFacePart("EyeExtra"));

    private Pb.Part NewFacePart(string name)
    {
        var model = Art.Model($"base/{Type}/{name}.glb");
        var mesh = MeshMessages.Of(
            model,
            [.. model.Meshes[0].Submeshes.OrderBy(submesh => surfaces[submesh.MaterialName].Order)],
            target => ($"BlendShape.{Type}_{name}.{target}", $"{name}.M_F00_000_00_{target}"));
        var part = Parts.NewPart(name, mesh, slot => AddMaterial(slot, surfaces[slot], slot));
        part.MergeKey = name;
        return part;
    }

    private string AddMaterial(string name, ToonArt surface, string slot)
    {
        var picture = Array.Find(pictures, picture => picture.Slot == slot)!;

        // No preset colours the comedy eyes, so their material does.
        if (slot == "EyeExtra" && picture.DefaultColor is { } color)
            surface = surface with { LitColor = color, ShadeColor = color };

        var widths = surface.OutlineWidthTexture?.Replace("{model}", Type);
        return Parts.AddMaterial(new ToonSurface(name, surface, TextureOf(picture))
        {
            ShadeReach = 0.07f,
            OutlineFactor = SkinOutline,
            OutlineWidth = widths is null ? null : Textures.Of($"base/textures/{widths}", usage: Pb.TextureUsage.Mask),
        });
    }
}
