using Kelvo.Content.Packing;
using Kelvo.Engine.Gltf;

namespace Kelvo.Content.Assets;

/// <summary>Adds the meshes, materials, parts and part groups of one model type under that type's names.</summary>
internal sealed class PartAssets(Pack pack, string modelType)
{
    /// <summary>The category of the parts whose lowest point stands on the floor.</summary>
    public const string Landing = "Landing";

    public string Add(string folder, string name, string extension, Google.Protobuf.IMessage message) =>
        pack.AddAsset($"{folder}/{modelType}/{name}.{extension}", message);

    public string AddMaterial(ToonSurface material) => Add("Materials", material.Name, "material", material.ToKelvo());

    public string AddMesh(string name, Pb.Mesh mesh) => Add("Meshes", name, "mesh", mesh);

    /// <summary>A part that is not added yet, so that the caller can say more about it.</summary>
    public Pb.Part NewPart(string name, Pb.Mesh mesh, Func<string, string> materialOfSlot)
    {
        var part = new Pb.Part { ObjectName = name, MeshId = AddMesh(name, mesh) };
        foreach (var submesh in mesh.RawSubmesh)
            part.MaterialIds.Add(submesh.SubmeshKey, materialOfSlot(submesh.SubmeshKey));

        return part;
    }

    public Pb.Part NewPart(string name, GltfModel model, Func<string, string> materialOfSlot) =>
        NewPart(name, MeshMessages.Of(model, model.Meshes[0].Submeshes), materialOfSlot);

    /// <summary>Adds the parts, and the group with them in it. Returns the group's id.</summary>
    public string AddGroup(string name, Pb.PartGroup group, params IReadOnlyList<Pb.Part> parts)
    {
        var definition = new Pb.PartGroupDefinition
        {
            CompatibilityId = modelType,
            AdditionalSkeletonIds = { parts.SelectMany(part => part.AdditionalSkeletonIds) },
        };
        group.PartGroupDefinitionId = Add("PartGroups", name, "partgroupdefinition", definition);
        group.PartIds.Add(parts.Select(part => Add("Parts", part.ObjectName, "part", part)));
        return Add("PartGroups", name, "partgroup", group);
    }
}
