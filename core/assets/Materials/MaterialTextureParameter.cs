/*
 * Holds a texture parameter's key, offset, scale and default texture, which is an asset, a global
 * resource or nothing. FromProtobuf derives Type from the ids present in the message, the two id
 * properties check Type before they return anything, and ToProtobuf writes only the id that Type
 * selects.
 */
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.AssetTypes;

public enum MaterialTextureParameterReferenceType
{
    None,
    Asset,
    GlobalResource,
}

/// <summary>A texture parameter of a material. <see cref="Type"/> tells which of the two ids may be read.</summary>
public sealed class MaterialTextureParameter : IProtobufConvertibleObject<Pb.MaterialTextureParameter>
{
    /// <summary>
    /// Only FromProtobuf sets the two ids, so assigning Type alone does not supply one.
    /// </summary>
    private string? assetId;
    private string? globalResourceId;

    public string Key { get; set; } = "";
    public MaterialTextureParameterReferenceType Type { get; set; }

    /// <summary>
    /// Throws when Type is not Asset, and also when it is but no id was loaded.
    /// </summary>
    public string DefaultTextureAssetId =>
        (Type == MaterialTextureParameterReferenceType.Asset ? assetId : null) ?? throw new InvalidOperationException();

    public string DefaultGlobalResourceId =>
        (Type == MaterialTextureParameterReferenceType.GlobalResource ? globalResourceId : null)
        ?? throw new InvalidOperationException();

    public Vector2 DefaultTextureOffset { get; set; }
    public Vector2 DefaultTextureScale { get; set; }

    public Pb.MaterialTextureParameter ToProtobuf()
    {
        // Starting from None leaves both id fields unset, so reading the message back gives None
        // again.
        Pb.MaterialTextureParameter message = Type switch
        {
            MaterialTextureParameterReferenceType.None => new(),
            MaterialTextureParameterReferenceType.Asset => new() { DefaultTextureAssetId = assetId },
            MaterialTextureParameterReferenceType.GlobalResource => new() { DefaultGlobalResourceId = globalResourceId },
            _ => throw new InvalidOperationException($"{Type} is no kind of texture reference."),
        };
        message.Key = Key;
        message.DefaultTextureOffset = DefaultTextureOffset.ToKelvo();
        message.DefaultTextureScale = DefaultTextureScale.ToKelvo();
        return message;
    }

    public void FromProtobuf(Pb.MaterialTextureParameter serialized)
    {
        Key = serialized.Key;
        // The generated getter returns an empty string for an unset field, so the Has property is
        // needed to tell absent from empty.
        assetId = serialized.HasDefaultTextureAssetId ? serialized.DefaultTextureAssetId : null;
        globalResourceId = serialized.HasDefaultGlobalResourceId ? serialized.DefaultGlobalResourceId : null;
        // The asset id is tested first, and only for null: an id that is present but empty still
        // gives Asset, and neither id gives None.
        Type = assetId is not null ? MaterialTextureParameterReferenceType.Asset
            : globalResourceId is not null ? MaterialTextureParameterReferenceType.GlobalResource
            : MaterialTextureParameterReferenceType.None;
        DefaultTextureOffset =
            Required(serialized.DefaultTextureOffset, "MaterialTextureParameter.default_texture_offset").ToEngine();
        DefaultTextureScale =
            Required(serialized.DefaultTextureScale, "MaterialTextureParameter.default_texture_scale").ToEngine();
    }
}
