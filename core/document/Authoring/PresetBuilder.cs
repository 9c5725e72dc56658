using System.Security.Cryptography;
using System.Text;
using KelvoCore.AssetStorage;
using KelvoCore.Common;
using KelvoCore.Common.SpecificTypes;
using KelvoCore.Common.TransferableTypes;
using KelvoCore.Restorable;
using EngineColor = Kelvo.Engine.Color;
using MeshOverride = KelvoCore.Common.AssetTypes.MeshOverride;

namespace KelvoCore.Authoring;

/// <summary>
/// Puts one preset together. Its element ids follow from its resource name, so the same calls give the same bytes.
/// </summary>
public sealed class PresetBuilder
{
    private readonly RestorationInfo assets;
    private readonly ReproductiveRandomIdGenerator ids;
    private readonly Dictionary<string, string> sharedTextures = [];

    public string TypeId { get; }
    public string ResourceName { get; }
    public SpecificCollection Collection { get; } = SpecificCollection.CreateEmpty();
    public HairBuilder Hair { get; }

    /// <param name="storage">Holds the assets that the preset is made from.</param>
    public PresetBuilder(IAssetStorage storage, string typeId, string resourceName)
    {
        assets = new RestorationInfo(storage, new AsyncResourceRequestOption(timeoutMilliseconds: null));
        ids = new ReproductiveRandomIdGenerator(new Guid(SHA256.HashData(Encoding.UTF8.GetBytes(resourceName)).AsSpan(0, 16)));
        TypeId = typeId;
        ResourceName = resourceName;
        Hair = new HairBuilder(Collection, ids);
    }

    public void SetPose(string key, float weight) => Collection.Global.BoneTransformParameters[key] = weight;

    /// <summary>Sets a blend shape of the base part with these merge keys.</summary>
    public void SetBlendShape(string partGroupMergeKey, string partMergeKey, string name, float weight) =>
        Collection.Base.BlendShapeOverrides[$"{partGroupMergeKey}/{partMergeKey}/{name}"] = new BlendShapeOverride
        {
            PartGroupMergeKey = partGroupMergeKey,
            PartMergeKey = partMergeKey,
            BlendShapeCompatKey = name,
            Value = weight,
        };

    public void AddMeshOverride(MeshOverride rule) => Collection.Base.MeshOverrides.Add(ids.GetNext(), rule);

    /// <summary>Adds the group with its parts, their materials and their textures.</summary>
    public PartGroup AddPartGroup(string assetId)
    {
        var group = PartGroup.CreateWithAssetId(assets, Collection.Common, ids, assetId);
        Collection.Base.AddPartGroup(group);
        return group;
    }

    /// <summary>Adds a material that belongs to no part, as those of hair do.</summary>
    public Material AddMaterial(string assetId)
    {
        var material = Material.CreateWithAssetId(assets, Collection.Common, ids, assetId, sharedTextures);
        Collection.Common.AddMaterial(material);
        return material;
    }

    /// <summary>The one material of the preset that was made from this asset.</summary>
    public Material MaterialOf(string assetId)
    {
        var made = Collection.Common.Materials.Values.Where(material => material.SharedElementInfo?.SharedElementId == assetId);
        return made.ToList() is [var only]
            ? only
            : throw new InvalidOperationException($"{ResourceName} does not have exactly one material of the asset {assetId}.");
    }

    /// <returns>The id for overrides, layers and colour pickers to name.</returns>
    public string AddColor(EngineColor value) => AddValue<Color, EngineColor>(Collection.Common.Add, value);

    /// <summary>Lets a colour parameter follow a colour element; several parameters may follow the same.</summary>
    public void OverrideColor(Material material, string key, string colorId) =>
        material.ColorOverrideParameters[key].SetOverrideValueId(colorId);

    public void OverrideFloat(Material material, string key, float value) =>
        material.FloatOverrideParameters[key].SetOverrideValueId(AddValue<Float, float>(Collection.Common.Add, value));

    public void OverrideVector(Material material, string key, Vector4 value) =>
        material.VectorOverrideParameters[key].SetOverrideValueId(
            AddValue<Common.SpecificTypes.Vector, Vector4>(Collection.Common.Add, value));

    public void OverrideMatrix(Material material, string key, Matrix4x4 value) =>
        material.MatrixOverrideParameters[key].SetOverrideValueId(AddValue<Matrix, Matrix4x4>(Collection.Common.Add, value));

    /// <summary>Gives a material the three colour elements that every material of a hair preset must have.</summary>
    public void SetHairColors(Material material, EngineColor main, EngineColor shade, EngineColor highlight)
    {
        OverrideColor(material, HairMaterialColors.MainKey, AddColor(main));
        OverrideColor(material, HairMaterialColors.ShadeKey, AddColor(shade));
        OverrideColor(material, HairMaterialColors.HighlightKey, AddColor(highlight));
    }

    /// <returns>The id for textures and layers to name.</returns>
    public string AddImage(string textureAssetId)
    {
        var image = Image.CreateAssetImage(new AssetImage(assets, textureAssetId), ids);
        Collection.Common.AddImage(image);
        return image.Id;
    }

    /// <summary>Stores an image in the preset itself.</summary>
    /// <inheritdoc cref="AddImage" path="/returns"/>
    public string AddEmbeddedImage(params (int Quality, byte[] Png)[] levels)
    {
        var embedded = new EmbeddedImage();
        foreach (var (quality, png) in levels)
        {
            embedded.BlobIds.Add(quality, ids.GetNext());
            Collection.Blob.Blobs.Add(embedded.BlobIds[quality], png);
        }

        var image = Image.CreateEmbeddedImage(ids.GetNext(), embedded);
        Collection.Common.AddImage(image);
        return image.Id;
    }

    /// <param name="mergeKey">Joins the base collection's texture of this key; null makes a texture of its own.</param>
    /// <param name="imageId">The base image; a joining texture without one only brings layers.</param>
    public Texture AddTexture(string? mergeKey, string? imageId = null)
    {
        var texture = new Texture { Id = ids.GetNext(), MergeKey = mergeKey, ImageIdOverride = imageId, Modifiers = [] };
        Collection.Common.AddTexture(texture);
        return texture;
    }

    /// <param name="priority">Smaller ones apply first, across all presets that join the same texture.</param>
    public void AddLayer(Texture texture, int priority, TextureModifierBody layer) =>
        texture.Modifiers.Add(new TextureModifier(ids.GetNext(), priority, layer));

    /// <summary>A copy of the preset as it stands, ready to be worn.</summary>
    public Transferable Build(string id) => new()
    {
        Header = new() { Id = id, ResourceName = ResourceName },
        TypeId = TypeId,
        Collection = Collection.CloneSpecificDeep(),
    };

    /// <summary>The preset as the catalogue stores it.</summary>
    public Pb.Transferables.Transferable ToProtobuf(string id) => Build(id).ToProtobuf(id);

    private string AddValue<T, TValue>(Action<T> add, TValue value) where T : ValueElement<T, TValue>, new()
    {
        var element = new T { Id = ids.GetNext(), Value = value };
        add(element);
        return element.Id;
    }
}
