/*
 * Stores the shared elements of a collection in one map per kind and passes cloning, saving,
 * reading and asset changes on to them. The maps are keyed by the element's own id, so saving
 * writes only the values and reading builds the keys again. Outside code sees the maps through
 * read-only views and adds elements through the Add methods. After reading, RestoreAssets must run
 * before a material's asset is used; if the catalogue has changed, UpdateAssets has to come before
 * it, because the asset is looked up by the updated id.
 */
using KelvoCore.Common.AssetTypes;
using KelvoCore.Restorable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The elements of one collection that others name by id. It only ever grows; elements are changed in place.</summary>
public sealed class Common : IProtobufConvertibleObject<Pb.Specifics.Common>
{
    /// <summary>
    /// The maps are not readonly because CloneSpecificDeep assigns new ones in its initializer.
    /// </summary>
    private OrderedDictionary<string, Material> materials = [];
    private OrderedDictionary<string, Color> colors = [];
    private OrderedDictionary<string, Float> floats = [];
    private OrderedDictionary<string, Matrix> matrices = [];
    private OrderedDictionary<string, Image> images = [];
    private OrderedDictionary<string, Texture> textures = [];
    private OrderedDictionary<string, Vector> vectors = [];
    private OrderedDictionary<string, Curve> curves = [];

    /// <summary>
    /// The views are live: an element added later shows up in a view that was taken earlier.
    /// </summary>
    public IReadOnlyDictionary<string, Material> Materials => materials;
    public IReadOnlyDictionary<string, Color> Colors => colors;
    public IReadOnlyDictionary<string, Float> Floats => floats;
    public IReadOnlyDictionary<string, Matrix> Matrices => matrices;
    public IReadOnlyDictionary<string, Image> Images => images;
    public IReadOnlyDictionary<string, Texture> Textures => textures;
    public IReadOnlyDictionary<string, Vector> Vectors => vectors;
    public IReadOnlyDictionary<string, Curve> Curves => curves;

    public static Common CreateEmpty() => new();

    /// <summary>
    /// The key is taken from the element at this moment, so its id must be set before and stay the
    /// same afterwards. An id that the map already holds throws.
    /// </summary>
    public void AddMaterial(Material material) => materials.AddById(material);

    public void AddTexture(Texture texture) => textures.AddById(texture);

    public void AddImage(Image image) => images.AddById(image);

    // Only the author of a preset adds constants.
    internal void Add(Color color) => colors.AddById(color);

    internal void Add(Float number) => floats.AddById(number);

    internal void Add(Matrix matrix) => matrices.AddById(matrix);

    internal void Add(Vector vector) => vectors.AddById(vector);

    internal void Add(Curve curve) => curves.AddById(curve);

    /// <summary>
    /// The constants are passed over, as they come from no asset. An update can be repeated,
    /// because the id is derived from the resource name, which doesn't change.
    /// </summary>
    public void UpdateAssets(AssetUpdateInfo updateInfo)
    {
        foreach (var material in materials.Values)
            material.UpdateAssets(updateInfo);
        foreach (var texture in textures.Values)
            texture.UpdateAssets(updateInfo);
        foreach (var image in images.Values)
            image.UpdateAssets(updateInfo);
    }

    /// <summary>Only materials hold an asset object.</summary>
    public void RestoreAssets(RestorationInfo restorationInfo)
    {
        foreach (var material in materials.Values)
            material.RestoreAssets(restorationInfo);
    }

    /// <summary>
    /// Ids are kept, so references between elements lead to the copies when they are looked up in
    /// the new collection.
    /// </summary>
    public Common CloneSpecificDeep() => new()
    {
        materials = materials.MapValues(material => material.CloneSpecificDeep()),
        colors = colors.MapValues(color => color.CloneSpecificDeep()),
        floats = floats.MapValues(number => number.CloneSpecificDeep()),
        matrices = matrices.MapValues(matrix => matrix.CloneSpecificDeep()),
        images = images.MapValues(image => image.CloneSpecificDeep()),
        textures = textures.MapValues(texture => texture.CloneSpecificDeep()),
        vectors = vectors.MapValues(vector => vector.CloneSpecificDeep()),
        curves = curves.MapValues(curve => curve.CloneSpecificDeep()),
    };

    public Pb.Specifics.Common ToProtobuf() => new()
    {
        Materials = { materials.Values.Select(material => material.ToProtobuf()) },
        Colors = { colors.Values.Select(color => color.ToProtobuf()) },
        Floats = { floats.Values.Select(number => number.ToProtobuf()) },
        Matrices = { matrices.Values.Select(matrix => matrix.ToProtobuf()) },
        Images = { images.Values.Select(image => image.ToProtobuf()) },
        Textures = { textures.Values.Select(texture => texture.ToProtobuf()) },
        Vectors = { vectors.Values.Select(vector => vector.ToProtobuf()) },
        Curves = { curves.Values.Select(curve => curve.ToProtobuf()) },
    };

    /// <summary>
    /// Adds to the maps without clearing them, so it is meant for a new object; reading the same
    /// elements twice would throw on the first repeated id.
    /// </summary>
    public void FromProtobuf(Pb.Specifics.Common serialized)
    {
        materials.ReadById(serialized.Materials);
        colors.ReadById(serialized.Colors);
        floats.ReadById(serialized.Floats);
        matrices.ReadById(serialized.Matrices);
        images.ReadById(serialized.Images);
        textures.ReadById(serialized.Textures);
        vectors.ReadById(serialized.Vectors);
        curves.ReadById(serialized.Curves);
    }
}
