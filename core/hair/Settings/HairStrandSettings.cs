/*
 * Holds what one strand sets for itself in place of its group's settings, and gives derived types
 * the shared steps for copying and converting it. Unlike a group, a strand has no guide
 * parameters. The texture overrides are converted here, while HairParameterSet is only copied,
 * which leaves its conversion to the derived type.
 */
using KelvoCore.Protobuf.Specifics;
using static KelvoCore.Common.SpecificTypes.DocumentConversion;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>A strand's overrides of its group's settings; <see cref="ResolvedStrand"/> lays them over the group's.</summary>
public abstract class HairStrandSettings<TShape> where TShape : HairStrandShape<TShape>
{
    /// <summary>Empty leaves the material to the group.</summary>
    public string MaterialId { get; set; } = null!;

    public HairTextureParameterSet TextureParameterSet { get; set; } = null!;
    public TShape HairParameterSet { get; set; } = null!;

    private protected T CopyInto<T>(T copy) where T : HairStrandSettings<TShape>
    {
        copy.MaterialId = MaterialId;
        copy.TextureParameterSet = TextureParameterSet.CloneSpecificDeep();
        copy.HairParameterSet = HairParameterSet.CloneSpecificDeep();
        return copy;
    }

    private protected T WithSettings<T>(T message) where T : IHairStrandParameterMessage
    {
        message.MaterialId = MaterialId;
        message.TextureParameterSet = TextureParameterSet.ToProtobuf();
        return message;
    }

    /// <summary>
    /// An empty MaterialId is accepted, but a message without its texture set throws, even if the
    /// strand overrides nothing in it.
    /// </summary>
    private protected void ReadSettings(IHairStrandParameterMessage serialized)
    {
        MaterialId = serialized.MaterialId;
        TextureParameterSet = new HairTextureParameterSet()
            .From(serialized.TextureParameterSet ?? throw MissingField(this, "texture_parameter_set"));
    }
}
