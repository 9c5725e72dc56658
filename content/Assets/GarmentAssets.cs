using Kelvo.Content.Sources;
using Kelvo.Engine.Gltf;

namespace Kelvo.Content.Assets;

/// <summary>
/// Adds a garment as a part group: its mesh and materials, the chains on which it swings, the skin and socks that it hides.
/// </summary>
internal sealed class GarmentAssets
{
    /// <summary>The art gives leather, metal and beads a rim of this strength or more.</summary>
    private const float GlossyRim = 0.3f;

    /// <summary>Names the part of socks and boots that lies on the skin of the lower leg, or above.</summary>
    private const string Legwear = "Legwear";

    private const string Shin = "Skin_LowerLeg";

    private static readonly string[] UnderTops = ["Skin_Torso", "Skin_UpperArm"];

    private readonly BaseModel model;
    private readonly string nothingId;
    private readonly float legwearStart;
    private readonly Dictionary<string, (string, IDictionary<string, string>)> added = [];

    public GarmentAssets(BaseModel model)
    {
        this.model = model;

        // At the ankle: landing measures the foot's stand-in too, and must find the sole of the sock or shoe instead.
        var ankle = model.Skeleton.Humanoid["leftFoot"];
        nothingId = model.Parts.AddMesh(
            "Nothing", MeshMessages.Nothing(ankle, new SkeletonMessages(model.Skeleton.Bones).PositionOf(ankle)));
        var body = model.Body.Meshes[0];
        var shin = body.Submeshes.Single(region => region.MaterialName == Shin);
        legwearStart = shin.Indices.Min(index => body.Positions[index].Y);
    }

    /// <summary>The ids of the garment's part group and of each slot's material, added when first asked for.</summary>
    public (string PartGroupId, IDictionary<string, string> MaterialIds) Of(GarmentArt garment) =>
        added.TryGetValue(garment.File, out var ids) ? ids : added[garment.File] = Add(garment);

    private (string, IDictionary<string, string>) Add(GarmentArt garment)
    {
        var name = $"{garment.Kind}_{garment.Number}";
        var glb = model.Art.Model($"clothes/{model.Type}/{garment.File}");
        var materialIds = glb.Meshes[0].Submeshes.ToDictionary(
            submesh => submesh.MaterialName,
            submesh => AddMaterial($"{name}_{submesh.MaterialName}", garment.Slots[submesh.MaterialName]));
        var (worn, legwear) = garment.Kind is "Socks" or "Shoes" ? Split(glb.Meshes[0]) : (glb.Meshes[0].Submeshes, []);
        var part = model.Parts.NewPart(name, MeshMessages.Of(glb, worn), slot => materialIds[slot]);
        part.Name = garment.Name.ToKelvo();
        if (garment.Floor)
            part.PartCategories.Add(PartAssets.Landing);

        var bones = new SkeletonMessages([.. model.Skeleton.Bones, .. garment.Bones]);
        foreach (var (root, parent, _) in garment.Bones)
        {
            if (model.Skeleton.Bones.Any(bone => bone.Name == parent))
                part.AdditionalSkeletonIds.Add(model.Parts.Add("Skeletons", $"{name}_{root}", "skeleton", bones.Tree(root)));
        }

        var springs = garment.Chains.GroupBy(chain => chain with { Joints = [] }, chain => chain.Joints[0]);
        foreach (var (index, spring) in springs.Index())
            part.AttachmentIds.Add(model.Parts.Add("Attachments", $"{name}_{index}", "attachment", Spring(garment, spring)));

        var group = new Pb.PartGroup { Name = part.Name, PartSubCategory = SubCategory(garment) };
        group.MeshOverrides.Add(garment.Hides.Select(region => Replace(region, nothingId)));
        if (group.PartSubCategory == Pb.PartSubCategory.ClothingTops && !garment.Hides.Intersect(UnderTops).Any())
            group.MeshOverrides.Add(TrimSkin(name, glb));

        if (group.PartSubCategory == Pb.PartSubCategory.ClothingBottoms && garment.Hides.Contains(Shin))
            group.MeshOverrides.Add(Replace(Legwear, nothingId));

        return (model.Parts.AddGroup(name, group, [part, .. legwear.Select(NewLegwear)]), materialIds);

        // What replaces it has one material, so each of its materials is a part of its own.
        Pb.Part NewLegwear(GltfSubmesh submesh)
        {
            var mesh = MeshMessages.Of(glb, [submesh]);
            var leg = model.Parts.NewPart($"{name}_{Legwear}_{submesh.MaterialName}", mesh, slot => materialIds[slot]);
            leg.MeshOverrideKey = Legwear;
            return leg;
        }
    }

    /// <summary>Parts what lies on the foot from what lies on the leg, where long trousers cover it.</summary>
    private (GltfSubmesh[] Foot, GltfSubmesh[] Leg) Split(GltfMesh mesh)
    {
        bool IsOnLeg(int[] corners) => corners.All(index => mesh.Positions[index].Y > legwearStart);

        GltfSubmesh[] Keep(Func<int[], bool> isKept) =>
        [
            .. from submesh in mesh.Submeshes
               let kept = submesh.Indices.Chunk(3).Where(isKept).SelectMany(corners => corners).ToArray()
               where kept.Length > 0
               select submesh with { Indices = kept },
        ];

        return (Keep(corners => !IsOnLeg(corners)), Keep(IsOnLeg));
    }

    private string AddMaterial(string name, ToonArt surface)
    {
        var folder = $"clothes/{model.Type}";
        var widths = surface.OutlineWidthTexture;
        return model.Parts.AddMaterial(new ToonSurface(name, surface, model.Textures.Of($"{folder}/{surface.Texture}"))
        {
            ShadeReach = 0.24f,
            Glossy = surface.RimStrength >= GlossyRim,
            OutlineWidth = widths is null ? null : model.Textures.Of($"{folder}/{widths}", usage: Pb.TextureUsage.Mask),
        });
    }

    /// <summary>
    /// Short sleeves and open necks leave some of the skin under a top in sight, so it is cut back instead of hidden.
    /// </summary>
    private IEnumerable<Pb.MeshOverride> TrimSkin(string name, GltfModel garment)
    {
        var trimmer = new SkinTrimmer(model.Body.Meshes[0], garment.Meshes[0]);
        return from region in model.Body.Meshes[0].Submeshes
               where UnderTops.Contains(region.MaterialName)
               let rest = MeshMessages.Of(model.Body, [trimmer.Trim(region)])
               select Replace(region.MaterialName, model.Parts.AddMesh($"{name}_{region.MaterialName}", rest));
    }

    private static Pb.MeshOverride Replace(string region, string meshId) => new()
    {
        Key = region, Entries = { new Pb.MeshOverrideEntry { Condition = new Pb.MeshOverrideCondition(), MeshId = meshId } },
    };

    private static Pb.Attachment Spring(GarmentArt garment, IGrouping<ClothChainArt, string> roots) => new()
    {
        VrmSpringBoneAttachment = new Pb.VRMSpringBoneAttachment
        {
            Comment = garment.Kind,
            StiffnessForce = roots.Key.Stiffness,
            GravityPower = roots.Key.Gravity,
            GravityDir = roots.Key.GravityDirection.ToKelvo(),
            DragForce = roots.Key.Drag,
            HitRadius = roots.Key.Radius,
            RootBonesId = { roots },
            ColliderGroups = { (roots.Key.Colliders ?? []).GroupBy(sphere => sphere.Bone).Select(Colliders) },
        },
    };

    private static Pb.VRMSpringBoneColliderGroup Colliders(IGrouping<string, ColliderArt> spheres) => new()
    {
        AttachedBoneName = spheres.Key,
        Colliders =
        {
            spheres.Select(s => new Pb.VRMSpringBoneSphereCollider { Offset = s.Offset.ToKelvo(), Radius = s.Radius }),
        },
    };

    private static Pb.PartSubCategory SubCategory(GarmentArt garment) => garment.Kind switch
    {
        "Tops" or "Onepiece" => Pb.PartSubCategory.ClothingTops,
        "Bottoms" => Pb.PartSubCategory.ClothingBottoms,
        "Socks" => Pb.PartSubCategory.AccessoryLeg,
        "Shoes" => Pb.PartSubCategory.Shoes,
        "NeckAccessory" => Pb.PartSubCategory.AccessoryNeck,
        "ArmAccessory" => Pb.PartSubCategory.AccessoryHand,
        _ => throw new InvalidDataException($"{garment.File} is of the unknown kind \"{garment.Kind}\"."),
    };
}
