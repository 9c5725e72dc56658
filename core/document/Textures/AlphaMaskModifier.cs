/*
 * Holds the mask image's id and the rectangle for one kind of layer body. TextureModifier converts
 * it to and from its message, and ImageIds reports the mask to callers that see only the base
 * type.
 */
using Kelvo.Engine;
using KelvoCore.Common.Types.Serializable;

namespace KelvoCore.Common.SpecificTypes;

/// <summary>Masks a texture's alpha with an image.</summary>
public sealed class AlphaMaskModifier : TextureModifierBody, IProtobufConvertibleObject<Pb.Specifics.AlphaMaskModifier>
{
    public string AlphaMaskImageId { get; set; } = null!;
    public Rect Area { get; set; }

    public override IEnumerable<string> ImageIds => [AlphaMaskImageId];
    internal override TextureModifierType Type => TextureModifierType.AlphaMaskModifier;

    public Pb.Specifics.AlphaMaskModifier ToProtobuf() => new() { AlphaMaskImageId = AlphaMaskImageId, Area = Area.ToKelvo() };

    public void FromProtobuf(Pb.Specifics.AlphaMaskModifier serialized)
    {
        AlphaMaskImageId = serialized.AlphaMaskImageId;
        // A nested message can be absent, unlike the id, so it passes through Required before
        // conversion.
        Area = Required(serialized.Area, "AlphaMaskModifier.area").ToEngine();
    }
}
