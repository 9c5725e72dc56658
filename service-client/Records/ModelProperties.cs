using System.Text.Json;

namespace KelvoSDK;

/// <summary>This is what the service found in a model's file.</summary>
public sealed class CharacterModelProperty
{
    public string? id;
    public string? character_model_version_id;
    public string? spec_version;
    public string? exporter_version;
    public int triangle_count;
    public int mesh_count;
    public int mesh_primitive_count;
    public int mesh_primitive_morph_count;
    public int material_count;
    public int texture_count;
    public int joint_count;
    public CharacterModelVersionMaterial? character_model_version_material;
}

/// <summary>A file describes its materials twice, as glTF and as VRM.</summary>
public sealed class CharacterModelVersionMaterial
{
    public List<GltfMaterial>? materials;
    public List<ExtensionsVrmMaterialProperty>? extensions_vrm_materialproperties;
}

/// <summary>This is a material as glTF describes it; its extensions are kept unread.</summary>
public sealed class GltfMaterial
{
    public string? name;
    public string? alpha_mode;
    public bool double_sided;
    public Dictionary<string, JsonElement>? extensions;
}

/// <summary>This is a material as VRM describes it.</summary>
public sealed class ExtensionsVrmMaterialProperty
{
    public string? name;
    public string? shader;
}
