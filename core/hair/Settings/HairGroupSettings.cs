/*
 * Holds a hair group's material, texture, shape and guide settings, and gives derived types the
 * shared half of copying and of protobuf conversion. Each helper fills an object that the derived
 * type has made or received. The shape in HairParameterSet is copied here but neither written nor
 * read, so a derived type has to convert it itself.
 */
using KelvoCore.Protobuf.Specifics;
using static KelvoCore.Common.SpecificTypes.DocumentConversion;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>The settings that brush and procedural hair groups have in common.</summary>
public abstract class HairGroupSettings<TShape> where TShape : HairGroupShape<TShape>
{
    /// <summary>A material of the collection that holds the hair.</summary>
    public string MaterialId { get; set; } = null!;

    public HairGroupTextureParameterSet TextureParameterSet { get; set; } = null!;
    public TShape HairParameterSet { get; set; } = null!;
    public GuideParameterSet GuideParameterSet { get; set; } = null!;

    /// <summary>
    /// The three sets are cloned deeply, so a change to the copy's sets leaves this object's alone.
    /// </summary>
    private protected T CopyInto<T>(T copy) where T : HairGroupSettings<TShape>
    {
        copy.MaterialId = MaterialId;
        copy.TextureParameterSet = TextureParameterSet.CloneSpecificDeep();
        copy.HairParameterSet = HairParameterSet.CloneSpecificDeep();
        copy.GuideParameterSet = GuideParameterSet.CloneSpecificDeep();
        return copy;
    }

    private protected T WithSettings<T>(T message) where T : IHairGroupParameterMessage
    {
        message.MaterialId = MaterialId;
        message.TextureParameterSet = TextureParameterSet.ToProtobuf();
        message.GuideParameterSet = GuideParameterSet.ToProtobuf();
        return message;
    }

    /// <summary>
    /// MaterialId is assigned before the checks, so a missing set throws with this object already
    /// partly filled.
    /// </summary>
    private protected void ReadSettings(IHairGroupParameterMessage serialized)
    {
        MaterialId = serialized.MaterialId;
        TextureParameterSet = new HairGroupTextureParameterSet()
            .From(serialized.TextureParameterSet ?? throw MissingField(this, "texture_parameter_set"));
        GuideParameterSet = new GuideParameterSet()
            .From(serialized.GuideParameterSet ?? throw MissingField(this, "guide_parameter_set"));
    }
}
