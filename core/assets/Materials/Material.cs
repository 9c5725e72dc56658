/*
 * Loads a material description from its protobuf message: the shader, its keywords and queue, and
 * one dictionary of defaults for each kind of parameter. The message stores parameters as plain
 * lists, and FromProtobuf turns them into pairs that ReadInto puts into the dictionaries. There is
 * no way back to a message at this level, although each parameter can write itself.
 */
namespace KelvoCore.Common.AssetTypes;

/// <summary>A shader with the defaults of its parameters. Their order matters: a new document draws its ids in it.</summary>
public sealed class Material : IProtobufConvertibleAsset<Pb.Material>
{
    public string ResourceName { get; set; } = "";
    public string PresetMaterialId { get; set; } = "";
    public Pb.LocalizedString? Name { get; set; }
    public string ObjectName { get; set; } = "";

    /// <summary>The name of an entry of the shader library.</summary>
    public string ShaderId { get; set; } = "";

    public int RenderQueue { get; set; }
    public string[] ShaderKeywords { get; set; } = [];
    /// <summary>
    /// An ordered dictionary keeps entries in the order of insertion; a plain Dictionary would not
    /// promise that.
    /// </summary>
    public OrderedDictionary<string, MaterialColorParameter> ColorParameters { get; set; } = [];
    public OrderedDictionary<string, MaterialFloatParameter> FloatParameters { get; set; } = [];
    public OrderedDictionary<string, MaterialMatrixParameter> MatrixParameters { get; set; } = [];
    public OrderedDictionary<string, MaterialTextureParameter> TextureParameters { get; set; } = [];
    public OrderedDictionary<string, MaterialVectorParameter> VectorParameters { get; set; } = [];
    public string? GuideTextureId { get; set; }

    public void FromProtobuf(Pb.Material serialized)
    {
        ResourceName = Required(serialized.AssetHeader, "Material.asset_header").ResourceName;
        Name = serialized.Name;
        PresetMaterialId = serialized.PresetMaterialId;
        ObjectName = serialized.ObjectName;
        ShaderId = serialized.ShaderId;
        RenderQueue = serialized.RenderQueue;
        ShaderKeywords = [.. serialized.ShaderKeywords];
        // Each entry carries its own key, so it is paired with that key to suit ReadInto: an entry
        // with key "a" becomes ("a", entry). Select keeps the order of the list, which must not be
        // sorted or regrouped on the way.
        ReadInto(ColorParameters, serialized.ColorParameters.Select(entry => KeyValuePair.Create(entry.Key, entry)));
        ReadInto(FloatParameters, serialized.FloatParameters.Select(entry => KeyValuePair.Create(entry.Key, entry)));
        ReadInto(MatrixParameters, serialized.MatrixParameters.Select(entry => KeyValuePair.Create(entry.Key, entry)));
        ReadInto(TextureParameters, serialized.TextureParameters.Select(entry => KeyValuePair.Create(entry.Key, entry)));
        ReadInto(VectorParameters, serialized.VectorParameters.Select(entry => KeyValuePair.Create(entry.Key, entry)));
        GuideTextureId = serialized.GuideTextureId;
    }
}
