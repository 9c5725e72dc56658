/*
 * Holds a three-way choice for a texture: the default, a texture of the same collection, or a
 * global one. Both kinds of id share one field, so Status decides which getter may return it and
 * the other throws. The setters change id and Status together, and FromProtobuf goes through them
 * so that loaded ids meet the same checks as ids set by callers.
 */
using static KelvoCore.Common.SpecificTypes.TextureParameterOverrideStatus;
using static KelvoCore.Protobuf.Specifics.TextureParameterOverride;

namespace KelvoCore.Common.SpecificTypes;

public enum TextureParameterOverrideStatus
{
    /// <summary>
    /// Must keep the value zero: a new TextureParameterOverride never assigns Status and so starts
    /// here.
    /// </summary>
    UseDefault,
    SpecificOverride,
    GlobalResourceOverride,
}

/// <summary>Where a material's texture parameter takes its texture from.</summary>
public sealed class TextureParameterOverride
    : PlainData<TextureParameterOverride>, IProtobufConvertibleObject<Pb.Specifics.TextureParameterOverride>
{
    /// <summary>
    /// Means nothing without Status; it is empty exactly when the default is in use.
    /// </summary>
    private string id = "";

    public TextureParameterOverrideStatus Status { get; private set; }

    /// <summary>The id of a texture of the same collection.</summary>
    public string SpecificOverrideId => Status == SpecificOverride ? id : throw new InvalidOperationException();

    /// <summary>A key of the global textures of the document's base collection, also for the materials of presets.</summary>
    public string GlobalResourceOverrideId => Status == GlobalResourceOverride ? id : throw new InvalidOperationException();

    public void SetDefault()
    {
        id = "";
        Status = UseDefault;
    }

    public void SetSpecificOverrideId(string specificOverrideId)
    {
        // The check comes before both assignments, so a null or empty id throws and leaves the
        // former pair intact.
        id = NonRemovableOverride.CheckId(specificOverrideId);
        Status = SpecificOverride;
    }

    public void SetGlobalResourceOverrideId(string globalResourceOverrideId)
    {
        id = NonRemovableOverride.CheckId(globalResourceOverrideId);
        Status = GlobalResourceOverride;
    }

    /// <summary>
    /// The last arm serves UseDefault: an empty message has the case None, which FromProtobuf turns
    /// back into SetDefault.
    /// </summary>
    public Pb.Specifics.TextureParameterOverride ToProtobuf() => Status switch
    {
        SpecificOverride => new() { SpecificOverrideId = id },
        GlobalResourceOverride => new() { GlobalResourceOverrideId = id },
        _ => new(),
    };

    public void FromProtobuf(Pb.Specifics.TextureParameterOverride serialized)
    {
        switch (serialized.OverrideStatusCase)
        {
            case OverrideStatusOneofCase.None:
                SetDefault();
                break;
            case OverrideStatusOneofCase.SpecificOverrideId:
                SetSpecificOverrideId(serialized.SpecificOverrideId);
                break;
            case OverrideStatusOneofCase.GlobalResourceOverrideId:
                SetGlobalResourceOverrideId(serialized.GlobalResourceOverrideId);
                break;
            default:
                throw NonRemovableOverride.CannotConvertDontCare();
        }
    }
}
